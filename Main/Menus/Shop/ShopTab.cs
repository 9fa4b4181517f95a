/*
 * Keeps the badge and background of a shop tab in step with its offers. InitData collects the free
 * and the new offers and sets the first badge; notifications and selecting the tab then lead to
 * CheckFree, which tests the collected free offers again. The last badge is remembered in
 * badgeState, because the next one depends on it.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Shop;

/// A tab of the shop. Its badge says whether something is free or new in its sections.
public sealed class ShopTab : Tab
{
    static readonly Notification.Type[] changes = [Notification.Type.SHOP_DONE, Notification.Type.PROMO_PURCHASED_UPDATE];

    readonly TextBadge badge = new(RectTransform.At(Anchor.UpperRight, 14, 20, 112, 54));
    readonly LoadedImage picture = LoadedImage.Create(RectTransform.At(Anchor.MiddleLeft, 14, 4, 60, 60));

    /// <summary>
    /// Candidates found by InitData. They stay in the set after being taken, since CheckFree asks
    /// IsFree again for them.
    /// </summary>
    readonly HashSet<ShopData> free = [];
    readonly HashSet<ShopData> newShop = [];
    TextBadge.BadgeState badgeState;

    /// From left to right.
    List<UiShopSection> stalls = [];

    /// <summary>
    /// First and Last need InitData with at least one stall; on an empty list they throw.
    /// </summary>
    public UiShopSection First => stalls[0];
    public UiShopSection Last => stalls[^1];

    public void InitData(TabShopData data, List<UiShopSection> stalls)
    {
        this.stalls = stalls;
        picture.LoadIcon(data.icon);
        foreach (var section in data.sections.Where(s => s.IsAvailable() && s.prefab != null))
        foreach (var offer in section.shopDatas)
        {
            if ((offer.IsFree() || offer.IsAdvert) && IsFree(offer))
                free.Add(offer);
            // A new section makes each of its offers count as new, even one that is not new by
            // itself.
            if (ShopBadge.IsNewAvailable(offer) || ShopBadge.IsNewAvailable(section))
                newShop.Add(offer);
        }
        Show(
            free.Count > 0 ? TextBadge.BadgeState.FREE
            : newShop.Count > 0 ? TextBadge.BadgeState.NEW
            : TextBadge.BadgeState.NOTHING
        );
    }

    static bool IsFree(ShopData offer) =>
        !offer.IsHidden && offer.IsNotLocked() && ShopBadge.IsFreeAvailable(offer, TimeSyncManager.GetCurrentServerTime());

    /// <summary>
    /// Field and badge change together, as CheckFree and Unselect decide by the field.
    /// </summary>
    void Show(TextBadge.BadgeState state) => badge.ChangeState(badgeState = state);

    protected override void OnEnable() => this.ListenWhileEnabled(OnNotification, changes);

    void OnNotification(Notification notification) => CheckFree();

    /// After the last free offer was taken the badge does not go back to "new".
    void CheckFree() =>
        Show(
            free.Any(IsFree) ? TextBadge.BadgeState.FREE
            : badgeState != TextBadge.BadgeState.FREE && newShop.Count > 0 ? TextBadge.BadgeState.NEW
            : TextBadge.BadgeState.NOTHING
        );

    public override void Select()
    {
        base.Select();
        CheckFree();
    }

    /// New offers count as seen when the player leaves the tab.
    public override void Unselect()
    {
        base.Unselect();
        newShop.Clear();
        // A free offer can still be taken after the player leaves, so only the other states are
        // cleared.
        if (badgeState != TextBadge.BadgeState.FREE)
            Show(TextBadge.BadgeState.NOTHING);
    }

    /// For a tab whose sections the player has scrolled to: the shop does not scroll.
    public void SelectWithoutCallback()
    {
        // The bool overload changes the background only. base.Select is left out, and CheckFree is
        // therefore called here.
        Show(true);
        CheckFree();
    }

    protected override void Show(bool selected) => bg.Name = selected ? "button-blue" : "panel-dusk";

    public static ShopTab Create()
    {
        // Starts with the background that Show(false) sets, so a fresh tab looks unselected.
        var tab = new ShopTab { title = Skin.Words("", 38, wrap: false, smallest: 22), bg = new("panel-dusk") };
        return new SceneObject("Tab", Skin.Middle(250, 98), tab.bg, tab.button, new GenericButtonSFX(GenericButtonSfxEnum.Select))
        {
            tab.picture.owner,
            new SceneObject("Title", RectTransform.Fill(76, 12, 4, 12), tab.title),
            tab.badge.owner,
        }.Add(tab);
    }
}
