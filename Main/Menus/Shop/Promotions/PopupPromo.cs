using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Shop;

/// Announces heroes and offers, one page after the other.
public sealed partial class PopupPromo : BasePopup
{
    public required ShopPopupPanel shopPanel;
    public required UnitPopupPanel unitPanel;

    PromoPopupNavigationData navData = null!;
    bool headersChanged;

    PromoPopupData? Page => navData.data.ElementAtOrDefault(navData.current);

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        navData = (PromoPopupNavigationData)navigationData;
        if (navData.time == 0)
            navData.time = TimeSyncManager.GetCurrentServerTime();
    }

    public override void SecondInit() => Show();

    /// Passes over what has become unavailable since the run began.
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
            unitPanel.owner.SetActive(page is UnitPromoPopupData);
            shopPanel.owner.SetActive(page is ShopPromoPopupData);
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

    public void Next(bool seen)
    {
        if (seen)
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
        PromoPopupManager.instance!.OnPopupSeen(page, navData.time);
    }

    void End()
    {
        RevertHeaders();
        Close();
    }

    public override void OnReturnButton()
    {
        if (CanClickToClose())
            Next(true);
    }

    /// The player follows what is shown; the other pages are for another visit.
    public void SeePopupAndClose()
    {
        See();
        navData.current++;
        End();
    }

    /// The player will find the same page again on the way back.
    public void TemporaryClose()
    {
        PromoPopupManager.instance!.WaitingPopup(navData);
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
            SceneFieldManager.instance?.CurrentMenu?.Refresh();
        headersChanged = false;
    }
}

/// A hero on a little stage.
public sealed class UnitPopupPanel : Component
{
    public required PopupPromo popup;
    public required UnitViewerSimple unitViewer;
    public required Label unitName;
    public required Label title;
    public required Label desc;
    public required ClassTraitList signs;
    public required SceneObject rarityPips;
    public required UiTimer timer;

    UnitPromoPopupData promoData = null!;

    public void Display(UnitPromoPopupData promo)
    {
        promoData = promo;
        (unitName.text, title.text) = (TextProvider.GetText(promo.unit.firstNameLoca), TextProvider.GetText(promo.unit.titleLoca));
        desc.text = TextProvider.GetText(promo.desc);
        signs.Set(promo.unit, -1, -1);
        foreach (var pip in rarityPips.Children.ToList())
            pip.Destroy();
        for (var rank = 0; rank <= (int)promo.unit.rarity; rank++)
            rarityPips.Add(Skin.Art("rarity-pip", Skin.Middle(52, 52)));
        unitViewer.Init(promo.unit, null, 1, promo.unit.unitDetailScaleModifier, 0, true);
        Cancel(RefreshTimer);
        timer.Container!.SetActive(promo.GetScheduler() != null);
        if (promo.GetScheduler() == null)
            return;
        RefreshTimer();
        Repeat(RefreshTimer, 1, 1);
    }

    void RefreshTimer()
    {
        var left = promoData.GetScheduler()?.RemainingTime;
        timer.UpdateTimer(left ?? TextProvider.GetText("BLESSING_EXPIRED"));
        if (left == null)
            Cancel(RefreshTimer);
    }

    public void OnMoreInfos()
    {
        popup.SeePopupAndClose();
        MenuLoader.instance!.OpenMenu(new UnitDetailMenuData(UserInfo.Get().UnitManager.GetUnitConfig(promoData.unit), promoData.unit));
    }
}
