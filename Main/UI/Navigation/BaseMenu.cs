using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// A screen that fills the window. The current one controls the header and the back key.
public abstract class BaseMenu : NavigationLayer
{
    public List<HeaderParam> headers = [];

    /// Hidden until the transition ends.
    public bool disableDuringLoading = true;
    public MusicConfigAssetReference? musicConfigAsset;

    /// Checks for new content each time it is shown.
    public bool allowDLCUpdateCheck;
    public bool canBack = true;

    /// Played when the menu has been opened, but not when the player returns to it.
    public string arrivalSound = "";

    /// Whether the menu plays a sound of its own each time it appears.
    public virtual bool GreetsItself => false;

    /// It follows every change of the player's state, so it need not be made anew after a lost answer.
    public virtual bool RenewsItself => false;
    protected Header? headerInstance;

    /// Which gains fly into the header when the player comes back to this menu. Others are shown at once.
    protected ResultScreenIncrement? increment;

    /// Whether the player may open other screens now.
    public virtual bool CanInteract => true;
    public virtual bool IsReadyForDisplay => !Pieces.AreComing;
    public virtual bool AreActionsLocked => false;

    protected override void OnEnable()
    {
        if (allowDLCUpdateCheck)
            DLCManager.instance.OfferUpdate();
    }

    public virtual void InitHeader()
    {
        headerInstance = Header.instance;
        Refresh();
        SoundManager.instance.PlayMusic(musicConfigAsset);
    }

    /// Updates the header. Where home is more than one step back, a home button follows the back button.
    public void Refresh()
    {
        if (!headerInstance.IsAlive())
            return;
        headerInstance.Clear();
        var parts = headers.ToList();
        if (Navigation.StepsToHome(data) > 1 && parts.FindIndex(p => p.headerEnum == HeaderEnum.BACK_BUTTON) is >= 0 and var back)
            parts.Insert(back + 1, new(HeaderEnum.HOME_BUTTON, parts[back].side));
        AddHeaderComponents([.. parts]);
        headerInstance.owner.Active = headers.Count > 0;
    }

    public virtual void AddHeaderComponents(HeaderParam[] headerParams)
    {
        foreach (var param in headerParams)
            AddHeaderComponent(param);
        headerInstance?.Show();
    }

    public virtual void AddHeaderComponent(HeaderParam headerParam) => headerInstance?.AddComponent(headerParam);

    public T? GetHeaderComponent<T>()
        where T : HeaderComponent => headerInstance?.FindActiveHeaderComponent<T>();

    public virtual void Back()
    {
        if (canBack)
            Navigation.NavigationGoBack();
    }

    public virtual void OnReturnButton() => Back();

    public virtual void BeforeDestroyed() { }

    /// Called when this menu takes the place of one that may show an old state: the player finds the same tab, the same filters, the same
    /// part of each list and what was typed.
    public virtual void TakeOver(BaseMenu former)
    {
        foreach (var (mine, old) in Counterparts<UIBaseFilter>(former))
            mine.TakeOver(old);
        foreach (var (mine, old) in Counterparts<InputField>(former))
            mine.TakeOver(old);
        Layout.Rebuild(owner.rect!);
        foreach (var (mine, old) in Counterparts<ScrollView>(former))
            mine.normalizedPosition = old.normalizedPosition;
    }

    /// Parts with the same names above them. Of several, such as the rows of a list, the first belongs to the first.
    IEnumerable<(T Mine, T Old)> Counterparts<T>(BaseMenu former)
        where T : Component
    {
        var old = ByPath(former);
        return ByPath(this).SelectMany(same => same.Zip(old[same.Key]));

        static ILookup<string, T> ByPath(BaseMenu menu) => menu.owner.GetAllBelow<T>(true).ToLookup(part => Path(part.owner, menu.owner));
        static string Path(SceneObject? part, SceneObject top) =>
            part == null || part == top ? "" : $"{Path(part.Parent, top)}/{part.name}";
    }

    /// Whether gains that were held back may fly into the header now.
    public virtual bool ShouldIncrementCurrency(ScreenType currentScreen, bool isPopup) =>
        increment?.ShouldIncrement(currentScreen, isPopup) == true;

    public virtual void OnHeaderShopButton() { }
}
