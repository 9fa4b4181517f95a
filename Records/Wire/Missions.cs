namespace Tarnwick.Records.Wire;

/// Collects rewards of one mission list.
public abstract class CollectRequest : BaseRequest
{
    public int missionListId = -1;

    public abstract List<int> Ids { get; set; }
}

public sealed class MissionCollectRequest : CollectRequest
{
    public List<int> missionIds = [];

    public override List<int> Ids
    {
        get => missionIds;
        set => missionIds = value;
    }
}

/// Chests are named by their index.
public sealed class ChestCollectRequest : CollectRequest
{
    public List<int> chestIds = [];

    public override List<int> Ids
    {
        get => chestIds;
        set => chestIds = value;
    }
}
