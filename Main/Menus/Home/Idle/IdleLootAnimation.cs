/*
 * Plays one run of coins from the towers to the idle button. PlayAnimation starts Drop, or notes
 * the wish while the button is inactive; Drop waits for a calm home screen and sends coins out
 * through JumpOut. Each coin bounces twice, and when none is bouncing any more GoToIdle hands them
 * to Fly. The counters bouncing and flying tell when a stage is over, and animationStarted blocks
 * a second run until the last flight ends.
 */
using System.Collections;
using System.Numerics;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Home.Map;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Home;

/// Coins jump out of the visible towers and then fly to the idle button.
public sealed class IdleLootAnimation : Component
{
    /// <summary>
    /// Used in both directions: added to a tower's position to find its top, and subtracted again
    /// in JumpOut to find the ground.
    /// </summary>
    const float towerHeight = 2;
    const float depth = -950;

    /// World units per second.
    const float goToIdleSpeed = 20;
    /// <summary>
    /// A PER_HOUR coin is left out when its roll is above this share. Coins of other time units
    /// jump without a roll.
    /// </summary>
    const float perHourLootProbability = 0.8f;
    public MenuSound? fillMoneySound;

    /// Called for each coin that arrives.
    public required Action arrived;

    /// <summary>
    /// Coins that have jumped out but not yet set off for the button. GoToIdle empties the list,
    /// and from then on the tween in Fly destroys its own coin.
    /// </summary>
    readonly List<SceneObject> currentLoots = [];
    int bouncing;
    int flying;
    bool animationStarted;
    bool needToPlayAnimation;
    bool needToPlaySound;
    BaseMapUi? baseMapUi;

    Camera MapCamera => baseMapUi!.GetMapCamera();

    /// One run at a time. While the button is inactive the run is postponed.
    public void PlayAnimation()
    {
        // A call during a run is dropped, not queued.
        if (animationStarted)
            return;
        if (!owner.ActiveInHierarchy)
            needToPlayAnimation = true;
        else
            StartRoutine(Drop());
    }

    protected override void OnEnable()
    {
        // Makes up for coins that arrived while the button was inactive, with one sound however
        // many there were.
        if (needToPlaySound)
            SoundManager.instance.PlayMenuSound(fillMoneySound);
        needToPlaySound = false;
        if (!needToPlayAnimation)
            return;
        needToPlayAnimation = false;
        StartRoutine(Drop());
    }

    /// Coins that are already in the air finish their flight.
    protected override void OnDisable()
    {
        // A run without any coin out yet becomes a postponed one, which OnEnable starts from the
        // beginning. With coins out, the flag stays set until the last has arrived.
        if (animationStarted && currentLoots.Count == 0 && flying == 0)
            (animationStarted, needToPlayAnimation) = (false, true);
    }

    protected override void OnDestroy()
    {
        foreach (var piece in currentLoots)
            if (piece.IsAlive())
                piece.Destroy();
    }

    /// <summary>
    /// A missing fading object counts as ready, since null differs from false. During a dialog the
    /// state of the map is not asked for.
    /// </summary>
    bool IsReady =>
        Navigation.CurrentNavigationData?.screenType == ScreenType.HOME
        && SceneFieldManager.instance.fading?.IsInStandBy() != false
        && (PopupManager.IsDialogRunning || baseMapUi is { readyAndLoaded: true, actionsLocked: false });

    IEnumerator Drop()
    {
        // Set before the first wait, so that a second call is refused while this one still waits
        // for IsReady.
        animationStarted = true;
        baseMapUi ??= World.All<MapUi>().FirstOrDefault();
        while (!IsReady)
            yield return Wait.EndOfFrame;
        // Holds at least one place, which the remainder below relies on. With three towers the
        // coins start at 0, 1, 2, 0 and so on. A skipped coin does not advance next, so next is
        // also the number of coins sent out.
        var places = GetCloseTowers();
        var next = 0;
        foreach (
            var loot in GameDataManager
                .Current?.GetJsonGameData<IdleModeLootData>(JsonGameDataType.IDLE_MODE)
                ?.GetIdleModeLoot(UserInfo.Get().IdleManager.GetCurrentTowerCount())
                ?.visibleLoots
                ?? []
        )
            for (var i = 0; i < loot.quantity; i++)
            {
                if (loot.timeUnit == TimeUnit.Type.PER_HOUR && Dice.Any.Share() > perHourLootProbability)
                    continue;
                JumpOut((CurrencyEnum)loot.itemType, places[next++ % places.Count]);
                yield return Wait.Seconds(Dice.Any.Between(0.02f, 0.05f));
            }
        // Without a coin no flight would end and reset the flag, and later runs would be blocked.
        if (next == 0)
            animationStarted = false;
    }

    void JumpOut(CurrencyEnum currency, Vector2 from)
    {
        var piece = new SceneObject("Loot", new PieceRenderer("currencies/" + currency, Dice.Any.Between(50, 56)))
        {
            localRotation = Dice.Any.Between(-5, 5),
        };
        baseMapUi!.CurrentRegion!.owner.Parent!.Add(piece);
        // Each waiting coin gets a depth of its own, 0.01 apart, so that coins do not share one:
        // the third lies at -950.02.
        piece.position = new(from, depth - currentLoots.Count * 0.01f);
        currentLoots.Add(piece);
        bouncing++;
        // From the top of the tower down to its foot, up to 0.3 lower and 0.8 to either side, so
        // the coins spread out.
        var ground = from + new Vector2(Dice.Any.Between(-0.8f, 0.8f), -towerHeight - Dice.Any.Between(0, 0.3f));
        var renderer = piece.Get<PieceRenderer>()!;
        // When this jump ends, a lower and shorter one to the same spot follows, and its end calls
        // GoToIdle. The coin counts as bouncing through both.
        var first = Tween.Jump(renderer, piece, ground, 1.3f, 1, 0.5f);
        (first.ease, first.completed) = (Ease.InOutSine, () => Tween.Jump(renderer, piece, ground, 0.3f, 1, 0.2f).completed = GoToIdle);
    }

    /// All coins fly on when the last one has landed.
    void GoToIdle()
    {
        // Should the count reach zero while Drop is still sending coins, those already down fly
        // off as one group and the later ones form another.
        if (--bouncing > 0)
            return;
        foreach (var piece in currentLoots)
            Fly(piece);
        currentLoots.Clear();
    }

    /// The target is read in each frame, because the map can be dragged meanwhile.
    void Fly(SceneObject piece)
    {
        flying++;
        // The start and the duration are fixed here, while Munch is worked out anew for each step.
        // A distance of 30 takes 30 / 20 = 1.5 seconds, even if the map is dragged and the way
        // becomes longer.
        var from = new Vector2(piece.position.X, piece.position.Y);
        Vector2 Munch() => MapCamera.ScreenToWorld(owner.rect!.LocalToScreen(owner.rect.Area.Center));
        new Tween(piece.Get<PieceRenderer>()!, 0, 1, Vector2.Distance(from, Munch()) / goToIdleSpeed, share =>
            piece.position = new(Vector2.Lerp(from, Munch(), share), piece.position.Z)
        )
        {
            ease = Ease.InSine,
            completed = () =>
            {
                // Removing the coin and counting down come before the check below, so they happen
                // even when this component is already gone.
                piece.Destroy();
                if (--flying == 0)
                    animationStarted = false;
                if (!this.IsAlive())
                    return;
                arrived();
                if (owner.ActiveInHierarchy)
                    SoundManager.instance.PlayMenuSound(fillMoneySound);
                else
                    needToPlaySound = true;
            },
        };
    }

    /// The tops of freed towers in and around the view; without any, a point outside the view in the direction of the nearest.
    List<Vector2> GetCloseTowers()
    {
        var found = new List<Vector2>();
        // The side for the case that no tower is found: 1.5 when the node with the smallest
        // distance lies to the right of the view's left edge, otherwise -0.5. If no node outside
        // the view is closer than 1000, it stays 1, the right edge.
        var (nearest, side) = (1000f, 1f);
        foreach (var node in baseMapUi!.GetCachedTowersNodes())
        {
            var at = MapCamera.WorldToViewport(new(node.owner.position.X, node.owner.position.Y));
            // The view runs from 0 to 1. The margins of 0.3 across and 0.5 up and down let towers
            // just outside it send coins too.
            if (at is { X: > -0.3f and < 1.3f, Y: > -0.5f and < 1.5f })
            {
                if (
                    node.BattleData is { } battle
                    && node.owner.Find("Tower") is { } tower
                    && UserInfo.Get().BattleHistoryManager.GetBattleHistorySummaryIfBattleCompleted(battle.regionDataId, battle.internalId)
                        != null
                )
                    found.Add(new(tower.position.X, tower.position.Y + towerHeight));
            }
            else if (at.Length() < nearest)
                (nearest, side) = (at.Length(), at.X > 0 ? 1.5f : -0.5f);
        }
        // Keeps the list from being empty, as Drop divides by its count.
        if (found.Count == 0)
            found.Add(MapCamera.ViewportToWorld(new(side, 0.5f)));
        return found;
    }
}
