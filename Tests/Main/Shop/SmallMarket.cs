using Tarnwick.Client;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Network;

namespace Tarnwick.Tests.Main.Shop;

/// The real game with a few offers for gold, adverts and money.
public abstract class SmallMarket : OnlineGame
{
    public const int bread = 10;
    public const int wish = 11;
    public const int advert = 12;
    public const int gems = 13;
    public const int chest = 14;
    public const int fair = 15;
    public const int stall = 1;

    /// The calendar's number of the fair's offers.
    protected const int list = 51;

    protected override void Publish(string revision) =>
        SmallWorld.Publish(Path.Combine(folder, "published"), "5a1e5a1e5a1e", SmallWorld.Heroes, SmallWorld.Stalls);

    protected static ShopManager Shop => ShopManager.instance;

    protected static ShopData Offer(int id) => GameDataManager.Current!.GetShopDataList()[id];

    protected static long Purse(CurrencyEnum currency) => UserInfo.Get().CurrencyManager.GetAccountCurrency(currency).currentValue;

    protected static bool IsCalm => NetworkHelper.instance.IsIdle && Navigation.ActivePopup == null;

    /// Buys an offer, as after the player's confirmation.
    protected static ShopPurchase Buy(int id)
    {
        var purchase = new ShopPurchase();
        purchase.Init(Offer(id), stall);
        purchase.OnPurchaseConfirmed();
        return purchase;
    }

    /// Answers the question whether to buy an offer.
    protected void Confirm()
    {
        Until(() => Popup<PopupShopConfirmation>() != null);
        Frames(30);
        Popup<PopupShopConfirmation>()!.OnClick();
    }

    /// Closes all messages with "OK", and returns their names.
    protected List<string> HearOut()
    {
        List<string> told = [];
        for (var calm = 0; calm < 20; calm++)
        {
            Frames(1);
            if (!NetworkHelper.instance.IsIdle)
                calm = 0;
            if (Navigation.ActivePopup is not { } popup || !popup.CanClickToClose() && popup is not GenericErrorPopup)
                continue;
            calm = 0;
            if (popup is GenericErrorPopup error)
            {
                told.Add(error.description.text);
                error.OnOk();
            }
            else
            {
                told.Add(popup.GetType().Name);
                popup.OnReturnButton();
            }
            Frames(30);
        }
        return told;
    }

    /// What waits for the home screen is shown when it opens.
    protected void ComeHomeFromHeroes()
    {
        Navigation.BasicMenuOpen(ScreenType.UNIT_LIST);
        Frames(60);
        SceneFieldManager.instance.OnReturnButton();
        Frames(60);
    }

    protected static ScheduleEvent Window(int id, int fromHour, int toHour)
    {
        var now = TimeSyncManager.GetCurrentServerTimeAsUTCDateTimeTicks();
        return new()
        {
            id = id,
            kind = ScheduleKind.ShopRefresh,
            data = new SectionSecheduleEventData { listId = list },
            startTimeTicks = now + fromHour * TimeSpan.TicksPerHour,
            endTimeTicks = now + toHour * TimeSpan.TicksPerHour,
        };
    }

    /// Replaces the schedule by these entries.
    protected static void Plan(params ScheduleEvent[] windows)
    {
        var schedule = ScheduleManager.instance;
        var gone = schedule.eventList.Values.Where(e => e.kind == ScheduleKind.ShopRefresh).Except(windows).ToList();
        foreach (var old in gone)
        {
            schedule.eventList.Remove(old.id);
            schedule.runningEvents.Remove(old);
        }
        var added = windows.Where(w => schedule.eventList.TryAdd(w.id, w)).ToList();
        schedule.runningEvents.AddRange(added.Where(w => w.IsActiveAndRunning()));
        NotificationManager.Post(new SchedulerNotification(added, gone));
    }
}
