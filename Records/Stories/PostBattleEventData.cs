namespace Tarnwick.Records;

/// What happens when the player comes back from a battle, in the order in which it is looked for: the first that fits a battle is played.
public sealed class PostBattleEventListData : DataAsset
{
    public List<PostBattleEventData> sequences = [];
}

/// On which screen it happens: the same numbers as in `ScreenType`.
public enum PostBattleEventMenu
{
    HOME = ScreenType.HOME,
    MIRROR = ScreenType.MIRROR,
    SPECIAL = ScreenType.SPECIAL_EVENT_MENU,
}

public sealed class PostBattleEventData
{
    [Key("battle")]
    public int battleId;

    [Key("menu")]
    public PostBattleEventMenu eventMenu = PostBattleEventMenu.HOME;
    public bool onlyOnFirstClear;

    /// Afterwards the player reads that there is no more for now.
    public bool endsStory;

    [Key("events")]
    public List<PostBattleEvent> postBattleEvents = [];
}

public enum PostBattleEventType
{
    Dialog,
    Cinematic,
}

public sealed class PostBattleEvent
{
    [Key("type")]
    public PostBattleEventType eventType;

    [Key("dialog")]
    public DialogSequence? dialogSequence;

    [Key("cinematic")]
    public CinematicData? cinematicData;
}
