/*
 * Holds the timings and camera movements for map animations, such as those for a beaten tower, an
 * unlocked battle or an opened region. Each camera movement starts from the defaults in
 * NodeMovementParameters and overrides just what differs.
 */
using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.Menus.Home.Map;

/// How the camera moves to a place, and how long it stays.
public sealed class NodeMovementParameters
{
    public Func<float, float> scrollEase = Ease.OutSine;
    public float scrollSpeed = 2;
    public float waitTime = 0.8f;
}

/// Times of the animation that unlocks a region, in seconds.
public sealed class UnlockAnimation
{
    public readonly float timeBeforeUnlock = 1;
    public readonly float timeToAppearRegionName = 0.5f;
    public readonly float timeToDisappearRegionName = 0.5f;
    public readonly float timeToWaitAfterUnlockTower = 1;
    public readonly float timeToFadePanelRegion = 0.5f;
    public readonly NodeMovementParameters unlockNodeRegion = new() { scrollSpeed = 1 };
}

/// <summary>
/// The fields are readonly, but the movement objects they point to can still be changed, which
/// affects every reader of the same instance.
/// </summary>
public sealed class BaseMapAnimationParameters
{
    public readonly NodeMovementParameters beatenTower = new();
    public readonly NodeMovementParameters newTower = new();
    /// <summary>
    /// Keeps the default ease and the wait of 0.8, and lowers the speed from 2 to 1.
    /// </summary>
    public readonly NodeMovementParameters beatenBattle = new() { scrollSpeed = 1 };
    public readonly NodeMovementParameters unlockedBattle = new()
    {
        scrollEase = Ease.OutExpo,
        scrollSpeed = 1,
        waitTime = 0.3f,
    };
    public readonly UnlockAnimation unlockRegion = new();
    public readonly float finalTowerAnimationWaitTime = 0.5f;
    public readonly float unlockedBattleCrownAppearWaitTime = 0.25f;
    public readonly float unlockedBattleShakePower = 0.5f;
    public readonly float unlockedBattleShakeVibrato = 8;
    public readonly float unlockedBattleShakeWaitTime = 0.25f;
    public readonly Vector2 unlockedBattleShakeDirection = new(0, 0.15f);
}
