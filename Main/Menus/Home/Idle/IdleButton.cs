/*
 * Shows how far the idle rewards have filled up and times the coins that fly to the button.
 * RefreshIdle derives the state and the clip from the IdleManager and schedules PlayAnimation for
 * the next drop; that plays the coins and schedules the next refresh, so the two keep each other
 * going. Notifications enter the same cycle through OnNotification. Coins that arrive call
 * Swallow, which plays one clip and returns to the loop.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Home;

/// Posted when the idle rewards have been collected.
public sealed class IdleLootCollectedNotification(List<ChangeTracer> changes) : Notification(Type.IDLE_LOOT_COLLECTED)
{
    public readonly List<ChangeTracer> changes = changes;

    /// <summary>
    /// Kept in the notification itself, so that receiving the same one again does not fly the
    /// rewards twice.
    /// </summary>
    public bool animationPlayed;
}

/// The button for the idle rewards. Its figure looks fuller the more there is to collect.
public sealed class IdleButton : Component
{
    public enum State
    {
        NOT_STARTED,
        EMPTY,
        FILLING,
        FULL,
    }

    static readonly Notification.Type[] news =
    [
        Notification.Type.TOWER_TAKEN,
        Notification.Type.IDLE_LOOT_COLLECTED,
        Notification.Type.APPLICATION_RESUME,
        Notification.Type.IDLE_MANAGER_UPDATE,
    ];

    readonly LoadedSkeleton character = LoadedSkeleton.Create("things/munch", RectTransform.At(Anchor.LowerCenter, 0, 8, 0, 0));

    /// Clips, from empty to full.
    readonly string[] idleAnimNames = ["empty", "little", "half", "much", "full"];
    int currentAnimationIndex;

    public State state { get; private set; }

    protected override void OnStart()
    {
        this.ListenFromLast(OnNotification, news);
        RefreshIdle(false);
    }

    void OnNotification(Notification notification)
    {
        // Must be read before the flag is set below, or a new tower would never force the
        // animation.
        var isNewTower = notification is TowerTakenNotification { animationPlayed: false };
        if (notification is TowerTakenNotification tower)
            tower.animationPlayed = true;
        if (notification is IdleLootCollectedNotification { animationPlayed: false } collected)
        {
            collected.animationPlayed = true;
            ParticleMenuCreator.FlyToHeader(collected.changes, owner);
        }
        RefreshIdle(isNewTower);
    }

    void RefreshIdle(bool forceAnimation)
    {
        // Both pending calls are dropped first. Otherwise each notification would add another
        // cycle of refreshes beside the running one.
        Cancel(RefreshLater);
        Cancel(PlayAnimation);
        var idle = UserInfo.Get().IdleManager;
        // The first clip is kept for EMPTY and the last for FULL; FILLING uses those between. With
        // 5 clips, a total of 100 and 40 remaining, 60 * 3 / 100 gives 1, plus 1 is index 2,
        // "half". A total of zero or less takes index 0 and avoids the division.
        var count = idleAnimNames.Length;
        var (total, remaining) = (idle.GetTotalDuration(), idle.GetExpectedRemainingDuration());
        // Kept so that the sound plays on the change to FULL and not on each refresh. The initial
        // state is NOT_STARTED, so a first refresh that finds FULL plays it too.
        var before = state;
        (state, currentAnimationIndex) =
            !idle.IsStarted() ? (State.NOT_STARTED, 0)
            : !idle.CanCollect() ? (State.EMPTY, 0)
            : idle.IsFinished() ? (State.FULL, count - 1)
            : (
                State.FILLING,
                count <= 2 || total <= 0 ? 0 : Math.Clamp((int)((total - remaining) * (count - 2) / total) + 1, 1, count - 2)
            );
        if (state == State.FULL && before != State.FULL)
            SoundAssets.Play("chest-shake");
        owner.Active = state != State.NOT_STARTED;
        if (state == State.NOT_STARTED)
            return;
        Loop();
        // Posted on each refresh of a started idle mode, not just the first, so listeners must
        // cope with repeats.
        NotificationManager.Post(new IdleModeStartedNotification());
        // A full button schedules nothing, and the cycle rests until a notification arrives. A new
        // tower plays the coins even then.
        if (forceAnimation)
            PlayAnimation();
        else if (state != State.FULL)
            Delay(PlayAnimation, NextDrop(idle, remaining));
    }

    static float NextDrop(IdleManager idle, float remaining)
    {
        if (!idle.CanCollect())
            return idle.GetExpectedCollectableTime() + 1;
        // At least 1, so the remainder below never divides by zero. With an interval of 60, 150
        // remaining gives a wait of 30. With 120.5 remaining the rest is 0.5, too close to the
        // drop just played, so the wait becomes 60.5.
        var interval = Math.Max(1, idle.GetMinimumTimeToDrop() / 1000f);
        var next = remaining % interval;
        return next <= 1 ? next + interval : next;
    }

    void RefreshLater() => RefreshIdle(false);

    /// Coins fly from the towers to the button, which is then refreshed.
    void PlayAnimation()
    {
        Get<IdleLootAnimation>()!.PlayAnimation();
        Delay(RefreshLater, 1);
    }

    /// <summary>
    /// Loop reads the index when it runs, so a refresh during the "drop" clip still decides which
    /// clip follows.
    /// </summary>
    void Swallow() => character.Play("drop", false, Loop);

    void Loop() => character.Play(idleAnimNames[currentAnimationIndex], true);

    public static SceneObject Create(RectTransform rect, Action press)
    {
        // Created first because the loot animation below needs its Swallow. Both sit on the same
        // object, where PlayAnimation looks the loot animation up.
        var idle = new IdleButton();
        return new(
            nameof(ScreenPart.ChestButton),
            rect,
            new Image { color = Color.Clear },
            new Button(press),
            new GenericButtonSFX(GenericButtonSfxEnum.Open),
            idle,
            new TutorialScriptHolderScaling { fromScale = 0.5f, ease = Ease.OutBack },
            new IdleLootAnimation { arrived = idle.Swallow, fillMoneySound = SoundAssets.Sound("coin-1") }
        )
        {
            Skin.Art("warm-glow", RectTransform.Fill(-50, -50, -50, -50)),
            idle.character.owner,
        };
    }
}
