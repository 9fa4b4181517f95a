namespace Tarnwick.Records;

/// What each level of the player asks and gives.
public sealed class PlayerLevelData() : JsonGameData(JsonGameDataType.PLAYER_LEVEL, 1)
{
    public PlayerLevelConfig[] list = [];

    public PlayerLevelConfig? Get(int id) => Array.Find(list, l => l.id == id);
}

public sealed class PlayerLevelConfig
{
    public int id;
    public PlayerLevelUpgrade upgrade = new();

    /// By the currency's number.
    public Dictionary<int, int> currenciesMax = [];
    public int castleInitialPower;
}

public sealed class PlayerLevelUpgrade
{
    public int upgradePlayerXP;
    public BaseCost[] rewards = [];
}
