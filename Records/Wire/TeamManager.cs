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

    public void RemoveUnit(int unitId) => teamUnitIds.Remove(unitId);

    public void Clear() => teamUnitIds.Clear();

    public void AddRange(TeamConfig other) => teamUnitIds.AddRange(other.teamUnitIds);
}

/// The saved teams: the default one, and one for each event.
public sealed class TeamManager
{
    public List<TeamConfig> teams = [];

    public TeamConfig CreateTeamConfig(TeamType type)
    {
        var team = new TeamConfig { id = teams.Count, teamType = type };
        teams.Add(team);
        return team;
    }

    public TeamConfig? GetTeamWithSlot(int slot, TeamType teamType) => teams.Find(t => t.slot == slot && t.teamType == teamType);

    public TeamConfig? GetDefaultActiveTeam() => teams.Find(t => t.teamType == TeamType.DEFAULT);

    public void UpdateTeam(TeamConfig newTeam)
    {
        foreach (var team in teams)
            if (team.id == newTeam.id)
                team.teamUnitIds = [.. newTeam.teamUnitIds];
    }
}
