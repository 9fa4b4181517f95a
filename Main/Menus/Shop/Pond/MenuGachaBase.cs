using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Shop;

/// Where wishes are unwrapped, in the look that belongs to the offer. At the end everything that came stands in one list.
public abstract class MenuGachaBase : BaseMenu
{
    public MenuSound? itemOpeningSound;

    /// What lies behind and before everything, each alone in its holder. An offer may bring others.
    public required SceneObject bgDefault,
        fgDefault;

    /// The one who conjures. An offer may bring somebody else.
    public required LoadedSkeleton frog;

    protected ResultRewardsData result = null!;
    protected IReadOnlyDictionary<int, ItemData> itemDataList = null!;
    protected ItemOpeningMenuData navData = null!;

    readonly List<AssetReference> decorations = [];

    /// Decorations on their way.
    int loading;

    protected MenuGachaBase() => musicConfigAsset = new("music/pond");

    public override bool IsReadyForDisplay => loading <= 0 && frog.IsThere && !Pieces.AreComing;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        itemDataList = GameDataManager.Current!.GetItemDataList();
        navData = (ItemOpeningMenuData)navigationData;
        LoadDecoration(navData.skin?.bg, bgDefault);
        LoadDecoration(navData.skin?.fg, fgDefault);
        DressFrog();
        result = new(SceneType.MENU, ScreenType.SHOP_RESULT_POPUP, navData.loots, ReceivableSourceEnum.SHOP);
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
            var (usual, place, feet) = (frog.owner, frog.owner.SiblingIndex, frog.owner.rect!.anchoredPosition);
            var other = PondLook.Frog(0, 0, usual.Need<SkeletonGraphic>().scale, navData.skin!.frog!.Key, out frog);
            other.rect!.anchoredPosition = feet;
            usual.Parent!.Add(other);
            other.SiblingIndex = place;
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

    protected static void Play(MenuSound? sound) => SoundManager.instance?.PlayMenuSound(sound);
}
