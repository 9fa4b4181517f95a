namespace Tarnwick.Records;

/// The contents of a new account. An account can ask for a template by name; the first one is the default.
public sealed class StartData : DataAsset
{
    /// The first four are the first team.
    public List<PlayableUnitConfig> heroes = [];
    public List<Cost> items = [];

    /// Battles that count as won with three stars, for test accounts that start later in the game.
    public List<BattleData> wonBattles = [];
    public int playerLevel = 1;
}
