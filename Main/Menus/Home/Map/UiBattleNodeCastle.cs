/*
 * Adds a tower to the plate of a battle and keeps the two in step. Each state setter first draws
 * the plate through the base class, then passes a tower state to SetTowerState, which picks the
 * picture and tint and animates a real change. The boss battle of the story counts as ongoing even
 * while it is locked.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Map;

/// A battle for a tower.
public sealed class UiBattleNodeCastle(BattleNode battleNode) : UiBattleNodeSpot(battleNode)
{
    enum Tower
    {
        Infected,
        Boss,
        Freed,
    }

    public readonly PieceRenderer tower = new("tower-dark", 200);
    readonly MenuSound unlockSound = SoundAssets.Sound("crown");
    /// <summary>
    /// Null until the first state is set, which is how the first display avoids the animation.
    /// </summary>
    Tower? currentState;

    protected override bool IsOnGoing(BattleData battle, BattleProgress progress) =>
        battle.mode == BattleModeEnum.NORMAL && progress is StoryProgress story && battle.internalId == story.bossBattleId;

    public override void SetStateOnGoing()
    {
        // ONGOING does not imply unlocked here, so the lock is asked for separately.
        SetSpotUnlocked(IsUnlocked(battleNode.BattleData!), false);
        SetTowerState(Tower.Boss);
    }

    public override void SetStateUnlocked()
    {
        base.SetStateUnlocked();
        SetTowerState(Tower.Freed);
    }

    public override void SetStateComplete()
    {
        base.SetStateComplete();
        SetTowerState(Tower.Freed);
    }

    public override void SetStateLocked()
    {
        base.SetStateLocked();
        // When CheckState leads here, IsOnGoing has already been false and the tower is Infected.
        // Boss results only from a direct call.
        SetTowerState(
            IsOnGoing(battleNode.BattleData!, History.GetBattleProgress<BattleProgress>(battleNode.BattleData!.mode)!)
                ? Tower.Boss
                : Tower.Infected
        );
    }

    /// <summary>
    /// Only the plate changes. The tower keeps its state, so a later change to Freed can still be
    /// animated.
    /// </summary>
    public override void SetStateLockedForBeatenAnim() => SetSpotUnlocked(true, false);

    public void ForceStateBoss() => SetTowerState(Tower.Boss, true);

    public void ForceStateInfected() => SetTowerState(Tower.Infected, true);

    void SetTowerState(Tower state, bool atOnce = false)
    {
        var before = currentState;
        currentState = state;
        tower.Piece = state == Tower.Freed ? "tower-free" : "tower-dark";
        // Darker until it is the next tower.
        tower.color = state == Tower.Infected ? new(0.72f, 0.7f, 0.86f) : Color.White;
        // Boss to Freed animates, Freed to Freed does not. The forced states skip the animation
        // but are still remembered as the state before the next one.
        if (atOnce || before == null || before == state)
            return;
        new Tween(this, 1, 0, 0.5f, flash => tower.effect = new(flash, flash, flash * 0.8f, 0));
        // A fading wobble: at t = 0.25 the scale is 0.91 by 1.12, at 0.75 it is 1.03 by 0.96. The
        // factor 1 - t brings it back to exactly 1. It scales the tower's parent, which must
        // exist.
        new Tween(this, 0, 1, 0.6f, t =>
            tower.owner.Parent!.localScale = new(
                1 - 0.12f * MathF.Sin(t * MathF.PI * 2) * (1 - t),
                1 + 0.16f * MathF.Sin(t * MathF.PI * 2) * (1 - t)
            )
        );
    }

    public void PlayTowerUnlockSound() => SoundManager.instance.PlayMenuSound(unlockSound);
}
