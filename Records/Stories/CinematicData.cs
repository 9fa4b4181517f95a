using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

public enum CinematicActionType
{
    DIALOG,
    BACKGROUND_ANIMATION,
    TIMELINE,
    DELAY,
    SOUND,
}

/// A short scripted scene: a background, music and a list of steps.
public sealed class CinematicData : DataAsset
{
    public AssetReference? sceneBackground;
    public AssetReference? musicConfig;

    /// The objects in front of the background, back to front, by name.
    public Dictionary<string, FilmThing> things = [];

    /// Groups of moves; a step plays them by their name.
    public Dictionary<string, List<FilmMove>> timelines = [];

    [Key("actions")]
    public List<CinematicAction> cinematicActions = [];

    IEnumerable<MenuSoundRef> Sounds =>
        cinematicActions.Where(a => a.cinematicType == CinematicActionType.SOUND).Select(a => a.soundToPlay).OfType<MenuSoundRef>();

    public void LoadSound()
    {
        foreach (var sound in Sounds)
            sound.Load();
    }

    public void RealeaseSound()
    {
        foreach (var sound in Sounds)
            sound.Release();
    }
}

public sealed class CinematicAction
{
    [Key("type")]
    public CinematicActionType cinematicType;
    public DialogSequence? dialogSequence;
    public string nodeName = "";
    public string animationName = "";
    public bool animationLoop;
    public string timelineName = "";
    public bool autoStart = true;
    public float delayTime;
    public MenuSoundRef? soundToPlay;
}
