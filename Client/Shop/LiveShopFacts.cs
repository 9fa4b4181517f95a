/*
 * Forwards each question to the current ShopManager and stores nothing, so an answer holds only
 * for the moment it is given.
 */
using Tarnwick.Records;

namespace Tarnwick.Client;

/// Answers the content's questions from the shop's state.
public class LiveShopFacts : ShopFacts
{
    static ShopManager Shop => ShopManager.instance;

    public override bool IsActive(int sectionId) => Shop.IsActive(sectionId);

    /// <summary>
    /// Scheduler ids and section ids are keys of the same table of windows, so one lookup serves
    /// both.
    /// </summary>
    public override bool IsScheduleRunning(int schedulerId) => IsActive(schedulerId);

    public override bool IsUnlockKnown(int unlockId) => Shop.GetUnlocked(unlockId) != null;

    /// <summary>
    /// False until the store has delivered the offer's product.
    /// </summary>
    public override bool IsIAPActive(ShopData offer) => Shop.IsIAPActive(offer);

    public override int GetSectionByItemId(int offerId) => Shop.GetSectionByItemId(offerId);

    public override MenuShopData? GetMenuShopByItemId(int offerId) => Shop.GetMenuShopByItemId(offerId);

    public override MenuShopData? GetMenuShopBySectionId(int sectionId) => Shop.GetMenuShopBySectionId(sectionId);

    public override MenuShopData.ForceSection GetForceSectionByItemId(int offerId) => Shop.GetForceSectionByItemId(offerId);
}
