/*
 * Shows the changes since the last battle as a chain of routines that scroll the camera to nodes
 * and change their look. CheckStartAnimations tries the checks in order; one of the first three
 * that finds something hides the player's marker, starts its routine, locks the map and returns
 * true, which ends the search. The routines call the later checks themselves, so each path comes
 * to CheckNewlyUnlockedBattles and, at once or after its routine, to Finish, which takes off the
 * lock. News is cleared from the history along the way, so that it is not played twice. Node
 * lookups can give null, and the steps for such a node are skipped.
 */
using System.Collections;
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Map;

/// When the map opens it shows what the last battle has changed: a new region, a freed tower, a won battle, an unlocked one.
public abstract partial class BaseMapUi
{
    /// How long to wait for the tower's region to load, in seconds.
    const double towerPatience = 2;

    /// Starts the first sequence that applies. The last one unlocks the map.
    protected virtual void CheckStartAnimations()
    {
        // Newly unlocked battles look locked until their animation.
        foreach (var id in History.GetNewlyUnlockedBattles(gameMode) ?? [])
            ViewOf(GetBattleNode(id))?.SetStateLocked();
        if (!CheckNewlyRegion() && !CheckNewlyFreedTower() && !CheckBeatenBattle(true))
            CheckNewlyUnlockedBattles();
        // Locked here means that a routine was started. Only the node's look changes:
        // SelectedBattleNode stays set, and CheckNewlyUnlockedBattles selects it again if it finds
        // no news.
        if (actionsLocked)
            SelectedBattleNode?.Select(false);
    }

    static UiBattleNode? ViewOf(BattleNode? node) => node?.Get<UiBattleNode>();

    static Vector2 PlaceOf(Component at) => new(at.owner.position.X, at.owner.position.Y);

    /// <summary>
    /// Leaves lastBeatenBattle set, because PlayUnlockRegion needs it later for CheckBeatenBattle.
    /// </summary>
    bool CheckNewlyRegion()
    {
        if (History.lastBeatenBattle is not { } battle || GetBattleNode(battle.internalId) == null)
            return false;
        var at = regionList.FindIndex(r => r.internalId == battle.regionDataId);
        // Applies only to the first win of the battle that ends a region with another one after
        // it. With three regions, a win in the last gives at = 2, and 2 + 1 >= 3 refuses it. A
        // missing summary does not refuse, since null > 1 is false.
        if (
            at < 0
            || at + 1 >= regionList.Count
            || regionList[at].EndBattleId != battle.internalId
            || History.GetBattleHistorySummary(battle)?.count > 1
        )
            return false;
        // Keeps ShowPlayer from moving the camera; FindTowers sets it back to true.
        readyAndLoaded = false;
        playerTransform.Active = false;
        CoverNewLand();
        // The region's sequence shows the freed tower too, so a later check must not find it
        // again.
        History.ClearNewlyUnlockedTowers();
        // A next region without towers gives -1, which FindTowers takes as no tower.
        StartRoutine(PlayUnlockRegion(battle.internalId, regionList[at + 1].bossBattleSequenceIds.FirstOrDefault(-1), regionList[at + 1]));
        LockActions(true);
        return true;
    }

    /// Puts the fog where it was before the battle.
    void CoverNewLand()
    {
        if (GetCloudToMove() is not { } clouds || GetHigestUnlockedRegionNodePlacement() is not { } border)
            return;
        clouds.position = new(border.position.X, clouds.position.Y, clouds.position.Z);
        AnimationCloud("idle", true);
        fogIsAnimated = true;
    }

    /// Waits until the curtain has risen.
    static IEnumerator CurtainUp()
    {
        while (SceneFieldManager.instance.GetFadingTransition()?.IsInStandBy() == false)
            yield return null;
    }

    /// <summary>
    /// Hides the marker even when it returns false; CheckNewlyUnlockedBattles, which ends the
    /// chain, decides whether it shows again.
    /// </summary>
    bool CheckNewlyFreedTower()
    {
        playerTransform.Active = false;
        var towers = History.newTowersTaken;
        if (towers.Count == 0)
            return false;
        if (towers.Count > 1)
            Log.Error("For an unknown reason, we have several unlocked towers");
        var oldTower = towers.Max();
        var node = GetBattleNode(oldTower);
        var sequence = regionList.Find(r => r.internalId == node?.BattleData?.regionDataId)?.bossBattleSequenceIds ?? [];
        // The next tower in the same region, or -1. In a sequence of 11, 14, 19, freeing 14 gives
        // place 1 and so 19; freeing 19 gives place 2, and as 3 is not below the count there is no
        // next. If the node is not found, the sequence is empty and the result is -1 as well.
        var newTower = sequence.IndexOf(oldTower) is >= 0 and var place && place + 1 < sequence.Count ? sequence[place + 1] : -1;
        History.ClearNewlyUnlockedTowers();
        var news = History.GetNewlyUnlockedBattles(gameMode) ?? [];
        foreach (var id in news)
            ViewOf(GetBattleNode(id))?.SetStateLocked();
        // With news the routine starts even without the node, because FindTowers goes on looking
        // for it for a while.
        if (news.Count == 0 && node == null)
            return false;
        StartRoutine(PlayTowerUnlockAnimation(oldTower, newTower));
        LockActions(true);
        return true;
    }

    /// <summary>
    /// Applies to a first win in this map's mode. With playAnimation the camera travels to the node
    /// under a lock, and the routine goes on to the unlocked battles; without it the node plays in
    /// place, and the caller must go on itself.
    /// </summary>
    bool CheckBeatenBattle(bool playAnimation)
    {
        if (History.lastBeatenBattle is not { } battle || battle.mode != gameMode || History.GetBattleHistorySummary(battle)?.count != 1)
            return false;
        // Also if its land is too far away to show it: no other battle glows before.
        History.lastBeatenBattle = null;
        if (GetBattleNode(battle.internalId) is not { } node)
            return false;
        ViewOf(node)?.SetStateLockedForBeatenAnim();
        node.Select(false);
        if (playAnimation)
        {
            playerTransform.Active = false;
            StartRoutine(PlayBeatenNodeAnimation(node));
            LockActions(true);
        }
        else
            ViewOf(node)?.PlayBeatenAnimation();
        return true;
    }

    /// <summary>
    /// Either hands over to PlayNodeUnlockAnimations, which calls Finish at its end, or calls
    /// Finish at once. The marker comes back only if a battle is selected.
    /// </summary>
    void CheckNewlyUnlockedBattles()
    {
        if (History.GetNewlyUnlockedBattles(gameMode) is { Count: > 0 } news)
        {
            playerTransform.Active = false;
            foreach (var id in news)
                ViewOf(GetBattleNode(id))?.SetStateLocked();
            // The routine gets a list of its own, so changes to the history's list cannot disturb
            // it while it waits. It is never empty here, which the routine relies on when it takes
            // the first id.
            StartRoutine(PlayNodeUnlockAnimations([.. news]));
            LockActions(true);
            return;
        }
        playerTransform.Active = SelectedBattleNode != null;
        if (SelectedBattleNode != null)
            MapLook.Appear(playerTransform);
        SelectedBattleNode?.Select(true);
        Finish();
    }

    /// No battle glows while a victory is shown.
    void Finish()
    {
        foreach (var region in loadedRegionCache.Values)
        foreach (var node in region.GetRegion.BattleNodes)
            ViewOf(node)?.ManageHighLightHalo(History);
        LockActions(false);
    }

    /// <summary>
    /// Scrolls, calls onMoved, then pauses. The first ratio divides the wait for the scroll: at 2,
    /// a scroll of 1.2 seconds calls onMoved after 0.6, while the camera is still moving. The
    /// second multiplies the pause, so 0 leaves it out. If the camera does not scroll, there is no
    /// wait before onMoved.
    /// </summary>
    IEnumerator MoveToNode(
        Vector2 position,
        NodeMovementParameters move,
        Action? onMoved,
        float autoScrollDurationRatio = 1,
        float waitTimeRatio = 1
    )
    {
        mapCamera.ScrollTo(position, move.scrollEase, move.scrollSpeed);
        yield return Wait.Seconds(mapCamera.IsAutoScrolling ? mapCamera.AutoScrollDuration / autoScrollDurationRatio : 0);
        onMoved?.Invoke();
        yield return Wait.Seconds(move.waitTime * waitTimeRatio);
    }

    IEnumerator PlayBeatenNodeAnimation(BattleNode node)
    {
        yield return CurtainUp();
        yield return MoveToNode(PlaceOf(node), animParams.beatenBattle, () => ViewOf(node)?.PlayBeatenAnimation());
        CheckNewlyUnlockedBattles();
    }

    IEnumerator PlayNodeUnlockAnimations(List<int> newBattles)
    {
        yield return CurtainUp();
        // Ids without a node are passed over here, but are cleared with the others at the end.
        foreach (var id in newBattles)
            if (GetBattleNode(id) is { } opened)
                yield return MoveToNode(
                    PlaceOf(opened),
                    animParams.unlockedBattle,
                    () =>
                    {
                        ViewOf(opened)?.ManageHighLightHalo(History);
                        ViewOf(opened)?.PlayUnlockAnimation();
                    },
                    2
                );
        // Ends on the first new battle, or on the region's current one if that has no node. The
        // fallback needs currentRegion to be set.
        if ((GetBattleNode(newBattles[0]) ?? currentRegion!.SelectCurrentBattleNode(-1)) is { } node)
            yield return MoveToNode(
                PlaceOf(node),
                animParams.unlockedBattle,
                () =>
                {
                    SelectBattleNode(node);
                    // The marker stays hidden until it appears below, together with the crown's
                    // sound.
                    playerTransform.Active = false;
                },
                1,
                0
            );
        playerTransform.Active = SelectedBattleNode != null;
        if (SelectedBattleNode != null)
        {
            SoundManager.instance.PlayMenuSound(crownAppearSound);
            MapLook.Appear(playerTransform);
            yield return Wait.Seconds(animParams.unlockedBattleCrownAppearWaitTime);
            Tween.Shake(
                this,
                mapCamera.owner,
                animParams.unlockedBattleShakeDirection,
                animParams.unlockedBattleShakeVibrato,
                animParams.unlockedBattleShakePower
            );
            yield return Wait.Seconds(animParams.unlockedBattleShakeWaitTime);
        }
        // The buttons must be active to be seen fading in. The map's input and actionsLocked stay
        // locked until Finish.
        interfacePanel.Active = true;
        if (fadeIn != null)
        {
            fadeIn.StartFade();
            yield return Wait.Seconds(fadeIn.fadeTime);
        }
        // Cleared before Finish, which hands the history to each node's halo.
        History.ClearNewlyUnlockedBattles(gameMode);
        Finish();
    }

    /// Waits for the tower that was won, and gives both towers their look from before the battle.
    IEnumerator FindTowers(int oldTower, int newTower, Action<UiBattleNodeCastle?, UiBattleNodeCastle?> found)
    {
        UiBattleNodeCastle? old = null;
        // Looks once per frame, as the node may come only with its region. An id of 0 or less
        // skips the loop, and when the time is up the sequence goes on without the old tower.
        for (var end = Clock.Now + towerPatience; oldTower > 0 && old == null && Clock.Now < end; )
        {
            old = GetBattleNode(oldTower)?.Get<UiBattleNodeCastle>();
            yield return null;
        }
        readyAndLoaded = true;
        if (old != null)
        {
            old.ForceStateBoss();
            mapCamera.SnapTo(PlaceOf(old));
        }
        // Looked up once, without waiting, so a next tower whose region is not loaded by now is
        // left out.
        var next = newTower > 0 ? GetBattleNode(newTower)?.Get<UiBattleNodeCastle>() : null;
        next?.ForceStateInfected();
        // An iterator cannot have out parameters, so the towers go back through a callback, before
        // the wait for the curtain.
        found(old, next);
        yield return CurtainUp();
    }

    IEnumerator FreeTower(UiBattleNodeCastle tower) => MoveToNode(PlaceOf(tower), animParams.beatenTower, () =>
        {
            tower.SetStateUnlocked();
            tower.PlayTowerUnlockSound();
        });

    IEnumerator PlayTowerUnlockAnimation(int oldTower, int newTower)
    {
        UiBattleNodeCastle? oldNode = null,
            newNode = null;
        yield return FindTowers(oldTower, newTower, (o, n) => (oldNode, newNode) = (o, n));
        if (oldNode != null)
            yield return FreeTower(oldNode);
        if (newNode != null)
            yield return MoveToNode(PlaceOf(newNode), animParams.newTower, newNode.SetStateOnGoing);
        yield return Wait.Seconds(animParams.finalTowerAnimationWaitTime);
        // Unlocks first, because the checks below lock again if they start a routine; the other
        // way round, their lock would be lost.
        LockActions(false);
        // When the beaten battle plays, its own routine goes on to the unlocked battles, so
        // calling that check here too would start them twice.
        if (!CheckBeatenBattle(true))
            CheckNewlyUnlockedBattles();
    }

    /// <summary>
    /// The old tower is the battle that ended the region before, and region is the one being
    /// opened. The fog leaves first, then the name shows while the camera moves.
    /// </summary>
    IEnumerator PlayUnlockRegion(int oldTower, int newTower, RegionData region)
    {
        var times = animParams.unlockRegion;
        if (IsAdditionPreviewRegion())
            Cached(playerHigestUnlockedRegion)?.ActivationRegionPanelAnimation(0.1f, 0);
        UiBattleNodeCastle? oldNode = null,
            newNode = null;
        yield return FindTowers(oldTower, newTower, (o, n) => (oldNode, newNode) = (o, n));
        if (oldNode != null)
            yield return FreeTower(oldNode);

        AnimationCloud("end", false);
        SoundAssets.Play("fog");
        yield return Wait.Seconds(times.timeBeforeUnlock);

        regionText.text = region.NameLoca.Replace('\n', ' ');
        FadeName(1, times.timeToAppearRegionName);
        SoundAssets.Play("region-open");
        // Without a tower to show, the camera goes a third of the way into the new region, if that
        // is loaded; otherwise it stays where it is.
        if (newNode != null)
            yield return MoveToNode(PlaceOf(newNode), times.unlockNodeRegion, newNode.SetStateOnGoing);
        else if (loadedRegionCache.Values.LastOrDefault(r => r.GetRegion.RegionDataID == region.internalId) is { } opened)
            yield return MoveToNode(opened.GetRegion.GetPercentRegion(0.33f), times.unlockNodeRegion, null);
        FadeName(0, times.timeToDisappearRegionName);
        yield return Wait.Seconds(times.timeToWaitAfterUnlockTower);

        LockActions(false);
        // Plays the win in place, without a routine, so the next check must be called whatever
        // this returns.
        CheckBeatenBattle(false);
        CheckNewlyUnlockedBattles();
        // If battles were unlocked, their routine now runs alongside the rest of this one, so the
        // lock may be on again here.
        yield return Wait.Seconds(animParams.unlockedBattle.waitTime);
        if (IsAdditionPreviewRegion())
            Cached(playerHigestUnlockedRegion)?.ActivationRegionPanelAnimation(times.timeToFadePanelRegion, 1);
        yield return Wait.Seconds(times.timeToFadePanelRegion);
        // Ends what CoverNewLand began; the flag is dropped before RegionListChanged runs.
        fogIsAnimated = false;
        RegionListChanged();
    }

    /// <summary>
    /// Returns at once while the tween runs on, so callers that need the fade to end must wait
    /// themselves.
    /// </summary>
    void FadeName(float alpha, float seconds) => new Tween(this, regionTextGroup.alpha, alpha, seconds, a => regionTextGroup.alpha = a);
}
