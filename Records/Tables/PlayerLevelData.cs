namespace Tarnwick.Records;

/// The requirements and rewards of each player level.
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
