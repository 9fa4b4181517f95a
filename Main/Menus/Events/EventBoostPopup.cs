/*
 * Lets the player watch an advert for an event boost, or go to the event's shop instead. Init
 * reads the current event and fills the labels, the shop badge and the advert's preload from it,
 * while Create only lays out the window and wires its buttons. A watched advert leads from WatchAd
 * to RequestBoost, which closes the popup once the boost is granted. The inherited canClickToClose
 * is the lock for that whole path.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Events;

/// Offers a boost of points for an advert. A purchase in the event's shop gives it for the whole event.
public sealed class EventBoostPopup : BasePopup
{
    readonly Label title = Skin.Words("", 56);
    readonly Label desc = Skin.Sentence("", 36, smallest: 26);
    readonly ShopBadge shopBadge = new();

    RulesEventData? eventData;

    AdsBoostConfig? Ad => eventData?.boostAd;
    /// <summary>
    /// Empty without an event, an advert or an id for this platform; WatchAd then does nothing.
    /// </summary>
    string PlacementId => Ad?.GetIdForCurrentPlatform() ?? "";

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        eventData = UserInfo.Get().EventHistoryManager.GetCurrentEventData() as RulesEventData;
        if (eventData == null)
            return;
        title.text = TextProvider.GetText(eventData.boostAd.title);
        desc.text = TextProvider.GetText(eventData.boostAd.desc);
        shopBadge.ChangeMenuID(eventData.MenuShopId);
        AdsManager.instance.Load(PlacementId);
    }

    public void WatchAd()
    {
        // The lock also stops a second press while an advert is under way. A placement that is not
        // empty proves that Ad is not null, on which the Ad! here and in RequestBoost relies.
        if (!canClickToClose || PlacementId.Length == 0)
            return;
        canClickToClose = false;
        // RequestBoost takes over the lock and releases it on success as on failure; the last
        // callback releases it when no request follows.
        AdsManager.instance.Watch(Ad!.GetTrackingName(), PlacementId, RequestBoost, () => canClickToClose = true);
    }

    void RequestBoost() =>
        AdsNetworkHelper.RequestBoost(
            Ad!.ID,
            _ =>
            {
                NotificationManager.Post(new Notification(Notification.Type.BOOST), true);
                canClickToClose = true;
                OnReturnButton();
            },
            () => canClickToClose = true
        );

    void OpenShop()
    {
        // The popup closes even if EventTiles.OpenShop then declines, as it does while the current
        // menu is locked.
        Close();
        if (eventData != null)
            EventTiles.OpenShop(eventData);
    }

    [Template("popup/HERO_EVENT_BOOST_POPUP")]
    static SceneObject Create()
    {
        var popup = new EventBoostPopup();
        return new("Boost", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(900, 560, 0, 30), popup.title, true)
                .With(
                    new SceneObject("Rays", Skin.Middle(320, 320, 0, -100), new Piece("rays") { raycastTarget = false }, new SlowTurn()),
                    Skin.Art("items/EventBoost", Skin.At(360, 90, 180, 180)),
                    Skin.Text(popup.desc, Skin.At(90, 290, 720, 90)),
                    Skin.Button("EVENT_TILE_STALL", Tone.Green, popup.OpenShop, Skin.At(70, 400, 360, 112), 48, "menus/Shop")
                        .With(Badge.Create(RectTransform.At(Anchor.UpperRight, 14, 12, 0, 0), popup.shopBadge)),
                    Skin.Button("WATCH_AD", Tone.Blue, popup.WatchAd, Skin.At(470, 400, 360, 112), 48, "menus/WatchAd")
                ),
        };
    }
}
