/*
 * Turns the battle history into what one map node shows. CheckState is the entry: it updates the
 * halo and the stars, derives the state and calls the matching abstract setter, which a subclass
 * uses to draw itself. Those setters can call back into ShowHalo and DisplayNotableReward, which
 * keep the halo and the reward views between calls. Mirror battles also listen for notifications,
 * so that their rewards follow the daily limit.
 */
using System.Numerics;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Home.Map;

public enum UiBattleNodeState
{
    LOCKED,
    ONGOING,
    UNLOCKED,
    COMPLETE,
}

/// Shows the state of a battle on the map, its stars and its featured rewards.
public abstract class UiBattleNode(BattleNode battleNode) : Component
{
    const float notableRewardSpace = 0.62f;

    public readonly BattleNode battleNode = battleNode;

    /// Where the player's marker stands.
    public readonly SceneObject crownTransform = new("Crown");
    public readonly SceneObject notableRewardContainer = new("Rewards");
    public readonly List<PieceRenderer> starRenderers = [];

    /// <summary>
    /// Views are kept and refilled, index by index, whenever the rewards are displayed again.
    /// </summary>
    readonly List<FeaturedReward> notableRewards = [];
    SceneObject? highlightHalo;
    bool notif;
    bool listening;

    public UiBattleNodeState State { get; private set; }

    protected static BattleHistoryManager History => UserInfo.Get().BattleHistoryManager;

    public Vector2 GetCrownPosition() => new(crownTransform.position.X, crownTransform.position.Y);

    protected static bool IsUnlocked(BattleData battle) => History.IsUnlocked(battle);

    /// <summary>
    /// Does nothing while the node has no battle. The setters rely on this check, as they read the
    /// battle data without testing it.
    /// </summary>
    public virtual void CheckState(BattleHistoryManager history)
    {
        if (battleNode.BattleData is not { } battle)
            return;
        var progress = history.GetBattleProgress<BattleProgress>(battle.mode)!;
        // Comes before the setters, because ShowHalo only acts on a halo that already exists.
        ManageHighLightHalo(history);
        CheckStars(history, battle.regionDataId);
        // The first match wins. IsOnGoing is asked before the lock, so a subclass can report a
        // battle as ONGOING although it is still locked, as the tower does for the boss battle.
        State =
            IsOnGoing(battle, progress) ? UiBattleNodeState.ONGOING
            : history.IsBattleFinished(battle) ? UiBattleNodeState.COMPLETE
            : IsUnlocked(battle) ? UiBattleNodeState.UNLOCKED
            : UiBattleNodeState.LOCKED;
        switch (State)
        {
            case UiBattleNodeState.ONGOING:
                SetStateOnGoing();
                break;
            case UiBattleNodeState.COMPLETE:
                SetStateComplete();
                break;
            case UiBattleNodeState.UNLOCKED:
                SetStateUnlocked();
                break;
            default:
                SetStateLocked();
                break;
        }
    }

    /// <summary>
    /// A battle that was not completed has no summary and counts as 0 stars.
    /// </summary>
    public virtual void CheckStars(BattleHistoryManager history, int regionId) =>
        UpdateStar(
            history.GetBattleHistorySummaryIfBattleCompleted(regionId, battleNode.BattleData!.internalId)?.GetBestBattleStarCount() ?? 0
        );

    /// The last battle of a mode stays its current one after it has been won.
    protected virtual bool IsOnGoing(BattleData battle, BattleProgress progress) =>
        battle.internalId == progress.GetBattleId() && !History.IsBattleFinished(battle);

    public abstract void SetStateOnGoing();
    public abstract void SetStateUnlocked();
    public abstract void SetStateComplete();
    public abstract void SetStateLocked();
    public abstract void SetStateLockedForBeatenAnim();
    public abstract void PlayUnlockAnimation();
    public abstract void PlayBeatenAnimation();

    void UpdateStar(int numStars)
    {
        // With 2 stars and three renderers, indices 0 and 1 are on and 2 is off.
        for (var i = 0; i < starRenderers.Count; i++)
            starRenderers[i].Piece = i < numStars ? "star-on" : "star-off";
    }

    /// A halo around battles that are unlocked and not yet won, except while one is being unlocked.
    public void ManageHighLightHalo(BattleHistoryManager history)
    {
        if (
            battleNode.BattleData is not { } battle
            || !IsUnlocked(battle)
            || history.IsBattleFinished(battle)
            || history.IsLastBeatenBattleFirstTime(battle.mode)
        )
        {
            highlightHalo?.Destroy();
            // Cleared as well as destroyed, so that ShowHalo does not touch a destroyed object.
            highlightHalo = null;
        }
        else if (!highlightHalo.IsAlive())
            owner.Add(highlightHalo = MapLook.Halo());
    }

    protected void ShowHalo(bool visible) => highlightHalo?.Active = visible;

    protected void DisplayNotableReward(bool display, bool includeFirstLoots)
    {
        if (battleNode.BattleData is not { } battle)
            return;
        // Loots without a known icon are dropped here; the null-forgiving Init call below depends
        // on that. When display is false the list is empty, which removes all views.
        var items = display
            ? battle
                .GetFeaturedLoots(includeFirstLoots)
                .Select(l => l.GetLootData()?.GetFeatureItem())
                .Where(i => Assets.IsKnown(i?.iconRef))
                .ToList()
            : [];
        notif = display && battle.mode == BattleModeEnum.MIRROR && items.Count > 0;
        // Surplus views go from the end, so the remaining ones keep their index and place. With
        // three views and one item, the last two are destroyed.
        while (notableRewards.Count > items.Count)
        {
            notableRewards[^1].owner.Destroy();
            notableRewards.RemoveAt(notableRewards.Count - 1);
        }
        for (var i = 0; i < items.Count; i++)
        {
            if (i == notableRewards.Count)
            {
                var reward = FeaturedReward.Create();
                // The place depends only on the index: the third reward, i = 2, sits at 1.24 with
                // depth -0.02.
                notableRewardContainer.Add(reward.owner.At(0, i * notableRewardSpace, -0.01f * i));
                notableRewards.Add(reward);
            }
            notableRewards[i].Init(items[i]!);
        }
        if (!notif)
            return;
        // Applies the present state at once instead of waiting for the next notification. It
        // follows the Init loop so that new views are covered too.
        OnDailyRemainingUpdate(null);
        if (listening)
            return;
        // This method runs on each state change, so the flag keeps the node from registering
        // twice.
        listening = true;
        this.Listen(OnDailyRemainingUpdate, Notification.Type.BATTLE_COMPLETED, Notification.Type.DAILY_REMAINING_BATTLE);
    }

    /// When the day's mirror fights are used up, the rewards show a clock.
    void OnDailyRemainingUpdate(Notification? notification)
    {
        // The listener stays registered when the rewards change later, so the kind of battle is
        // checked again on each call.
        if (battleNode.BattleData is not { } battle || History.GetBattleHistorySummary(battle) is not MirrorBattleHistorySummary)
            return;
        var isOver = !History.CanStart(battle);
        foreach (var reward in notableRewards)
            reward.RefreshTimer(isOver);
    }
}
