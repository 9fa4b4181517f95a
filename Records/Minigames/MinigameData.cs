using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// A short interactive scene. Its tree describes what the player has to do, and stores the progress of the current play.
public sealed class MinigameData : RegistryDataObject
{
    [Unread]
    public string minigameName = "";

    [Key("title")]
    public string minigameTitle = "";

    [Key("scene")]
    public AssetReference? sceneBackground;

    [Key("picture")]
    public AssetReference? minigameImageRepresentation;

    [Key("music")]
    public AssetReference? musicConfigRef;

    [Key("endText")]
    public string minigameEndSentence = "";

    [Key("unlockCondition")]
    public MinigameUnlockCondition? minigameUnlockCondition;
    public List<Loot> loots = [];
    public MinigameStructure structure = new();

    /// Called when the minigame's screen closes. While this is set, the screen has no back button.
    [NotContent]
    public Action? onComplete;
}

/// The order of the minigames in their list. Those not named here follow at the end.
public sealed class MinigameOrder : DataAsset
{
    [Key("games")]
    public List<MinigameData> minigameOrderedList = [];
}

public sealed class MinigameUnlockCondition : GlobalUnlockCondition
{
    public string unlockText = "";
}

public enum MinigameInteractionType
{
    DragDrop,
    Tap,
    DropOutOfBox,
}

public enum MinigameInteractionConstraintType
{
    None,
    LockXMovement,
    LockYMovement,
    LockInBox,
}

public enum MinigameActionResultType
{
    ANIMATION,
    TIMELINE,
    SOUND,
    DELAY,
    DISAPPEAR,
    PLAY_FX,
    ANIMATOR,
    COLLIDER,
    WAIT_STATE_ANIMATOR,
}

/// One thing that the player has to do, with the names of the objects in the scene.
public sealed class MinigameAction
{
    [Key("type")]
    public MinigameInteractionType actionType;

    [Key("constraint")]
    public MinigameInteractionConstraintType constraintType;
    public string dragObject = "";
    public string targetObject = "";
    public string boxObject = "";
    public string tapObject = "";

    [NotContent]
    public bool validate;

    public void Init() => validate = false;

    public void ValidateAction() => validate = true;
}

public sealed class MinigameAnimationStructure
{
    [Key("name")]
    public string animationName = "";

    [Key("loop")]
    public bool animationLoop;
}

/// One reaction to a finished action. Each type reads the fields that it needs.
public sealed class MinigameActionResult
{
    [Key("type")]
    public MinigameActionResultType actionType;
    public string animationNodeName = "";
    public MinigameAnimationStructure startAnimation = new();
    public MinigameAnimationStructure endAnimation = new();
    public bool animationWaitEnd;
    public string timelineName = "";
    public bool needToWaitEndOfTimeline = true;

    [Key("sound")]
    public MenuSoundRef? soundResult;

    /// In seconds.
    [Key("delay")]
    public float delayResult;
    public string disappearObjectName = "";
    public SkillFxWithoutTarget? effect;
    public string fxObjectPlacementName = "";
    public string animatorObjectName = "";
    public string triggerName = "";
    public string colliderObjectName = "";
    public bool enableCollider;
    public string stateToWait = "";
}
