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

/// The first steps of a new player, in the order in which they are played.
public sealed class FtueStepListData : DataAsset
{
    [Key("steps")]
    public List<FtueStepData> stepList = [];

    /// Units that are lent for a battle are in no other list, so their power is computed here.
    public override void OnEnabled()
    {
        foreach (var unit in stepList.OfType<FtueBattleStepData>().SelectMany(s => s.units))
            unit?.Init();
    }
}

/// Where a step takes place, such as "MENU HOME". NOTHING stands for any place.
[Short(nameof(sceneType), nameof(menuType))]
public sealed class FtueNavigationData
{
    public SceneType sceneType;
    public ScreenType menuType;

    public bool IsAnywhere => sceneType == SceneType.NOTHING && menuType == ScreenType.NOTHING;
}

/// A scene that is loaded in addition to the current one, for the step or longer.
[Short(nameof(scene), Least = 1)]
public sealed class FtueAdditiveAsset
{
    public string scene = "";
    public bool unloadAfterStep = true;
    public bool unloadUnusedResources;
}

/// One step. Its "kind" decides what happens; a step without one only waits for something.
public class FtueStepData : StepData
{
    [Key("waitFor")]
    public FtueStepDataType stepDataType;

    /// The download that the step requires.
    [Key("download")]
    public string dlcName = "";

    [Key("at")]
    public FtueNavigationData navigationData = new();

    public List<FtueAdditiveAsset> additiveAssets = [];

    /// From this step on an account is required.
    public bool isLoginRequired;

    /// A step that gives a hero is skipped if the player has the hero; a step about a hero is skipped without the hero.
    public bool IsSuperfluous(Predicate<int> hasHero) =>
        additionalParams.Exists(p => p.name == "BypassConditionUnitOwned" && hasHero(p.intData))
        || GetParams("UnitId") is { } wanted && !hasHero(wanted.intData);
}

/// The terms of service. Nothing about the player is stored before they are accepted.
public sealed class FtuePopupStepData : FtueStepData
{
    public FtuePopupStepData() => stepDataType = FtueStepDataType.POPUP;
}

public sealed class FtueTimelineStepData : FtueStepData
{
    /// The name of the object with the timeline.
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

    public FtueDialogStepData() => stepDataType = FtueStepDataType.DIALOG;
}

public sealed class FtueBattleStepData : FtueStepData
{
    public BattleData? battle;
    public bool restartOnLost;
    public bool usePlayerTeam;
    public bool offlineBattle;
    public bool requireNavigationPopBack;

    /// The player's units. With `usePlayerTeam`, the heroes of the player that take part.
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

/// A sparkling effect that draws attention to parts of the screen.
public sealed class FtueFxStepData : FtueStepData
{
    public List<string> uiNames = [];
    public AssetReference? fxToDisplay;
    public bool fitScaleWithParent = true;
    public float timeToNextStep;

    public FtueFxStepData() => stepDataType = FtueStepDataType.FX;
}

/// Blocks all input except one action until it is done.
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

    /// A tap anywhere counts as the button.
    public bool clickAnywhere;
}

/// The button must be pressed until a hero has reached a level.
public sealed class FtueForceLevelUpStepData : FtueForceButtonStepData
{
    [Key("hero")]
    public PlayableUnitData? unitData;
    public int targetLevel;
}

/// Points to one button, and to another one once a hero has reached a level.
public sealed class FtueForceButtonCustomLevelUpStepData : FtueForceButtonStepData
{
    public string secondArrowButtonName = "";

    [Key("hero")]
    public PlayableUnitData? unitToCheck;
    public int requiredLevelForSecondArrow;
}

/// The action is choosing an offer in the shop.
public sealed class FtueForceShopItemStepData : FtueForceActionStepData
{
    [Key("offer")]
    public ShopData? shopData;
}

/// The action is choosing a hero in a list.
public sealed class FtueForceUnitItemStepData : FtueForceActionStepData
{
    [Key("hero")]
    public PlayableUnitData? unitData;
}
