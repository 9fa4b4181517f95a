using System.Text.Json;
using Tarnwick.Engine;

namespace Tarnwick.Records;

public sealed partial class GameDataManager
{
    readonly Dictionary<JsonGameDataType, JsonGameData> jsonGameDatas = [];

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
        }
    }

    public T? GetJsonGameData<T>(JsonGameDataType type)
        where T : JsonGameData => jsonGameDatas.GetValueOrDefault(type) as T;
}
