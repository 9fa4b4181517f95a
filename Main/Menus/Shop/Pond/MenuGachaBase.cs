using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Shop;

/// Where wishes are unwrapped, in the look that belongs to the offer. At the end everything that came stands in one list.
public abstract class MenuGachaBase : BaseMenu
{
    /// What lies behind everything, alone in its holder. An offer may bring something else.
    protected readonly SceneObject bgDefault = PondLook.Water();

    /// The same before everything.
    protected readonly SceneObject fgDefault = PondLook.Reeds();

    /// An offer may bring another figure.
    protected LoadedSkeleton frog;

    readonly List<AssetReference> decorations = [];

    /// Decorations on their way.
    int loading;

    protected MenuGachaBase(LoadedSkeleton frog)
    {
        this.frog = frog;
        musicConfigAsset = new("music/pond");
    }

    protected ItemOpeningMenuData navData => (ItemOpeningMenuData)data!;

    /// Everything that was drawn.
    protected ResultRewardsData result =>
        field ??= new(SceneType.MENU, ScreenType.SHOP_RESULT_POPUP, navData.loots, ReceivableSourceEnum.SHOP);

    public override bool IsReadyForDisplay => loading <= 0 && frog.IsThere && !Pieces.AreComing;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        LoadDecoration(navData.skin?.bg, bgDefault);
        LoadDecoration(navData.skin?.fg, fgDefault);
        DressFrog();
        SceneFieldManager.instance!.sceneWilleChangeCallback += OnSceneChange;
    }

    void LoadDecoration(AssetReference? reference, SceneObject usual)
    {
        if (Template.Find(reference?.Key ?? "") == null || AddressableAssetManager.instance is not { } assets)
            return;
        var holder = usual.Parent;
        usual.Destroy();
        loading++;
        assets.InstantiateDecoration(new(reference!.Key), holder, (_, _) =>
        {
            loading--;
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
            frog.owner.SiblingIndex = usual.SiblingIndex;
            usual.Destroy();
        }
        if (frog.owner.Need<SkeletonGraphic>().Skeleton is { } there)
            there.SetSkin(navData.frogSkin);
        else
            frog.whenThere = skeleton => skeleton.SetSkin(navData.frogSkin);
    }

    protected void OpenResult(Action? whenClosed = null)
    {
        if (result.shownLoots.Count > 0 && PopupManager.OpenPopup(result) is { } popup)
        {
            if (whenClosed != null)
                popup.AddOnCloseCallback(whenClosed);
        }
        else
            whenClosed?.Invoke();
    }

    IEnumerator OnSceneChange()
    {
        Release();
        yield break;
    }

    protected override void OnDestroy()
    {
        if (SceneFieldManager.instance is { } scenes)
            scenes.sceneWilleChangeCallback -= OnSceneChange;
        Release();
    }

    /// Gives back what was loaded, once.
    protected virtual void Release()
    {
        foreach (var reference in decorations)
            AddressableAssetManager.instance?.ReleaseDecoration(reference);
        decorations.Clear();
    }

    protected static void Play(MenuSound sound) => SoundManager.instance?.PlayMenuSound(sound);
}
