using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Shop;

/// Leads to its stalls, and says whether something is free or new there.
public sealed class ShopTab : Tab
{
    static readonly Notification.Type[] changes = [Notification.Type.SHOP_DONE, Notification.Type.PROMO_PURCHASED_UPDATE];

    public required TextBadge badge;
    public required LoadedImage picture;

    readonly HashSet<ShopData> free = [];
    readonly HashSet<ShopData> newShop = [];
    TextBadge.BadgeState badgeState;

    /// From where to where its stalls reach.
    public UiShopSection first = null!,
        last = null!;

    public void InitData(TabShopData data)
    {
        picture.LoadIcon(data.icon);
        foreach (var section in data.sections.Where(s => s.IsAvailable() && s.prefab != null))
        foreach (var offer in section.shopDatas)
        {
            if ((offer.IsFree() || offer.IsAdvert) && IsFree(offer))
                free.Add(offer);
            if (ShopBadge.IsNewAvailable(offer) || ShopBadge.IsNewAvailable(section))
                newShop.Add(offer);
        }
        Show(
            free.Count > 0 ? TextBadge.BadgeState.FREE
            : newShop.Count > 0 ? TextBadge.BadgeState.NEW
            : TextBadge.BadgeState.NOTHING
        );
    }

    static bool IsFree(ShopData offer) => !offer.IsHidden && ShopBadge.IsFreeAvailable(offer, TimeSyncManager.GetCurrentServerTime());

    void Show(TextBadge.BadgeState state) => badge.ChangeState(badgeState = state);

    protected override void OnEnable() => this.ListenWhileEnabled(OnNotification, changes);

    void OnNotification(Notification notification) => CheckFree();

    /// Whoever has just taken what was free has seen the rest.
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

    /// What was new has been seen.
    public override void Unselect()
    {
        base.Unselect();
        newShop.Clear();
        if (badgeState != TextBadge.BadgeState.FREE)
            Show(TextBadge.BadgeState.NOTHING);
    }

    /// Chosen because its stalls came into sight: nothing moves.
    public void SelectWithoutCallback()
    {
        Show(true);
        CheckFree();
    }

    protected override void Show(bool selected) => bg.Name = selected ? "button-blue" : "panel-dusk";

    public static ShopTab Create()
    {
        Label words = Skin.Words("", 38, wrap: false, smallest: 22),
            mark = Skin.Words("", 28, wrap: false);
        var sign = Skin.Sticker(RectTransform.At(Anchor.UpperRight, 14, 20, 112, 54), mark);
        TextBadge.State Says(string key) =>
            new()
            {
                changes = () =>
                {
                    sign.SetActive(key.Length > 0);
                    mark.text = key.Length > 0 ? TextProvider.GetText(key) : "";
                },
            };
        var badge = new TextBadge { states = [Says(""), Says("BADGE_FREE"), Says("BADGE_NEW")] };
        var icon = LoadedImage.Create(RectTransform.At(Anchor.MiddleLeft, 14, 4, 60, 60), out var picture);
        var (bg, button) = (new Piece("panel-dusk"), new Button { isSoft = false });
        var tab = new ShopTab
        {
            title = words,
            bg = bg,
            button = button,
            badge = badge,
            picture = picture,
        };
        _ = new SceneObject("Tab", Skin.Middle(250, 98), bg, button, new GenericButtonSFX(GenericButtonSfxEnum.Select), badge, tab)
        {
            icon,
            new SceneObject("Title", RectTransform.Fill(76, 12, 4, 12), words),
            sign,
        };
        return tab;
    }
}
