/*
 * Decides whether the ticket is offered, and leads the player through buying it. DisplayMissions
 * calls ShowButton, which sets the button's look and starts the watch for the deadline.
 * ActivateButton opens the purchase popup, whose confirmation checks the time again. Missions
 * alternate between free and ticket rewards, so the code here takes them in pairs.
 */
using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Missions;

/// The offer of the ticket. It ends an hour before the pass.
public sealed partial class PassMissionPanel
{
    /// <summary>
    /// Without a status the comparison with null is false. The purchase is then refused by IsActive
    /// instead, which needs a status.
    /// </summary>
    public bool IsTooLateToBuy => status?.MillisecondsBeforeEnd < TimeUnit.HOUR_IN_MS;

    void ShowButton()
    {
        // The event check applies only if the offer's first loot is an item that missions[1], the
        // first ticket mission, asks for. A missing status counts as a missing entry and hides the
        // offer.
        var offer = missionList.shopUnlockShortcut;
        // Without the server's event entry the ticket of an event is not for sale.
        if (
            offer is { eventData: not null, loots: [var first, ..] }
            && first.GetLootData() is SimpleLootData { itemData: { } ticket }
            && missions[1].objectives.Find(o => o.GetItemData() == ticket) is { } wanted
            && status?.ContainsCriteria(wanted) != true
        )
            offer = null;
        shopButton.Init(offer, offer == null || !premiumRequirement.HasPremium, premiumRequirement.Done);
        // DisplayMissions stops the old routines before it calls ShowButton, so a refresh doesn't
        // leave two watches running.
        if (offer != null && premiumRequirement is { HasPremium: true, Done: false })
            StartRoutine(LockInTime());
    }

    IEnumerator LockInTime()
    {
        // Tests before it waits, so a panel opened in the last hour locks without the one second
        // delay.
        while (!IsTooLateToBuy)
            yield return Wait.Seconds(1);
        shopButton.ForceLocked();
    }

    /// Points to the offer when a locked reward is pressed.
    void ShakeButton()
    {
        // The sine goes from 0 to 1 and back, so the button grows to 1.1 times its size halfway
        // and ends at its normal size.
        if (missionList.shopUnlockShortcut != null && premiumRequirement is { HasPremium: true, Done: false })
            new Tween(this, 0, 1, 0.4f, share => shopButton.owner.localScale = new(1 + 0.1f * MathF.Sin(share * MathF.PI)));
    }

    public void ActivateButton()
    {
        // A section of -1 means that the shop has no place for the offer, and is treated like
        // having no offer.
        if (missionList.shopUnlockShortcut is not { } offer || offer.FindSection() is not (not -1 and var section))
        {
            PopupManager.NotifyUserLoca("NOT_AVAILABLE");
            return;
        }
        var (immediate, incoming) = (new OrderedDictionary<int, LongReward>(), new OrderedDictionary<int, LongReward>());
        // The free mission of a pair tells whether its step is reached; the loots come from the
        // ticket mission. With 5 of 20 steps completed, the loots of 5 are immediate and those of
        // 15 incoming. Needs an even number of missions.
        foreach (var pair in missions.Chunk(2))
            AddLoots(GetInfo(pair[0], true).Completed ? immediate : incoming, pair[1].loots);
        var purchase = new ShopPurchase();
        purchase.Init(offer, section);
        Navigation
            .OpenPopup<SeasonPassPurchasePopup>(
                new SeasonPurchaseData(
                    offer,
                    [.. immediate.Values],
                    [.. incoming.Values],
                    TextProvider.GetText(missions[0].GetItemData()?.nameLoca ?? "")
                )
            )
            ?.SetValidationCallback(() =>
            {
                // The popup can stay open past the deadline or the end of the pass, so both are
                // tested at the moment of confirmation.
                if (IsTooLateToBuy)
                    PopupManager.NotifyUserLoca("NOT_AVAILABLE");
                else if (IsActive)
                    purchase.OnPurchaseConfirmed();
                else
                    PopupManager.NotifyUserLoca("SEASON_PASS_ENDED");
            });
    }

    /// All that the ticket of a pass brings.
    public static IEnumerable<LongReward> RewardsOfTicket(MissionListData pass)
    {
        var rewards = new OrderedDictionary<int, LongReward>();
        foreach (var pair in pass.GetMissions().Chunk(2))
            AddLoots(rewards, pair[1].loots);
        return rewards.Values;
    }

    /// Adds up equal rewards.
    static void AddLoots(OrderedDictionary<int, LongReward> rewards, List<Loot> loots)
    {
        // Loots that aren't simple items are left out. TryAdd fails when the item is already
        // there, and its quantity then goes to the existing entry: 100 and later 50 give one
        // reward of 150, at the place of the first.
        foreach (var loot in loots)
            if (
                loot.GetLootData() is SimpleLootData { itemData: { } item } simple
                && !rewards.TryAdd(item.internalId, new(item, simple.quantity))
            )
                rewards[item.internalId].Add(simple.quantity);
    }
}
