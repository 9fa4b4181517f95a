namespace Tarnwick.Records;

/// Settings that the battles of one mode share.
public class BattleModeConfig : DataAsset
{
    public BattleModeEnum mode;
}

/// Battles that can be won instantly once they have been won normally.
public class InstantModeConfig : BattleModeConfig
{
    /// The numbers of instant fights that can be chosen.
    public List<int> numInstantFightPossible = [1, 2, 3];

    public virtual int NumPlaysPerDay => 99999;

    /// How many of these can be instant fights.
    public virtual int NumInstantsPerDay => 99999;
}

public sealed class FarmingModeConfig : InstantModeConfig
{
    public override int NumPlaysPerDay => 3;
    public override int NumInstantsPerDay => 3;
}

public sealed class MirrorModeConfig : InstantModeConfig
{
    public int numPlaysPerDay;
    public int numInstantsPerDay;

    public override int NumPlaysPerDay => numPlaysPerDay;
    public override int NumInstantsPerDay => numInstantsPerDay;
}

[Short(nameof(costs))]
public sealed class InstantReplayCostList
{
    public List<Cost> costs = [];
}

/// The price of the first, second, third … instant fight.
public sealed class InstantReplayConfigData
{
    public bool repeatLastCost;
    public List<InstantReplayCostList> instantReplayCostsLists = [];

    List<Cost>? At(int index) =>
        index < instantReplayCostsLists.Count ? instantReplayCostsLists[index].costs
        : repeatLastCost ? instantReplayCostsLists.LastOrDefault()?.costs
        : null;

    public List<Cost>? GetCost(int index) => At(index);

    public Cost? GetFirstCost(int index) => At(index)?.FirstOrDefault();
}

/// A mode of play: its regions in order, and what its instant fights cost.
public sealed class GameModeConfigData : RegistryDataObject
{
    [Key("mode")]
    public BattleModeEnum modeEnum;

    [Key("regions")]
    public RegionListData regionListData = new();
    public InstantReplayConfigData instantReplayConfig = new();

    /// The item that pays for an instant fight.
    [Unread]
    public ItemData? payItemData;

    public Cost? GetFirstCost(int index) => instantReplayConfig.GetFirstCost(index);

    public List<Cost>? GetCost(int index) => instantReplayConfig.GetCost(index);
}
