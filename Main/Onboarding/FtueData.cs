using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Onboarding;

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

/// Where a step takes place; NOTHING for anywhere.
public sealed record FtueNavigationData(SceneType sceneType = SceneType.NOTHING, ScreenType menuType = ScreenType.NOTHING);

/// One step of a new player's first minutes.
public class FtueStepData
{
    public FtueStepDataType stepDataType;

    /// The place to go on from after a break; without a name there is none.
    public string stepName = "";

    /// The download that the step needs.
    public string dlcName = "";
    public FtueNavigationData navigationData = new();
    public List<MultichoiceData> additionalParams = [];
    public bool isLoginRequired;

    public MultichoiceData? GetMultichoiceData(string name) => additionalParams.Find(p => p.name == name);
}

public sealed class FtuePopupStepData : FtueStepData;
