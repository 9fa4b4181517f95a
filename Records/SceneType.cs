namespace Tarnwick.Records;

/// The scenes of the game. One of them is shown at a time.
public enum SceneType
{
    NOTHING,
    SPLASH,
    MENU,
    BATTLE,
    CINEMATIC,
    MINIGAME,
    DLC,
}
