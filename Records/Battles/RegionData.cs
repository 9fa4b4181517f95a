/*
 * Describes one region and turns its battle ids into battle records on demand, keeping the
 * resolved list for later calls.
 */
using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// A part of the map, with its battles in order.
public sealed class RegionData : RegistryDataObject
{
    [Unread]
    public string nameLocal = "";
    public string regionNameLoca = "";

    [Key("map")]
    public AssetReference? regionAssetReference;
    public BattleModeEnum mode;

    [Key("banner")]
    public AssetReference? regionBannerReference;

    [Key("battles")]
    public List<int> battleDataIds = [];
    public List<int> bossBattleSequenceIds = [];

    List<BattleData>? battleDatasV2;

    public string NameLoca => TextProvider.GetText(regionNameLoca);

    /// <summary>
    /// Needs at least one id, since an empty list throws here.
    /// </summary>
    public int EndBattleId => battleDataIds[^1];

    public IReadOnlyList<BattleData> GetBattleDatas()
    {
        // The kept list only counts while every id was found: 5 ids with one unknown give 4
        // battles, so the next call looks them up again.
        if (battleDatasV2?.Count == battleDataIds.Count)
            return battleDatasV2;
        var battles = new List<BattleData>();
        if (GameDataManager.Current is not { } catalogue)
            return battles;
        foreach (var id in battleDataIds)
            if (id > 0 && catalogue.registryBattleData.Find(id) is { } battle)
                battles.Add(battle);
        return battleDatasV2 = battles;
    }
}
