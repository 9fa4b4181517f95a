using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// A short scene to touch. What is to be done stands in a tree, which also remembers how far the play is.
public sealed class MinigameData : RegistryDataObject
{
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

    /// Raised when its screen is left. While somebody listens, the screen offers no way back.
    [NotContent]
    public Action? onComplete;
}

/// In which order the games are listed. Those that it does not name follow.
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

/// Something the player has to do, by the names of the scene's objects.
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

/// One thing that happens when something was done. Each type reads the fields that it needs.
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

    /// Seconds.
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
