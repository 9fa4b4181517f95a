using Tarnwick.Engine;

namespace Tarnwick.Records;

public enum FtueStepDataType
{
    STARTUP_TIMELINE,
    HOME,
    GACHA,
    DIALOG,
    FORCE_ACTION,
    WAIT_GACHA,
    BATTLE,
    WAIT_SKILLUP,
    POPUP,
    CINEMATIC,
    MINIGAME,
    FX,
}

/// The first evening of a new player, in the order in which it is played.
public sealed class FtueStepListData : DataAsset
{
    [Key("steps")]
    public List<FtueStepData> stepList = [];

    /// Who is lent for a battle stands nowhere else, so nobody else works out how strong that is.
    public override void OnEnabled()
    {
        foreach (var unit in stepList.OfType<FtueBattleStepData>().SelectMany(s => s.units))
            unit?.Init();
    }
}

/// Where a step takes place: "MENU HOME". NOTHING is anywhere.
[Short(nameof(sceneType), nameof(menuType))]
public sealed class FtueNavigationData
{
    public SceneType sceneType;
    public ScreenType menuType;

    public bool IsAnywhere => sceneType == SceneType.NOTHING && menuType == ScreenType.NOTHING;
}

/// A scene that is there beside the present one, for as long as the step takes or longer.
[Short(nameof(scene), Least = 1)]
public sealed class FtueAdditiveAsset
{
    public string scene = "";
    public bool unloadAfterStep = true;
    public bool unloadUnusedResources;
}

/// One step. Its "kind" says what happens; those without one only wait for something.
public class FtueStepData : StepData
{
    [Key("waitFor")]
    public FtueStepDataType stepDataType;

    /// The download that the step needs.
    [Key("download")]
    public string dlcName = "";

    [Key("at")]
    public FtueNavigationData navigationData = new();

    public List<FtueAdditiveAsset> additiveAssets = [];

    /// From here on nothing goes without an account.
    public bool isLoginRequired;
}

/// The terms: they must be accepted before anything is stored about the player.
public sealed class FtuePopupStepData : FtueStepData
{
    public FtuePopupStepData() => stepDataType = FtueStepDataType.POPUP;
}

public sealed class FtueTimelineStepData : FtueStepData
{
    /// The object that has the timeline.
    public string timelineName = "";

    public FtueTimelineStepData() => stepDataType = FtueStepDataType.STARTUP_TIMELINE;
}

public sealed class FtueCinematicStepData : FtueStepData
{
    [Key("cinematic")]
    public CinematicData? cinematicData;

    public FtueCinematicStepData() => stepDataType = FtueStepDataType.CINEMATIC;
}

public sealed class FtueDialogStepData : FtueStepData
{
    [Key("dialog")]
    public DialogSequence? dialogSequence;
    public bool waitForTransitionComplete;
    public float defaultDelay = 2;

    public FtueDialogStepData() => stepDataType = FtueStepDataType.DIALOG;
}

public sealed class FtueBattleStepData : FtueStepData
{
    public BattleData? battle;
    public bool restartOnLost;
    public bool usePlayerTeam;
    public bool offlineBattle;
    public bool requireNavigationPopBack;

    /// Who fights. With the player's own team, whom of them it should be.
    public PlayableUnitConfig?[] units = new PlayableUnitConfig?[4];

    public FtueBattleStepData() => stepDataType = FtueStepDataType.BATTLE;
}

public sealed class FtueMinigameStepData : FtueStepData
{
    [Key("minigame")]
    public MinigameData? minigameData;
    public bool showVictoryScreen = true;

    public FtueMinigameStepData() => stepDataType = FtueStepDataType.MINIGAME;
}

/// Something sparkles, to say "here".
public sealed class FtueFxStepData : FtueStepData
{
    public List<string> uiNames = [];
    public AssetReference? fxToDisplay;
    public bool fitScaleWithParent = true;
    public float timeToNextStep;
    public bool waitForTransitionComplete;
    public float defaultDelay = 2;

    public FtueFxStepData() => stepDataType = FtueStepDataType.FX;
}

/// Nothing but one thing can be pressed until that has been done.
public abstract class FtueForceActionStepData : FtueStepData
{
    [Key("guide")]
    public GuideData forceActionData = new();

    protected FtueForceActionStepData() => stepDataType = FtueStepDataType.FORCE_ACTION;
}

public class FtueForceButtonStepData : FtueForceActionStepData
{
    [Key("button")]
    public string buttonName = "";

    /// The whole screen is the button.
    public bool clickAnywhere;
}

/// The button is pressed until a hero has grown to a level.
public sealed class FtueForceLevelUpStepData : FtueForceButtonStepData
{
    [Key("hero")]
    public PlayableUnitData? unitData;
    public int targetLevel;
}

/// One button, and once a hero has reached a level, another.
public sealed class FtueForceButtonCustomLevelUpStepData : FtueForceButtonStepData
{
    public string secondArrowButtonName = "";

    [Key("hero")]
    public PlayableUnitData? unitToCheck;
    public int requiredLevelForSecondArrow;
}

/// An offer in the shop.
public sealed class FtueForceShopItemStepData : FtueForceActionStepData
{
    [Key("offer")]
    public ShopData? shopData;
}

/// A hero among the others.
public sealed class FtueForceUnitItemStepData : FtueForceActionStepData
{
    [Key("hero")]
    public PlayableUnitData? unitData;
}
