/*
 * Gives the screens that reveal drawn rewards their scenery, their frog and the closing popup.
 * Init swaps the usual background, foreground and frog for those of the offer's skin where these
 * are known, and readiness waits until they have loaded. Decorations that arrive are remembered
 * and handed back by Release, at a scene change or when the menu is destroyed. Subclasses must
 * have placed the scenery and the frog under parents before Init runs, since replacements go where
 * the usual ones stood.
 */
using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Shop;

/// Base of the screens that reveal drawn heroes, in the look of the offer. At the end a popup lists all rewards.
public abstract class MenuGachaBase : BaseMenu
{
    /// The background, alone in its holder. An offer may replace it.
    protected readonly SceneObject bgDefault = PondLook.Water();

    /// The foreground, alone in its holder. An offer may replace it.
    protected readonly SceneObject fgDefault = PondLook.Reeds();

    /// An offer may replace it.
    protected LoadedSkeleton frog;

    /// <summary>
    /// Holds just those that finished loading while the menu was alive; Release owns giving them
    /// back.
    /// </summary>
    readonly List<AssetReference> decorations = [];

    /// Decorations that are still loading.
    int loading;

    protected MenuGachaBase(LoadedSkeleton frog)
    {
        this.frog = frog;
        musicConfigAsset = new("music/pond");
    }

    protected ItemOpeningMenuData navData => (ItemOpeningMenuData)data!;

    /// <summary>
    /// Made from navData on first use and then kept, so it must not be read before data is set.
    /// </summary>
    protected ResultRewardsData result => field ??= new(ScreenType.SHOP_RESULT_POPUP, navData.loots, ReceivableSourceEnum.SHOP);

    public override bool IsReadyForDisplay => loading <= 0 && !frog.IsComing && !Pieces.AreComing;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        LoadDecoration(navData.skin?.bg, bgDefault);
        LoadDecoration(navData.skin?.fg, fgDefault);
        DressFrog();
        SceneFieldManager.instance.sceneWilleChangeCallback += OnSceneChange;
    }

    void LoadDecoration(AssetReference? reference, SceneObject usual)
    {
        // Without a reference, or with a key that has no template, the usual scenery stays.
        if (Template.Find(reference?.Key ?? "") == null)
            return;
        var assets = AddressableAssetManager.instance;
        // Read before the usual object is destroyed, because the replacement goes into the same
        // holder.
        var holder = usual.Parent;
        usual.Destroy();
        loading++;
        assets.InstantiateDecoration(new(reference!.Key), holder, _ =>
        {
            loading--;
            // If the menu died while loading, its Release has already run, so the late decoration
            // is given back at once.
            if (this.IsAlive())
                decorations.Add(reference);
            else
                assets.ReleaseDecoration(reference);
        });
    }

    void DressFrog()
    {
        if (Assets.IsKnown(navData.skin?.frog))
        {
            var usual = frog.owner;
            frog = PondLook.Frog(0, 0, usual.Need<SkeletonGraphic>().scale, navData.skin!.frog!.Key);
            frog.owner.rect!.anchoredPosition = usual.rect!.anchoredPosition;
            usual.Parent!.Add(frog.owner);
            // Keeps the new frog at the old one's depth; added last, it would stand before the
            // foreground.
            frog.owner.SiblingIndex = usual.SiblingIndex;
            usual.Destroy();
        }
        // The skin can only be put on a loaded skeleton, so otherwise it waits for whenThere.
        if (frog.owner.Need<SkeletonGraphic>().Skeleton is { } there)
            there.SetSkin(navData.frogSkin);
        else
            frog.whenThere = skeleton => skeleton.SetSkin(navData.frogSkin);
    }

    /// <summary>
    /// The callback runs either when the popup closes or, if there is nothing to show or no popup
    /// opens, at once. The caller can thus rely on it to go on.
    /// </summary>
    protected void OpenResult(Action? whenClosed = null)
    {
        if (result.shownLoots.Count > 0 && Navigation.OpenPopup(result) is { } popup)
        {
            if (whenClosed != null)
                popup.AddOnCloseCallback(whenClosed);
        }
        else
            whenClosed?.Invoke();
    }

    IEnumerator OnSceneChange()
    {
        // Clears the list, so the later call from OnDestroy finds nothing left to release.
        Release();
        yield break;
    }

    protected override void OnDestroy()
    {
        SceneFieldManager.instance.sceneWilleChangeCallback -= OnSceneChange;
        Release();
    }

    /// Releases the loaded decorations. Further calls do nothing.
    protected virtual void Release()
    {
        foreach (var reference in decorations)
            AddressableAssetManager.instance.ReleaseDecoration(reference);
        decorations.Clear();
    }

    protected static void Play(MenuSound sound) => SoundManager.instance.PlayMenuSound(sound);
}
