using Tarnwick.Client;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Units;

/// The heroes of a team, in their order of battle.
public sealed class TeamHandler
{
    readonly List<PlayableUnitConfig> unitConfigs = [];

    static UnitManager Heroes => UserInfo.Get().UnitManager;

    /// Skips heroes that are locked here or no longer owned.
    public void Init(TeamConfig? team)
    {
        foreach (var id in team?.teamUnitIds ?? [])
            if (Heroes.GetUnitConfig(id) is { Locked: false } hero)
                AddUnit(hero);
    }

    /// The team of a castle run, without its mercenaries.
    public void Init(List<AccountCastlePlayerUnit> castleTeam)
    {
        foreach (var unit in castleTeam)
            if (unit.unitType == CastleUnitType.OWNED && Heroes.GetUnitConfig(unit.id) is { Locked: false } hero)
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
