/*
 * Keeps the map region under the camera and its neighbours loaded, and fits camera limits, fog and
 * light to them. SetCurrentRegion makes a region current, loading it if needed, and
 * OnCurrentRegionLoaded then requests those on either side. Once the first batch is ready, the
 * start battle is selected, the camera placed and the map shown; from then on OnFrame follows the
 * camera from region to region and removes expired ones. loadedRegionCache holds the regions by
 * index, and regionsInLoad the indices still on their way.
 */
using System.Collections;
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Map;

/// Loads the region in view and its neighbours, and places the fog at their ends.
public abstract partial class BaseMapUi
{
    const int mostRegions = 10;

    /// How far the fog at the ends of the map reaches in, so that the edge stays hidden when the map is stretched.
    const float rim = -0.4f;

    /// The pictures of a neighbour are read when it is nearer to the camera than this many half views.
    const float near = 1.25f;

    readonly SortedList<int, UIRegionCache> loadedRegionCache = [];
    readonly HashSet<int> regionsInLoad = [];
    int currentRegionIndex;
    int playerHigestUnlockedRegion;
    /// <summary>
    /// Stays set until Approach has reached the region of the battle or found that the list has no
    /// such region.
    /// </summary>
    BattleData? wantedBattle;

    UiRegion? Cached(int index) => loadedRegionCache.GetValueOrDefault(index)?.GetRegion;

    /// <summary>
    /// With 3 as the highest unlocked region and 1 preview region this is 5, one past the last
    /// regular preview.
    /// </summary>
    int PreviewIndex => playerHigestUnlockedRegion + regionPreviewCount + 1;

    /// How far the camera may go into the fog behind the last region.
    public virtual float RoomBehindEnd => 0;

    public bool IsAdditionPreviewRegion(int index) => addPartialAccessibilityNextRegion && index == PreviewIndex;

    public bool IsAdditionPreviewRegion() => addPartialAccessibilityNextRegion && loadedRegionCache.ContainsKey(PreviewIndex);

    public SceneObject? GetAdditionalRegionFirstNodePlacement() =>
        addPartialAccessibilityNextRegion ? Cached(PreviewIndex)?.GetFirstNodeTransform() : null;

    public SceneObject? GetHigestUnlockedRegionNodePlacement() => Cached(playerHigestUnlockedRegion)?.GetFirstNodeTransform();

    public bool NoRegionLoad => Cached(currentRegionIndex)?.NodeIsLoad != true;
    /// <summary>
    /// True when the map runs to the left, with its first node to the right of its last. A missing
    /// region or node gives false.
    /// </summary>
    public bool MinAnchorIsMaxPosX =>
        Cached(currentRegionIndex) is { } region && region.GetFirstNodeTransform()?.position.X > region.GetLastNodeTransform()?.position.X;
    public bool MinAnchorIsMaxPosY =>
        Cached(currentRegionIndex) is { } region && region.GetFirstNodeTransform()?.position.Y > region.GetLastNodeTransform()?.position.Y;

    public bool EndNodeIsToRightMap => !NoRegionLoad && !MinAnchorIsMaxPosX;

    public BattleNode? GetBattleNode(int battleId) =>
        currentRegion?.GetBattleNode(battleId)
        ?? loadedRegionCache.Values.Select(r => r.GetRegion.GetBattleNode(battleId)).FirstOrDefault(n => n != null);

    public List<BattleNode> GetCachedTowersNodes() => [.. loadedRegionCache.Values.SelectMany(r => r.GetRegion.GetTowerBattleNodes())];

    void SetCurrentRegion(int index)
    {
        // Going from region 3 to 4 starts the expiry of 2, 3 and 4. Region 4 is taken back below
        // and 3 by LoadRegion as a neighbour, so 2 is left to run out.
        if (currentRegion != null)
            foreach (var neighbour in (ReadOnlySpan<int>)[currentRegionIndex, currentRegionIndex - 1, currentRegionIndex + 1])
                loadedRegionCache.GetValueOrDefault(neighbour)?.StartExpiration();
        currentRegionIndex = index;
        if (loadedRegionCache.TryGetValue(index, out var known))
        {
            known.StopExpiration();
            OnCurrentRegionLoaded();
        }
        else
            LoadRegion(index, null, false, OnCurrentRegionLoaded);
    }

    /// Selects a battle in any region as soon as the map is visible.
    public void ShowBattle(BattleData battle) => wantedBattle = History.IsUnlocked(battle) ? battle : null;

    /// One region further each time, because each one loads its neighbours.
    void Approach(BattleData battle)
    {
        var target = regionList.FindIndex(r => r.internalId == battle.regionDataId);
        // Math.Sign gives a single step towards the target: from 2 to a battle in 5, the next
        // region is 3. An unknown region gives -1 as target, and the wish ends without a step.
        var next = currentRegionIndex + Math.Sign(target - currentRegionIndex);
        if (target >= 0 && next != currentRegionIndex)
        {
            // The wish stays set while the region is not ready or its pictures are still being
            // read, so OnFrame tries again in the next frame.
            if (Cached(next) is { IsReady: true } region && region.fetchPictures().IsCompleted)
                SetCurrentRegion(next);
            return;
        }
        wantedBattle = null;
        SelectBattleNode(GetBattleNode(battle.internalId));
        ShowPlayer();
    }

    void LoadRegion(int index, UiRegion? attachedRegion, bool isAfter, Action? callback)
    {
        // A cached region is just kept alive and callback is not called; SetCurrentRegion deals
        // with that case before it comes here.
        if (loadedRegionCache.TryGetValue(index, out var known))
        {
            known.StopExpiration();
            RegionListChanged();
            return;
        }
        if (regionList[index].regionAssetReference is not { IsSet: true } reference || Template.Find(reference.Key) == null)
        {
            GiveUp("Region not properly configured");
            return;
        }
        // Add returns false while the same region is already being loaded, so it is not created
        // twice.
        if (!regionsInLoad.Add(index))
            return;
        AddressableAssetManager.instance.InstantiateRegionAsync(reference, worldMapTransform, region =>
        {
            // Has to happen for every outcome, because WaitForInitialRegionLoadedAndReady waits
            // until this set is empty.
            regionsInLoad.Remove(index);
            if (region == null)
            {
                GiveUp($"The land \"{reference}\" cannot be loaded");
                return;
            }
            // The map can be destroyed during the load; the new region is then destroyed as well
            // and its asset released.
            if (!this.IsAlive() || !worldMapTransform.IsAlive())
            {
                region.owner.Destroy();
                AddressableAssetManager.instance.ReleaseRegion(reference);
                return;
            }
            foreach (var layers in region.owner.GetAllBelow<Parallax>(true))
                layers.SetCameraReferencePosition(initialCameraPosition);
            // Each region covers the end of the previous one.
            region.owner.localPosition = new(0, 0, -10 * index);
            region.SetPlayerPositionTransform(playerTransform);
            region.SetMapCamera(mapCamera);
            region.OnRegionDataLoaded(regionList[index]);
            if (IsAdditionPreviewRegion(index))
                region.ActivationRegionPanel(false);
            if (attachedRegion == null)
                region.SetPosition(new(region.owner.position.X, region.owner.position.Y));
            else if (isAfter)
                attachedRegion.AttachAfter(region);
            else
                attachedRegion.AttachBefore(region);
            loadedRegionCache[index] = new(region, reference);
            if (loadedRegionCache.Count > mostRegions)
                RemoveAllUnusedRegionsFromCache(false);
            region.UpdateBattleProgress();
            if (attachedRegion != null)
                RegionListChanged();
            callback?.Invoke();
        });
    }

    /// The screen stays usable without its map.
    void GiveUp(string reason)
    {
        Log.Error(reason);
        // Without a first region OnInitialRegionLoadedAndReady does not run, so the camera and the
        // work in OnFrame are switched on here.
        if (currentRegion == null)
            Show();
    }

    protected virtual void OnCurrentRegionLoaded()
    {
        var first = currentRegion == null;
        currentRegion = Cached(currentRegionIndex);
        // The routine yields once before its first check, so the neighbours requested below are
        // already in regionsInLoad by then.
        if (first)
            StartRoutine(WaitForInitialRegionLoadedAndReady());
        if (currentRegionIndex > 0)
            LoadRegion(currentRegionIndex - 1, currentRegion, false, null);
        // With 3 as the highest unlocked region and no preview regions, the last index to load is
        // 4 with the partly accessible region and 3 without.
        var last = PreviewIndex - (addPartialAccessibilityNextRegion ? 0 : 1);
        if (currentRegionIndex < Math.Min(regionList.Count - 1, last))
            LoadRegion(currentRegionIndex + 1, currentRegion, true, null);
    }

    IEnumerator WaitForInitialRegionLoadedAndReady()
    {
        yield return null;
        while (regionsInLoad.Count > 0 || loadedRegionCache.Values.Any(r => !r.GetRegion.IsReady))
            yield return null;
        OnInitialRegionLoadedAndReady();
    }

    protected virtual void OnInitialRegionLoadedAndReady()
    {
        RegionListChanged();
        // Starts at the last beaten battle if the current region has it, otherwise at the node
        // that SelectCurrentBattleNode picks.
        currentStartingBattleNode =
            History.lastBeatenBattle is { } beaten && gameMode != BattleModeEnum.MAGIC_BEAN
                ? currentRegion!.GetBattleNode(beaten.internalId)
                : null;
        if (currentStartingBattleNode != null)
            currentRegion!.SelectBattleNode(currentStartingBattleNode);
        else
            currentStartingBattleNode = currentRegion!.SelectCurrentBattleNode(-1);
        SelectBattleNode(currentStartingBattleNode);
        mapCamera.SnapTo(CameraPlace);
        ComputeLighting();
        Show();
        CheckStartAnimations();
    }

    void Show()
    {
        mapCamera.MyCamera.Enabled = true;
        readyAndLoaded = true;
    }

    protected override void OnFrame()
    {
        if (!readyAndLoaded)
            return;
        if (wantedBattle != null)
            Approach(wantedBattle);
        var place = new Vector2(mapCamera.owner.position.X, mapCamera.owner.position.Y);
        // The limit applies to the squared distance, so it is about 0.32 units.
        // currentCameraPosition changes only past it, which lets small moves add up.
        if (Vector2.DistanceSquared(currentCameraPosition, place) > 0.1f && currentRegion != null)
        {
            if (!currentRegion.IsInXBounds(place))
                foreach (var (index, region) in loadedRegionCache)
                {
                    if (!region.GetRegion.IsInXBounds(place))
                        continue;
                    // Can change the cache being enumerated, so the loop has to end right after
                    // it.
                    SetCurrentRegion(index);
                    break;
                }
            ComputeLighting();
            FetchPictures();
            currentCameraPosition = place;
        }
        // Removes at most one region per frame; leaving the loop also avoids going on with shifted
        // indices.
        for (var i = 0; i < loadedRegionCache.Count; i++)
        {
            var region = loadedRegionCache.GetValueAtIndex(i);
            if (!region.IsExpired)
                continue;
            loadedRegionCache.RemoveAt(i);
            region.DestroyRegion();
            RegionListChanged();
            break;
        }
    }

    void OnLowMemory() => RemoveAllUnusedRegionsFromCache(true);

    public void RemoveAllUnusedRegionsFromCache(bool ignoreExpiration)
    {
        // The copy allows removal from the cache inside the loop. Without ignoreExpiration a
        // region goes when its time has run out, with it as soon as it is unused.
        var unused = loadedRegionCache.Where(r => ignoreExpiration ? !r.Value.IsUsed : r.Value.IsExpired).ToList();
        foreach (var (index, region) in unused)
        {
            region.DestroyRegion();
            loadedRegionCache.Remove(index);
        }
        if (unused.Count > 0 && IsActiveAndEnabled)
            RegionListChanged();
    }

    public void RegionListChanged()
    {
        mapCamera.InitMinMax();
        if (!fogIsAnimated)
        {
            // Needs the limits from InitMinMax above. With limits of 10 and 50 and no room behind
            // the end, the edges passed on are 9.6 and 50.4.
            PlaceClouds(leftClouds, !EndNodeIsToRightMap, mapCamera.GetMinBounds(0) + rim);
            PlaceClouds(rightClouds, EndNodeIsToRightMap, mapCamera.GetMaxBounds(0) - rim - RoomBehindEnd);
        }
        ComputeLighting();
    }

    /// Ahead, the fog lies on the first battle of the next region; on the other side at the end of the map.
    void PlaceClouds(SceneObject? clouds, bool isAhead, float edge)
    {
        if (clouds == null)
            return;
        var next = isAhead && IsAdditionPreviewRegion() ? GetAdditionalRegionFirstNodePlacement() : null;
        Animate(clouds, next != null ? "idle" : "idle_fond", true);
        clouds.position = new(next?.position.X ?? edge, clouds.position.Y, clouds.position.Z);
    }

    public SceneObject? GetCloudToMove() => EndNodeIsToRightMap ? rightClouds : leftClouds;

    public void AnimationCloud(string animationName, bool loop)
    {
        if (GetCloudToMove() is { } clouds)
            Animate(clouds, animationName, loop);
    }

    static void Animate(SceneObject clouds, string clip, bool loop)
    {
        foreach (var cloud in clouds.Children)
            if (cloud.Get<SkeletonRenderer>() is { Skeleton.Tracks: var tracks } look && tracks.Current()?.Clip.name != clip)
            {
                // Reached only for a change of clip, so repeated calls do not restart a running
                // animation.
                tracks.Set(clip, loop);
                // Fog that only drifts moves less than a pixel in most frames.
                look.rate = clip switch
                {
                    "idle_fond" => 6,
                    "idle" => 15,
                    _ => 0,
                };
            }
    }

    /// Blends the light of two regions when both are in view.
    public void ComputeLighting()
    {
        if (currentRegion == null)
            return;
        var (x, half) = (mapCamera.owner.position.X, mapCamera.GetViewWidth() / 2);
        var (next, previous) = (currentRegion.NextRegionAttachNode.position.X, currentRegion.PreviousRegionAttachNode.position.X);
        // share is the part of the view beyond the border: camera at 10, half view 4 and border at
        // 12 give (14 - 12) / 8 = 0.25. With the camera on the border it is 0.5 from either side,
        // so the light does not jump when the current region changes.
        var (neighbour, share) =
            x + half > next ? (Cached(currentRegionIndex + 1), (x + half - next) / (2 * half))
            : x - half < previous ? (Cached(currentRegionIndex - 1), (previous - (x - half)) / (2 * half))
            : (null, 0);
        var light = LightOf(currentRegion);
        // A neighbour that is not loaded leaves the light of the current region alone.
        mapCamera.MyCamera.light = neighbour == null ? light : Color.Lerp(light, LightOf(neighbour), share);
    }

    /// Has the pictures of the neighbours read before they come into view.
    void FetchPictures()
    {
        // For a half view of 4 the reach is 5, so reading starts 1 unit before the border enters
        // the view. The caller has to make sure that there is a current region.
        var (x, reach) = (mapCamera.owner.position.X, mapCamera.GetViewWidth() / 2 * near);
        if (x + reach > currentRegion!.NextRegionAttachNode.position.X)
            Cached(currentRegionIndex + 1)?.fetchPictures();
        if (x - reach < currentRegion.PreviousRegionAttachNode.position.X)
            Cached(currentRegionIndex - 1)?.fetchPictures();
    }

    static Color LightOf(UiRegion region) =>
        new(
            region.lightColor.R * region.lightIntensity,
            region.lightColor.G * region.lightIntensity,
            region.lightColor.B * region.lightIntensity
        );
}
