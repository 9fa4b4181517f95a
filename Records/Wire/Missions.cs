namespace Tarnwick.Records.Wire;

/// Rewards of one mission list that the player picks up together.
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

/// Chests are told by their place in the list.
public sealed class ChestCollectRequest : CollectRequest
{
    public List<int> chestIds = [];

    public override List<int> Ids
    {
        get => chestIds;
        set => chestIds = value;
    }
}
