/*
 * Opens and closes offers in two ways and checks whether the shop marks them as new. UpdateUnlock
 * hands over personal offers with an end time, while Plan replaces the schedule with the given
 * windows. What the player has seen is saved by AddItemSaves together with the id of the unlock or
 * event, so the same offer counts as new again under another id.
 */
using Tarnwick.Client;
using Tarnwick.Records.Core;
using Xunit;

namespace Tarnwick.Tests.Main.Shop;

/// Offers that the schedule opens and closes while the game runs.
public sealed class PromotionTests : SmallMarket
{
    const int thanks = 17;

    /// <summary>
    /// Saves the fair as seen under the event that is scheduled at this moment. A schedule for the
    /// list must exist, and a look during event 501 says nothing about 502.
    /// </summary>
    static void Look() => Shop.AddItemSaves([], [new(fair, list, Shop.GetShopScheduled(list)!.schedulerEventId)]);

    [Fact]
    public void An_unlocked_offer_ends_when_it_was_bought()
    {
        EnterGame();
        // Both rounds use id 5, so the second update has to replace the first entry instead of
        // adding one, or Assert.Single fails.
        foreach (var isBought in new[] { false, true })
        {
            Shop.UpdateUnlock([
                new()
                {
                    unlockId = 1,
                    id = 5,
                    endTimestamp = TimeSyncManager.GetCurrentServerTime() + TimeUnit.HOUR_IN_MS,
                    used = isBought,
                },
            ]);
            Assert.Equal(isBought, Assert.Single(Shop.GetUnlocked(1)!).used);
            Assert.Equal(!isBought, Shop.HasNewBadge(Offer(thanks)));
        }
    }

    [Fact]
    public void Limited_offers_are_marked_as_new_until_they_were_seen()
    {
        EnterGame();
        // Windows from -1 are open already; the one from 1 to 2 further down has not begun and is
        // neither active nor new.
        var (first, second) = (Window(501, -1, 1), Window(502, -1, 2));
        Plan(first);
        Assert.True(Shop.HasNewBadge(Offer(fair)));
        Look();
        Assert.False(Shop.HasNewBadge(Offer(fair)));

        // The next one begins while the first is still open: the first one stays until it is removed.
        Plan(first, second);
        Assert.Equal((501, false), (Shop.GetShopScheduled(list)!.schedulerEventId, Shop.HasNewBadge(Offer(fair))));
        Plan(second);
        Assert.Equal((502, true), (Shop.GetShopScheduled(list)!.schedulerEventId, Shop.HasNewBadge(Offer(fair))));

        // Offers that were seen are not marked as new, even after a restart.
        Look();
        Start();
        EnterGame();
        Plan(second);
        Assert.False(Shop.HasNewBadge(Offer(fair)));

        Plan(Window(503, 1, 2));
        Assert.Equal((false, false), (Shop.IsActive(list), Shop.HasNewBadge(Offer(fair))));
        Plan();
        // Even with an empty plan GetShopScheduled returns an object, with no time left.
        Assert.Equal((false, 0L), (Shop.IsActive(list), Shop.GetShopScheduled(list)!.MillisecondsBeforeEnd));
    }

    [Fact]
    public void An_unlocked_offer_that_was_seen_is_not_new_after_a_restart()
    {
        isOneSided = true;
        EnterGame();
        // Negative minutes put the end into the past, which closes the unlock.
        void Unlock(int id, int minutes) =>
            Shop.UpdateUnlock([
                new()
                {
                    unlockId = 1,
                    id = id,
                    endTimestamp = TimeSyncManager.GetCurrentServerTime() + minutes * TimeUnit.MIN_IN_MS,
                },
            ]);
        Unlock(5, 60);
        Assert.True(Shop.HasNewBadge(Offer(thanks)));
        Shop.AddItemSaves([new(thanks, 1, 5)], []);
        Assert.False(Shop.HasNewBadge(Offer(thanks)));
        // The notification makes the shop go through its saved marks as after loading an account.
        // A mark survives while its unlock is open and is dropped once that has ended.
        NotificationManager.Post(new AccountLoadedNotification(true), true);
        Assert.True(Shop.HasBeenSeen(false, thanks, 1, 5));
        Unlock(5, -1);
        NotificationManager.Post(new AccountLoadedNotification(true), true);
        Assert.False(Shop.HasBeenSeen(false, thanks, 1, 5));
    }

    [Fact]
    public void A_victory_brings_an_offer_for_a_limited_time()
    {
        EnterGame();
        Assert.False(Shop.HasNewBadge(Offer(thanks)));
        Beat(3);
        Assert.True(Shop.HasNewBadge(Offer(thanks)));
    }

    [Fact]
    public void Screens_are_told_when_an_offer_opens_and_closes()
    {
        EnterGame();
        // An empty plan comes before the listeners, so they hear just the opening and the closing
        // that follow. The exact list also rules out repeated messages.
        Plan();
        List<Notification.Type> told = [];
        foreach (var type in (Notification.Type[])[Notification.Type.SHOP_UPDATE, Notification.Type.SHOP_REMOVE])
            NotificationManager.instance!.AddListener(type, n => told.Add(n.notificationType), true);
        Plan(Window(501, -1, 1));
        Plan();
        Assert.Equal([Notification.Type.SHOP_UPDATE, Notification.Type.SHOP_REMOVE], told);
    }

    [Fact]
    public void Of_two_chances_for_an_offer_one_is_left_after_a_purchase()
    {
        isOneSided = true;
        EnterGame();
        void Unlock(int id, bool isUsed) =>
            Shop.UpdateUnlock([
                new()
                {
                    unlockId = 1,
                    id = id,
                    endTimestamp = TimeSyncManager.GetCurrentServerTime() + TimeUnit.HOUR_IN_MS,
                    used = isUsed,
                },
            ]);
        Unlock(5, false);
        Unlock(6, false);
        Unlock(5, true);
        // The last update changes id 5 in its place and leaves id 6 alone. One unused chance is
        // enough for the badge.
        Assert.Equal([(5, true), (6, false)], Shop.GetUnlocked(1)!.Select(u => (u.id, u.used)));
        Assert.True(Shop.HasNewBadge(Offer(thanks)));
    }
}
