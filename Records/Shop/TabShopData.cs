/*
 * Works out whether a shop tab is open, locked or hidden, and finds the section that sells an
 * offer. The lookups go through First, which gives null unless GetState is BASIC, even if a
 * section is available by itself.
 */
using Tarnwick.Engine;

namespace Tarnwick.Records;

public sealed class TabShopData : DataAsset
{
    public enum State
    {
        BASIC,
        LOCKED,
        HIDDEN,
    }

    public string nameLoca = "";
    public AssetReference? icon;

    /// Hides the tab while it is locked.
    public bool hide;
    public List<ShopSectionData> sections = [];
    public List<GlobalUnlockCondition> unlockConditions = [];

    /// <summary>
    /// With hide set, a tab that merely has nothing to show is LOCKED, not HIDDEN.
    /// </summary>
    public State GetState() =>
        unlockConditions.IsLocked()
            ? hide
                ? State.HIDDEN
                : State.LOCKED
            : sections.Exists(s => !s.IsEmpty())
                ? State.BASIC
                : State.LOCKED;

    ShopSectionData? First(Predicate<ShopSectionData> test) => GetState() == State.BASIC ? sections.Find(test) : null;

    /// The section that currently sells the offer.
    public ShopSectionData? IsShopDataAvailable(ShopData offer) => First(s => s.IsShopDataAvailable(offer));

    /// <summary>
    /// Finds the offer only in the named section, even if another one sells it too.
    /// </summary>
    public ShopSectionData? IsShopDataAvailable(ShopData offer, int sectionId) =>
        First(s => s.internalId == sectionId && s.IsShopDataAvailable(offer));

    public ShopSectionData? IsShopSectionAvailable(int sectionId) => First(s => s.internalId == sectionId && s.IsAvailable());
}
