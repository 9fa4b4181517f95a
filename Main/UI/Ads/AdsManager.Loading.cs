using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

public enum AdLoadState
{
    NOT_LOADED,
    LOADING,
    LOADED,
}

/// Adverts are loaded in advance, one placement after another.
public sealed partial class AdsManager
{
    const int MAX_RETRY_ATTEMPS = 2;

    /// The advert of one placement.
    sealed class LoadedAd
    {
        public AdLoadState isLoad;

        /// The hero that performs; null if the content has no heroes.
        public PlayableUnitData? hero;
    }

    readonly Dictionary<string, LoadedAd> loadedAds = [];
    readonly Queue<string> placementToPreload = [];
    bool isAdLoading;

    /// Shared by all placements, because a permanent error affects all of them.
    int retryAttempt;

    /// How long the player waits for an advert that is still loading, in seconds.
    public float PreloadWaitTimer { get; set; } = 5;

    public bool IsAdsReady(string placementId) => loadedAds.GetValueOrDefault(placementId)?.isLoad == AdLoadState.LOADED;

    public bool IsAdsLoading(string placementId) =>
        placementToPreload.Contains(placementId) || loadedAds.GetValueOrDefault(placementId)?.isLoad == AdLoadState.LOADING;

    /// Does nothing during the first steps, which have no adverts.
    public void Load(string placementId)
    {
        if (placementId.Length == 0 || !UserHelper.IsFtueFinished() && !UserInfo.Get().Guidance.AreFirstStepsDone)
            return;
        loadedAds.TryAdd(placementId, new());
        if (isAdLoading)
        {
            if (!placementToPreload.Contains(placementId))
                placementToPreload.Enqueue(placementId);
        }
        else if (!IsAdsReady(placementId))
            Fetch(placementId);
    }

    void Fetch(string placementId)
    {
        var ad = loadedAds[placementId];
        (isAdLoading, ad.isLoad) = (true, AdLoadState.LOADING);
        ad.hero = Choose();
        if (ad.hero?.prefabAssetReference is not { } look)
        {
            Loaded(placementId, true);
            return;
        }
        // Only a test. Adverts are rarely watched, and the figure would take several megabytes until then.
        var figure = Assets.Load<SkeletonData>(look);
        figure.Completed += () =>
        {
            figure.Release();
            Loaded(placementId, figure.Result != null);
        };
    }

    /// Prefers heroes that the player does not own.
    internal static PlayableUnitData? Choose()
    {
        var heroes = GameDataManager
            .Current?.GetPlayableUnitDataList()
            .Values.Where(h => !h.hideInUnitList && Assets.IsKnown(h.prefabAssetReference))
            .ToList()
            ?? [];
        var strangers = heroes.FindAll(h => PlayerFacts.Current.GetUnitConfig(h.internalId) == null);
        if (strangers.Count > 0)
            heroes = strangers;
        return heroes.Count == 0 ? null : heroes[Dice.Any.Below(heroes.Count)];
    }

    void Loaded(string placementId, bool isThere)
    {
        var ad = loadedAds[placementId];
        if (isThere)
            (ad.isLoad, retryAttempt) = (AdLoadState.LOADED, 0);
        else
        {
            Clear(ad);
            if (retryAttempt < MAX_RETRY_ATTEMPS)
                StartRoutine(LoadWithDelay(placementId, MathF.Pow(2, ++retryAttempt)));
        }
        isAdLoading = placementToPreload.TryDequeue(out var next);
        if (isAdLoading)
            Fetch(next!);
    }

    IEnumerator LoadWithDelay(string placementId, float seconds)
    {
        yield return Wait.RealSeconds(seconds);
        Load(placementId);
    }

    protected override void OnStart()
    {
        DLCManager.instance.OnDlcUpdateStartPreparation += Forget;
        // Otherwise the back key would reach the popup behind the advert.
        SceneFieldManager.instance.BlocksReturn += () => IsAdPlaying;
    }

    /// Forgets all loaded adverts, because the content is about to be replaced.
    public void Forget()
    {
        foreach (var ad in loadedAds.Values)
            if (ad.isLoad == AdLoadState.LOADED)
                Clear(ad);
    }

    static void Clear(LoadedAd ad)
    {
        ad.hero = null;
        ad.isLoad = AdLoadState.NOT_LOADED;
    }

    /// Loads the next advert after one was shown.
    void Refill(string placementId)
    {
        Clear(loadedAds[placementId]);
        Load(placementId);
    }
}

public static class FirstAdvert
{
    extension(GameManager)
    {
        /// The advert for towers can be needed as soon as the home screen is open.
        public static void PreloadAds()
        {
            if (GameDataManager.Current is { } catalogue)
                AdsManager.instance.Load(catalogue.IdleAdsPlacementId);
        }
    }
}
