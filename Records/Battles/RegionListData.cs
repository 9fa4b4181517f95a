using Tarnwick.Engine;

namespace Tarnwick.Records;

/// The regions of one mode in order.
[Short(nameof(regionList))]
public sealed class RegionListData : DataAsset
{
    [Key("regions")]
    public List<RegionData> regionList = [];

    /// Counted from 1; 0 if the battle belongs to no region.
    public int GetRegionIndex(BattleData battle) => regionList.FindIndex(r => r.GetBattleDatas().Contains(battle)) + 1;

    /// The battle's number among all battles of the mode, from 1; 0 if it belongs to no region.
    public int GetBattleIndex(BattleData battle)
    {
        var before = 0;
        foreach (var region in regionList)
        {
            var battles = region.GetBattleDatas();
            for (var i = 0; i < battles.Count; i++)
                if (battles[i].Equals(battle))
                    return before + i + 1;
            before += battles.Count;
        }
        return 0;
    }
}
