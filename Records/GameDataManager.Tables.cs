using System.Text.Json;
using Tarnwick.Engine;

namespace Tarnwick.Records;

public sealed partial class GameDataManager
{
    readonly Dictionary<JsonGameDataType, JsonGameData> jsonGameDatas = [];

    /// For each table that could not be read the first reason.
    public List<string> TableFaults { get; } = [];

    /// Reads the tables. Call it after the catalogue is loaded; a second call does nothing.
    public void Init()
    {
        InitJsonGameData<UnitLevelingCostData>(JsonGameDataType.UNIT_LEVELING_COST, unitLevelingCostJson);
        InitJsonGameData<UnitUpgradingCostData>(JsonGameDataType.UNIT_UPGRADING_COST, unitUpgradingCostJson);
        InitJsonGameData<IdleModeLootData>(JsonGameDataType.IDLE_MODE, idleModeJson);
        InitJsonGameData<PlayerLevelData>(JsonGameDataType.PLAYER_LEVEL, playerLevelJson);
    }

    /// A table that cannot be read is logged and left out.
    public void InitJsonGameData<T>(JsonGameDataType type, string text)
        where T : JsonGameData, new()
    {
        if (jsonGameDatas.ContainsKey(type))
            return;
        try
        {
            jsonGameDatas[type] = ContentLoader.ReadPart<T>(text, names);
        }
        catch (JsonException error)
        {
            Log.Error($"The table {type} cannot be read: {error.Message}");
            // Without the class and the line of the table, which the content's authors do not see.
            TableFaults.Add(error.Message.Split('\n')[0].Split(": ", 2)[^1]);
        }
    }

    public T? GetJsonGameData<T>(JsonGameDataType type)
        where T : JsonGameData => jsonGameDatas.GetValueOrDefault(type) as T;
}
