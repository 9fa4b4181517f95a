using Tarnwick.Engine;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Records;

/// Tutorials that come after the first steps. Each starts on its screen as soon as its conditions hold.
public sealed class TutorialSequenceListData : DataAsset
{
    public List<TutorialSequenceData> sequences = [];
}

public sealed class TutorialSequenceData
{
    [Key("on")]
    public ScreenType startTutorialScreen;

    /// Accounts store this name when the tutorial is done, so it must never change.
    [Key("name")]
    public string sequenceName = "";
    public List<TutorialStepData> steps = [];

    /// The battle that must be won first; 0 for none.
    [Key("after")]
    public int requiredBattle;

    /// All of them must hold. Without conditions it starts on the first visit.
    public List<TutorialLaunchCondition> conditions = [];

    /// During the tutorial, heroes are shown as if they had reached their highest level.
    public bool forceMaxedOutOnTuto;

    /// During the tutorial, the hero is shown without gear.
    public bool stopShowGears;

    /// Another tutorial that teaches the same; if it is done, this one is skipped.
    public string ignoreIfTutorialCompleted = "";
}

public enum TutorialLaunchConditionType
{
    TUTORIAL_STEP_FINISHED,
    FTUE_STEP_FINISHED,
    DEPRECATED_1,

    /// With a parameter "MostStars", only while the hero has no more stars than that.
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

    /// An integer parameter; 0 if it is missing.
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

/// One step of a tutorial. Its "kind" decides what happens; a step without one only waits for something.
public class TutorialStepData : StepData
{
    [Key("waitFor")]
    public TutorialStepType stepDataType;

    /// An interrupted tutorial continues here.
    public bool shouldBeSaved;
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

/// Blocks all input except one action until it is done.
public abstract class TutorialForceActionStepData : TutorialStepData
{
    [Key("guide")]
    public GuideData forceActionData = new();

    /// A tap anywhere counts as the button.
    public bool clickAnywhere;

    /// Skips the step if the button does not exist.
    public bool skipIfAbsent;

    /// The step ends when the server has answered this call, not when the button is pressed.
    public bool needConnectionValidation;
    public ApiEndpoint apiEndPointConnection;

    protected TutorialForceActionStepData() => stepDataType = TutorialStepType.FORCE_ACTION;
}

public sealed class TutorialForceButtonStepData : TutorialForceActionStepData
{
    [Key("button")]
    public string buttonName = "";
}

/// The action is choosing an offer in the shop.
public sealed class TutorialForceShopItemStepData : TutorialForceActionStepData
{
    [Key("offer")]
    public ShopData? shopData;
}

/// The action is choosing a hero in a list.
public sealed class TutorialForceUnitItemStepData : TutorialForceActionStepData
{
    [Key("hero")]
    public PlayableUnitData? unitData;
}

/// A sparkling effect that draws attention to parts of the screen.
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

/// Runs the scripts of some parts of the screen.
public sealed class TutorialScriptStepData : TutorialStepData
{
    public List<string> uiNames = [];

    public TutorialScriptStepData() => stepDataType = TutorialStepType.SCRIPT;
}

public sealed class TutorialTimelineStepData : TutorialStepData
{
    /// The name of the object with the timeline.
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

/// Names a screen to wait for, optionally reached from a certain other one. The game does not play such steps.
public sealed class TutorialWaitStepData : TutorialStepData
{
    [Key("screen")]
    public ScreenType screenToWait;

    [Key("from")]
    public ScreenType lastScreen;
}
