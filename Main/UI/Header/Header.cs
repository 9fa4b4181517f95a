/*
 * Keeps the parts of the top bar in a pool and two side lists, and starts the animation of
 * currency gains. The expected order is Clear, then AddComponent for each wanted part, then Show:
 * AddComponent only moves a part between lists, and Show puts it into its panel and refreshes it.
 * When a menu has loaded, OnNotification decides whether gains are animated, and OnFrame starts
 * them once Show has run too. The team power is no part of the pool and is switched on and off by
 * its own methods.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// The bar at the top. Each menu chooses the parts that it shows.
public sealed class Header : SingletonCurrentInstance<Header>
{
    readonly SceneObject leftPanel = new(
        "Left",
        RectTransform.At(Anchor.UpperLeft, 24, -12, 800, 96),
        new Row { spacing = 16, childAlignment = Anchor.MiddleLeft }
    );
    readonly SceneObject rightPanel = new(
        "Right",
        RectTransform.At(Anchor.UpperRight, -24, -12, 900, 96),
        new Row { spacing = 16, childAlignment = Anchor.MiddleRight }
    );

    /// Appears half a second after the scene.
    readonly SceneObject background = Skin.Art(
        "shade-top",
        new()
        {
            anchorMin = new(0, 1),
            anchorMax = new(1, 1),
            pivot = new(0.5f, 1),
            sizeDelta = new(0, 130),
        }
    );

    /// Shown in the team editor.
    readonly TeamPowerComponent teamPowerComponent = new();

    /// The parts that are not shown now.
    readonly List<HeaderComponent> inactiveComponents = [.. HeaderParts.Create()];
    readonly List<HeaderComponent> leftComponents = [];
    readonly List<HeaderComponent> rightComponents = [];
    bool shouldIncrementCurrency;
    bool headerShown;
    bool previousScreenIsPopup;

    public static SceneObject Create()
    {
        var header = new Header();
        return new("Header", RectTransform.Fill(), header)
        {
            header.background.Hidden(),
            header.leftPanel,
            header.rightPanel,
            header.teamPowerComponent.owner.Hidden(),
            header.inactiveComponents.Select(part => part.owner.Hidden()),
        };
    }

    protected override void OnStart()
    {
        Delay(() => background.Active = true, 0.5f);
        this.ListenFromLast(OnNotification, Notification.Type.MENU_LOADED);
        this.Listen(_ => ShowAnew(), Notification.Type.ACCOUNT_READ);
    }

    /// <summary>
    /// Lazy, so it walks the lists themselves: a loop that may change them takes ToList first, as
    /// changing a list during its foreach throws.
    /// </summary>
    IEnumerable<HeaderComponent> Shown => leftComponents.Concat(rightComponents);

    public void Clear()
    {
        foreach (var part in Shown.ToList())
        {
            part.owner.SetParent(owner);
            part.owner.Active = false;
            inactiveComponents.Add(part);
        }
        leftComponents.Clear();
        rightComponents.Clear();
    }

    public void AddComponent(HeaderParam param) => AddComponent(param.headerEnum, param.side);

    /// <summary>
    /// A kind that is not in the pool is ignored, so asking for GOLD twice gives one counter, on
    /// the side named first.
    /// </summary>
    public void AddComponent(HeaderEnum headerType, HeaderSide side)
    {
        if (inactiveComponents.Find(c => c.type == headerType) is not { } part)
            return;
        part.Side = side;
        (side == HeaderSide.RIGHT ? rightComponents : leftComponents).Add(part);
        inactiveComponents.Remove(part);
    }

    public void Show()
    {
        foreach (var part in Shown)
        {
            // Active comes before Refresh, because a refresh may hide the part again, as
            // EventTimerComponent does for an event without an end.
            part.owner.SetParent(part.Side == HeaderSide.RIGHT ? rightPanel : leftPanel);
            part.owner.Active = true;
            part.Refresh();
        }
        headerShown = true;
    }

    /// Shows the present values without animation, after the player's state has been loaded again.
    public void ShowAnew()
    {
        CurrencyIncrementManager.instance?.ResetIncrements();
        Show();
    }

    /// <summary>
    /// The type must match exactly, so a base class finds nothing. Parts still in the pool are not
    /// found either, which makes SetTitle and the other setters built on this do nothing before
    /// AddComponent.
    /// </summary>
    public T? FindActiveHeaderComponent<T>()
        where T : HeaderComponent => Shown.FirstOrDefault(c => c.GetType() == typeof(T)) as T;

    /// Animates gains when the player is back on a screen that shows them, and the header is ready.
    void OnNotification(Notification notification)
    {
        if (notification is not MenuLoadedNotification loaded || Navigation.CurrentMenu is not { } menu)
            return;
        var isPopup = Navigation.IsPopupActive;
        shouldIncrementCurrency = menu.ShouldIncrementCurrency(loaded.screenType, isPopup);
        if (shouldIncrementCurrency)
        {
            // After a popup the header still stands, so gains run at once. Otherwise headerShown
            // is cleared, and OnFrame waits for a Show that comes after this notification.
            if (previousScreenIsPopup)
            {
                IncrementCurrencies();
                shouldIncrementCurrency = false;
            }
            else
                headerShown = false;
        }
        else if (!isPopup)
            // Without animation the new values are shown at once.
            foreach (var counter in Shown.OfType<ResourceComponent>().ToList())
                counter.Refresh();
        previousScreenIsPopup = isPopup;
    }

    protected override void OnFrame()
    {
        if (!shouldIncrementCurrency || !headerShown)
            return;
        // Both are cleared first, so one menu load starts one animation and later frames return
        // early.
        shouldIncrementCurrency = headerShown = false;
        IncrementCurrencies();
    }

    public void IncrementCurrencies()
    {
        if (CurrencyIncrementManager.instance is not { } increments)
            return;
        foreach (var part in Shown.ToList())
            part.Increment(increments);
        increments.ResetIncrements();
    }

    public void SetTitle(string text, AssetReference? icon = null) => FindActiveHeaderComponent<TitleComponent>()?.InitTitle(text, icon);

    public void SetPowerTeamComponent(int allyPower, int enemyPower)
    {
        teamPowerComponent.owner.Active = true;
        teamPowerComponent.SetPowerTeam(allyPower, enemyPower);
    }

    /// The power stands in the middle, or further right if the parts at the left need the room.
    protected override void OnAfterAnimation()
    {
        if (!teamPowerComponent.owner.ActiveInHierarchy)
            return;
        var header = owner.rect!;
        var power = teamPowerComponent.owner.rect!;
        // The edge goes through screen space, because each part measures in its own coordinates.
        // The left side needs at least one part here, as Max has no result for none.
        var taken = leftComponents.Select(part => part.owner.rect!).Max(part => header.ScreenToLocal(part.LocalToScreen(part.Area.Max)).X);
        // With the header's centre at 0 and a power 400 wide, the power's left edge is at -200.
        // Parts that end at -150 give -150 + 16 + 200 = 66, so it moves 66 to the right; parts
        // that end at -300 give -84, and it stays in the middle.
        var missing = taken + 16 - (header.Area.Center.X - power.sizeDelta.X / 2);
        power.anchoredPosition = new(Math.Max(0, missing), power.anchoredPosition.Y);
    }

    public void DeactivateTeamComponent() => NullCheck.SetActive(teamPowerComponent, false);

    public void SetTeamNumber(int number) => FindActiveHeaderComponent<TeamNumberComponent>()?.SetNumberTeam(number);

    public void SetUnitTypeDisplayer(ClassDisplayerComponent.Type type, List<FilterData> filters) =>
        FindActiveHeaderComponent<ClassDisplayerComponent>()?.SetComponent(type, filters);
}
