/*
 * Draws a battle as a plate with a sign and swaps both for an animated platform while the battle
 * is being unlocked. The state setters all lead to SetSpotUnlocked, which chooses the pictures and
 * sets the halo and rewards. The two animations go through Open, whose callback draws the final
 * look and brings the plate back.
 */
using Tarnwick.Client;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Map;

/// A battle shown as a plate on the path.
public class UiBattleNodeSpot(BattleNode battleNode) : UiBattleNode(battleNode)
{
    const string PLATFORM_ANIMATION_UNLOCK = "spot_off_to_on";

    public readonly PieceRenderer plate = new("node-locked");
    public readonly PieceRenderer sign = new("", 42);

    /// Plays the unlocking, during which the plate is hidden.
    public readonly LoadedSkeleton platform = new("things/spot");
    bool isOpening;

    /// <summary>
    /// An opening may have begun before OnStart; hiding the platform regardless would cut it off.
    /// </summary>
    protected override void OnStart() => platform.owner.Active = isOpening;

    public override void SetStateOnGoing() => SetSpotUnlocked(true, false);

    public override void SetStateUnlocked() => SetSpotUnlocked(true, false);

    public override void SetStateComplete() => SetSpotUnlocked(true, true);

    public override void SetStateLocked() => SetSpotUnlocked(false, false);

    public override void SetStateLockedForBeatenAnim() => SetStateLocked();

    protected void SetSpotUnlocked(bool unlocked, bool finished)
    {
        var battle = battleNode.BattleData!;
        var isNext = battle.internalId == History.GetBattleProgress<BattleProgress>(battle.mode)!.GetBattleId();
        // Finished comes first, and the next battle is marked only if it is unlocked: a next
        // battle still locked gets "node-locked".
        plate.Piece =
            finished ? "node-done"
            : !unlocked ? "node-locked"
            : isNext ? "node-now"
            : "node-open";
        // Star battles show only whether they are unlocked; finishing one does not change its
        // sign.
        sign.Piece =
            battle.nodeType == BattleNodeEnum.Type.SPOT_STAR
                ? unlocked
                    ? "star-on"
                    : "star-off"
                : finished
                    ? "sign-check"
                    : unlocked
                        ? "menus/Battle"
                        : "sign-lock";
        ShowPlate(true);
        ShowHalo(unlocked);
        // First-time loots are left out once the battle is finished.
        DisplayNotableReward(true, !finished);
    }

    void ShowPlate(bool visible)
    {
        plate.owner.Active = visible;
        sign.owner.Active = visible;
        platform.owner.Active = !visible;
    }

    /// <summary>
    /// The history is read after the animation, so the plate shows the state of that moment.
    /// </summary>
    public override void PlayUnlockAnimation() => Open(() => CheckState(History));

    public override void PlayBeatenAnimation()
    {
        battleNode.PlayUnlockNode();
        MapLook.Burst(owner);
        Open(() => SetSpotUnlocked(true, true));
    }

    void Open(Action then)
    {
        ShowHalo(false);
        // Without a loaded skeleton the callback runs at once, so the node still reaches its final
        // look.
        if (!platform.IsThere)
        {
            then();
            return;
        }
        // Switches the platform on before it plays. The callback must end in SetSpotUnlocked,
        // which restores the plate and the halo hidden above.
        ShowPlate(false);
        isOpening = true;
        platform.Play(PLATFORM_ANIMATION_UNLOCK, then: () =>
        {
            isOpening = false;
            then();
        });
    }
}
