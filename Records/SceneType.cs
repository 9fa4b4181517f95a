namespace Tarnwick.Records;

/// The game's scenes. One is shown at a time.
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
