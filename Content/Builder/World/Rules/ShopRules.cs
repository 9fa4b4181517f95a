/*
 * Checks what the shop sells and where it is shown. OffersCanBeSold looks at one offer after the
 * other and then compares them with each other; SectionsShowTheirOffers follows the offers into
 * sections, shops and popups. Both are iterators over the same world and keep no state between
 * them. A fault does not end the checks of a record, so one offer can be reported several times,
 * and later conditions must cope with data that an earlier one has refused.
 */
using Tarnwick.Records;

namespace Tarnwick.Content.Builder.World;

static class ShopRules
{
    public static IEnumerable<(DataAsset, string)> OffersCanBeSold(WorldBuilder world)
    {
        // A list, because the offers are gone through three times: one by one, grouped by store
        // id, and in search of a free one.
        var offers = world.All<ShopData>().ToList();
        foreach (var offer in offers)
        {
            if (offer.scope == ShopData.Scope.None)
                yield return (offer, "it needs a scope");
            if (offer.loots.Count == 0)
                yield return (offer, "there is nothing in it");
            if (offer.maxPull == 0)
                yield return (offer, "maxPull is -1 or at least 1");
            // The operator "is" binds tighter than "!=", so each line compares two booleans. The
            // flag and the type of the parameters must agree in both directions: a scheduled offer
            // without scheduled parameters is a fault, and so are scheduled parameters on an offer
            // that is not scheduled.
            if (
                offer.IsScheduled != offer.shopDataSpecialParameters is ShopDataScheduledParameters
                || offer.IsUnlock != offer.shopDataSpecialParameters is ShopDataUnlockParameters
            )
                yield return (offer, "its promo does not fit its promoType");
            // A missing costConfig matches none of the three types either, so null is reported
            // here, too.
            if (offer.costConfig is not (VirtualCurrencyConfig or ShopAdsConfig or RealCurrencyConfig))
                yield return (offer, "it needs a \"cost\"; what costs nothing has { \"kind\": \"items\", \"free\": true }");
            if (offer.costConfig is VirtualCurrencyConfig { isFree: false, costs.Count: 0 })
                yield return (offer, "it has no price, and is not free");
            // The quantities of all direct loots of the shown item are added up: with loots of 20
            // and 20, a picture that says 50 is reported with "gives 40". A sum of 0 is passed
            // over, since the item is then not a direct loot.
            foreach (var seen in offer.visualLoots.Where(v => v.quantity > 0))
                if (
                    offer.loots.Select(l => l.simpleLootDataV2).Where(l => l?.itemData == seen.item).Sum(l => l!.quantity)
                        is > 0
                            and var given
                    && given != seen.quantity
                )
                    yield return (offer, $"it shows {seen.quantity} {seen.item?.name}, and gives {given}");
            // IsSimpleLoot has to come first, because the sum reads simpleLootDataV2 of each loot.
            // Two drops of 50 make 100: a displayed 120 is a fault, a displayed 80 is not. Find
            // returns 0 when no number is too high, which "> 0" filters out.
            if (
                offer.IsSimpleLoot()
                && offer.loots.Sum(l => l.simpleLootDataV2!.quantity * l.numDrops) is var most
                && offer.displayedCount.Find(n => n > most) is > 0 and var told
            )
                yield return (offer, $"it says {told}, and gives {most}");
            if (
                offer.costConfig is ShopAdsConfig ad
                && (ad.mediationAdIds.androidAdId == "" || ad.mediationAdIds.trackingName == "" || offer.activeRefreshTime != 0)
            )
                yield return (offer, "an ad needs androidAdId and trackingName, and counts its own time");
            if (offer.costConfig is RealCurrencyConfig store && (store.IAPId == "" || store.androidItemId == ""))
                yield return (offer, "the store needs an IAPId");
            // Rates are shares of 1, with 0.001 left for rounding: 0.3333 three times passes, 0.5
            // and 0.3 do not. A draw without a list of rates counts as 0 and is reported.
            foreach (var draw in offer.loots.Where(l => l.dropCalculationType is LootDropEnum.NESTED or LootDropEnum.SPECIFIED))
                if (Math.Abs((draw.GetDetailledRates()?.Sum(r => r.rate) ?? 0) - 1) > 0.001)
                    yield return (offer, "its odds are not all listed: a draw needs a description, and each of its groups a title");
            if (
                offer.loots.Exists(l => l.dropCalculationType is LootDropEnum.NESTED or LootDropEnum.SPECIFIED)
                && offer.GetRates().Count == 0
            )
                yield return (offer, "nobody can open its odds: it has to draw from nested groups");
            var headings = offer.loots.Where(l => l.description != "").ToList();
            if (headings.DistinctBy(l => l.description).Count() != headings.Count)
                yield return (offer, "two lists of odds have the same heading");
        }
        // One fault for each shared id, however many offers share it: the last is reported and
        // names the first.
        foreach (var twins in offers.Where(o => o.IsIAP).GroupBy(o => o.GetIapId()).Where(g => g.Count() > 1))
            yield return (twins.Last(), $"{twins.First().name} is the store's {twins.Key}, too");
        // One and the same offer must meet all three conditions. No single offer is to blame when
        // none does, so the fault goes to the catalogue.
        if (!offers.Exists(o => o.IsFree() && o.activeRefreshTime > 0 && o.requiredBattleId <= 0))
            yield return (world.Catalogue, "there must be a free offer that comes back");
    }

    public static IEnumerable<(DataAsset, string)> SectionsShowTheirOffers(WorldBuilder world)
    {
        foreach (var section in world.All<ShopSectionData>())
        {
            if (section.shopDatas.Distinct().Count() != section.shopDatas.Count)
                yield return (section, "an offer stands here twice");
            // The section's number is used as an index into the prefabs, so number 2 needs at
            // least three of them.
            foreach (var offer in section.shopDatas.Where(o => o.prefabs.Count <= section.itemPrefabConfig))
                yield return (section, $"{offer.name} has no look for this section");
        }
        // The sections of all tabs of one shop are compared together, so the same section in two
        // tabs is a fault. Two shops may share a section.
        foreach (var shop in world.All<MenuShopData>())
        foreach (var twins in shop.tabs.SelectMany(t => t.sections).GroupBy(s => s).Where(g => g.Count() > 1))
            yield return (shop, $"{twins.Key.name} stands here twice");
        foreach (var popup in world.All<ShopPromoPopupData>())
        foreach (var offer in popup.shops)
        {
            if (offer.prefabs.Count <= popup.prefabId)
                yield return (popup, $"{offer.name} has no look for popups");
            if (!world.All<ShopSectionData>().Any(s => s.isUsed && s.Contains(offer)))
                yield return (popup, $"{offer.name} is in no section, so the popup would never come");
        }
        var battles = world.Catalogue.GetBattleDataList();
        // The first battle must exist in any case. The second is looked up only if its number is
        // above 0, as "&&" binds tighter than "||".
        foreach (var popup in world.All<PromoPopupData>())
        foreach (var stage in Walk.Within<PopupCondition.StageCondition>(popup))
            if (!battles.ContainsKey(stage.id) || stage.unitl > 0 && !battles.ContainsKey(stage.unitl))
                yield return (popup, "its condition \"stage\" needs a battle");
        foreach (var twins in world.All<PromoPopupData>().GroupBy(p => p.id).Where(g => g.Count() > 1))
            yield return (twins.Last(), $"{twins.First().name} has this id, too");
    }
}
