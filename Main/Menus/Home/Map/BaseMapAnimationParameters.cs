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
    public float timeBeforeUnlock = 1;
    public float timeToAppearRegionName = 0.5f;
    public float timeToDisappearRegionName = 0.5f;
    public float timeToWaitAfterUnlockTower = 1;
    public float timeToFadePanelRegion = 0.5f;
    public NodeMovementParameters unlockNodeRegion = new() { scrollSpeed = 1 };
}

public sealed class BaseMapAnimationParameters
{
    public NodeMovementParameters beatenTower = new();
    public NodeMovementParameters newTower = new();
    public NodeMovementParameters beatenBattle = new() { scrollSpeed = 1 };
    public NodeMovementParameters unlockedBattle = new()
    {
        scrollEase = Ease.OutExpo,
        scrollSpeed = 1,
        waitTime = 0.3f,
    };
    public UnlockAnimation unlockRegion = new();
    public float finalTowerAnimationWaitTime = 0.5f;
    public float unlockedBattleCrownAppearWaitTime = 0.25f;
    public float unlockedBattleShakePower = 0.5f;
    public float unlockedBattleShakeVibrato = 8;
    public float unlockedBattleShakeWaitTime = 0.25f;
    public Vector2 unlockedBattleShakeDirection = new(0, 0.15f);
}
