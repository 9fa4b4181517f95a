using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Units;

/// A team in its order of battle, chosen from these heroes.
public sealed class TeamHandler(IReadOnlyList<PlayableUnitConfig> heroes)
{
    readonly List<PlayableUnitConfig> unitConfigs = [];

    /// Skips heroes that are locked here or no longer owned.
    public void Init(TeamConfig? team) => Add(team?.teamUnitIds ?? []);

    /// The team of a castle run, without its mercenaries.
    public void Init(List<AccountCastlePlayerUnit> castleTeam) =>
        Add(castleTeam.Where(u => u.unitType == CastleUnitType.OWNED).Select(u => u.id));

    void Add(IEnumerable<int> ids)
    {
        foreach (var id in ids)
            if (heroes.FirstOrDefault(h => h.unitData!.internalId == id) is { Locked: false } hero)
                AddUnit(hero);
    }

    public IReadOnlyList<PlayableUnitConfig> GetTeamUnitConfigs() => unitConfigs;

    public void AddUnit(PlayableUnitConfig config) => unitConfigs.Add(config);

    public void RemoveUnit(PlayableUnitConfig config) => unitConfigs.Remove(config);

    public bool Contains(PlayableUnitConfig config) => unitConfigs.Contains(config);

    public void Sort() => unitConfigs.Sort(CompareByPositionPriority);

    public List<int> GetUnitIds() => unitConfigs.ConvertAll(u => u.unitData!.internalId);

    public static int CompareByPositionPriority(PlayableUnitConfig a, PlayableUnitConfig b) =>
        a.unitData!.positionPriority.CompareTo(b.unitData!.positionPriority);
}
