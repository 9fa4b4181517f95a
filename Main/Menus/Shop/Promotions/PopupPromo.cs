using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Shop;

/// Promotes heroes and offers, one page after the other.
public sealed class PopupPromo : BasePopup
{
    readonly ShopPopupPanel shopPanel;
    readonly UnitPopupPanel unitPanel;
    bool headersChanged;

    PopupPromo()
    {
        shopPanel = new(this);
        unitPanel = new(this);
        genericSoundOnAppear = GenericButtonSfxEnum.None;
        appearSound = SoundAssets.Sound("stage");
    }

    PromoPopupNavigationData navData => (PromoPopupNavigationData)data!;

    /// Null after the last one.
    public PromoPopupData? Page => navData.data.ElementAtOrDefault(navData.current);

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        if (navData.time == 0)
            navData.time = TimeSyncManager.GetCurrentServerTime();
    }

    protected override void OnStart() => this.Listen(ShowPurse, Notification.Type.MENU_LOADED);

    /// The menu below has changed the header when the player comes back from the odds.
    protected override void OnEnable()
    {
        if (headersChanged && Page is { } page)
            ShowHeaders(page.headers);
    }

    /// What was bought flies into the header when the player is back here.
    static void ShowPurse(Notification notification)
    {
        if (notification is MenuLoadedNotification { screenType: ScreenType.PROMO_POPUP })
            Header.instance?.IncrementCurrencies();
    }

    public override void SecondInit() => Show();

    /// Skips pages that have become unavailable since the popup opened.
    void Show()
    {
        while (Page is { } page && (page.Type == PromoPopupData.PromoType.Unit || navData.displayed < PromoPopupManager.Limit))
        {
            if (!page.IsAvailable())
            {
                navData.current++;
                continue;
            }
            if (page.headers.Count > 0)
                ShowHeaders(page.headers);
            else
                RevertHeaders();
            unitPanel.owner.Active = page is UnitPromoPopupData;
            shopPanel.owner.Active = page is ShopPromoPopupData;
            if (page is UnitPromoPopupData hero)
                unitPanel.Display(hero);
            else if (!shopPanel.Display((ShopPromoPopupData)page))
            {
                navData.current++;
                continue;
            }
            return;
        }
        End();
    }

    public void Next()
    {
        See();
        navData.current++;
        Show();
    }

    void See()
    {
        if (Page is not { } page)
            return;
        navData.displayed += page.DisplayedInc;
        if (!navData.seenNotIgnored)
            return;
        page.OnSeen();
        PromoPopupManager.instance.OnPopupSeen(page, navData.time);
    }

    void End()
    {
        RevertHeaders();
        Close();
    }

    public override void OnReturnButton()
    {
        if (CanClickToClose())
            Next();
    }

    /// The player goes to what the page shows. The remaining pages are not shown.
    public void SeePopupAndClose()
    {
        See();
        navData.current++;
        End();
    }

    /// Closes the popup; it opens again at the same page when the player comes back.
    public void TemporaryClose()
    {
        PromoPopupManager.instance.WaitingPopup(navData);
        End();
    }

    void ShowHeaders(List<HeaderParam> headers)
    {
        if (Header.instance is not { } header)
            return;
        headersChanged = true;
        header.Clear();
        foreach (var part in headers)
            header.AddComponent(part);
        header.Show();
    }

    void RevertHeaders()
    {
        if (headersChanged)
            Navigation.CurrentMenu?.Refresh();
        headersChanged = false;
    }

    [Template("popup/PROMO_POPUP")]
    static SceneObject Create()
    {
        var popup = new PopupPromo();
        return new("Promotion", RectTransform.Fill(), popup) { popup.shopPanel.owner, popup.unitPanel.owner };
    }
}
