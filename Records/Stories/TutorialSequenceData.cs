using Tarnwick.Engine;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Records;

/// Lessons for later: each begins on its screen as soon as its conditions hold.
public sealed class TutorialSequenceListData : DataAsset
{
    public List<TutorialSequenceData> sequences = [];
}

public sealed class TutorialSequenceData
{
    [Key("on")]
    public ScreenType startTutorialScreen;

    /// Accounts know by it what has been played: it never changes.
    [Key("name")]
    public string sequenceName = "";
    public List<TutorialStepData> steps = [];

    /// Won first; 0 is none.
    [Key("after")]
    public int requiredBattle;

    /// All of them must hold. Without any, the first visit is the moment.
    public List<TutorialLaunchCondition> conditions = [];

    /// While it plays, heroes look as if they could not grow any further.
    public bool forceMaxedOutOnTuto;

    /// Its hero comes without gear.
    public bool stopShowGears;

    /// Another lesson that has taught the same.
    public string ignoreIfTutorialCompleted = "";
}

public enum TutorialLaunchConditionType
{
    TUTORIAL_STEP_FINISHED,
    FTUE_STEP_FINISHED,
    DEPRECATED_1,
    UNIT_OWNED,
    UNIT_NOT_OWNED,
    HARD_CURRENCY_OWNED,
    SHARD_OWNED,
    SKILL_UNLOCKED,
    UNIT_DETAIL_STAR,
    HERO_EVENT_LAUNCH,
    CASTLE_POSITION,
    EVENT_ITEM_OWNED,
    HERO_EVENT_LEADERBOARD_POSITION,
    UNIT_DETAIL_LEVEL,
    UNIT_DETAIL_HAVE_GEAR_SET,
    CASTLE_MODE_RUNNING,
    HERO_EVENT_NEVER_LAUNCHED,
    HERO_EVENT_EDIT_TEAM,
    CURRENT_EVENT_RUNNING,
}

[Short(nameof(conditionType))]
public sealed class TutorialLaunchCondition
{
    [Key("type")]
    public TutorialLaunchConditionType conditionType;

    [Key("params")]
    public List<MultichoiceData> conditionParams = [];

    public MultichoiceData? GetParams(string name) => conditionParams.Find(p => p.name == name);

    /// The whole number of that name; 0 when nobody has written it.
    public int Number(string name) => GetParams(name)?.intData ?? 0;
}

public enum TutorialStepType
{
    NONE,
    IDLE_BUTTON,
    IDLE_COLLECT_BUTTON,
    DIALOG,
    TIMELINE,
    FORCE_ACTION,
    WAIT_GACHA,
    CINEMATIC,
    POPUP,
    UNIT_DETAIL,
    FX,
    SCRIPT,
}

/// One step of a lesson. Its "kind" says what happens; those without one only wait for something.
public class TutorialStepData : StepData
{
    [Key("waitFor")]
    public TutorialStepType stepDataType;

    /// Whoever breaks off here goes on here.
    public bool shouldBeSaved;
    public bool waitForTransitionComplete;
    public float defaultDelay = 2;
}

public sealed class TutorialCinematicStepData : TutorialStepData
{
    [Key("cinematic")]
    public CinematicData? cinematicData;

    public TutorialCinematicStepData() => stepDataType = TutorialStepType.CINEMATIC;
}

public sealed class TutorialDialogStepData : TutorialStepData
{
    [Key("dialog")]
    public DialogSequence? dialogSequence;

    public TutorialDialogStepData() => stepDataType = TutorialStepType.DIALOG;
}

/// Nothing but one thing can be pressed until that has been done.
public abstract class TutorialForceActionStepData : TutorialStepData
{
    [Key("guide")]
    public GuideData forceActionData = new();

    /// The whole screen is the button.
    public bool clickAnywhere;

    /// Without its button the step is over.
    public bool skipIfAbsent;

    /// The press alone is not enough: the server must have answered this call.
    public bool needConnectionValidation;
    public ApiEndpoint apiEndPointConnection;

    protected TutorialForceActionStepData() => stepDataType = TutorialStepType.FORCE_ACTION;
}

public sealed class TutorialForceButtonStepData : TutorialForceActionStepData
{
    [Key("button")]
    public string buttonName = "";
}

/// An offer in the shop.
public sealed class TutorialForceShopItemStepData : TutorialForceActionStepData
{
    [Key("offer")]
    public ShopData? shopData;
}

/// A hero among the others.
public sealed class TutorialForceUnitItemStepData : TutorialForceActionStepData
{
    [Key("hero")]
    public PlayableUnitData? unitData;
}

/// Something sparkles, to say "here".
public sealed class TutorialFxStepData : TutorialStepData
{
    public List<string> uiNames = [];
    public AssetReference? fxToDisplay;
    public bool fitScaleWithParent = true;
    public float timeToNextStep;

    public TutorialFxStepData() => stepDataType = TutorialStepType.FX;
}

public enum TutorialPopupType
{
    RATING_POPUP,
    UNLOCK,
}

public sealed class TutorialPopupStepData : TutorialStepData
{
    public TutorialPopupType popupType;
    public AssetReference? unlockPrefab;
    public string unlockTitle = "";

    public TutorialPopupStepData() => stepDataType = TutorialStepType.POPUP;
}

/// Parts of a screen do what they were made for.
public sealed class TutorialScriptStepData : TutorialStepData
{
    public List<string> uiNames = [];

    public TutorialScriptStepData() => stepDataType = TutorialStepType.SCRIPT;
}

public sealed class TutorialTimelineStepData : TutorialStepData
{
    /// The object that has the timeline.
    public string timelineName = "";

    public TutorialTimelineStepData() => stepDataType = TutorialStepType.TIMELINE;
}

/// Changes how the hero on the screen is shown.
public sealed class TutorialUnitDetailStepData : TutorialStepData
{
    public bool stopForceMaxedOutUnit;
    public bool stopShowGearUnit;
    public float delayToNextStep = 0.5f;

    public TutorialUnitDetailStepData() => stepDataType = TutorialStepType.UNIT_DETAIL;
}

/// The lesson goes on when the player has come to a screen, from a certain other one if that is named.
public sealed class TutorialWaitStepData : TutorialStepData
{
    [Key("screen")]
    public ScreenType screenToWait;

    [Key("from")]
    public ScreenType lastScreen;
}
