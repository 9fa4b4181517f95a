namespace Tarnwick.Records.Wire;

public enum TeamType
{
    DEFAULT,
    MINING,
    SPECIAL,
}

/// A saved team. The ids are in the order of the slots.
public sealed class TeamConfig
{
    public int id;
    public int slot;
    public TeamType teamType;
    public List<int> teamUnitIds = [];

    public void AddUnit(int unitId) => teamUnitIds.Add(unitId);
}

/// The saved teams: the default one, and one for each event.
public sealed class TeamManager
{
    public List<TeamConfig> teams = [];

    /// A new team, which `UpdateTeam` stores.
    public TeamConfig CreateTeamConfig(TeamType type, int slot = 0) =>
        new()
        {
            id = teams.Select(t => t.id + 1).DefaultIfEmpty().Max(),
            teamType = type,
            slot = slot,
        };

    public TeamConfig? GetTeamWithSlot(int slot, TeamType teamType) => teams.Find(t => t.slot == slot && t.teamType == teamType);

    public TeamConfig? GetDefaultActiveTeam() => teams.Find(t => t.teamType == TeamType.DEFAULT);

    public void UpdateTeam(TeamConfig newTeam)
    {
        if (teams.Find(t => t.id == newTeam.id) is { } known)
            known.teamUnitIds = [.. newTeam.teamUnitIds];
        else
            teams.Add(newTeam);
    }
}
