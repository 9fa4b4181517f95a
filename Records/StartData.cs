namespace Tarnwick.Records;

/// What a new account owns. Its name is the template that an account may ask for; the first one is for everybody else.
public sealed class StartData : DataAsset
{
    /// The first four are the first team.
    public List<PlayableUnitConfig> heroes = [];
    public List<Cost> items = [];

    /// Won with three stars each, for accounts that begin in the middle.
    public List<BattleData> wonBattles = [];
    public int playerLevel = 1;
}
