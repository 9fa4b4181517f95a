namespace Tarnwick.Records;

/// What happens when the player returns from a battle. The first event that fits the battle is played.
public sealed class PostBattleEventListData : DataAsset
{
    public List<PostBattleEventData> sequences = [];
}

/// The screen on which it happens, with the same numbers as `ScreenType`.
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

    /// Afterwards a message says that this is the end of the story so far.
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
