/*
 * Decides what a player can see and buy in a shop screen, which is built from tabs, their sections
 * and the offers in them. A tab's state depends on its unlock conditions and on whether a section
 * has an offer to show, and the tab's lookups return a section only while that state is BASIC. No
 * answer is kept: battles, schedules and store products are read from PlayerFacts.Current and
 * ShopFacts.Current on each call, so results can change from one call to the next.
 */
using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// Offers that stand together.
public sealed class ShopSectionData : RegistryDataObject
{
    public string sectionName = "";
    public string title = "";
    public string sectionOfferNameLoca = "";

    [Key("banner")]
    public AssetReference? bannerSectionRef;
    public bool isUsed = true;

    /// Shown only while its window is open.
    public bool isScheduled;
    public int sectionTypeId;

    [Key("offers")]
    public List<ShopData> shopDatas = [];
    public int requiredBattleId;

    /// The section's template, and which of its looks.
    public AssetReference? prefab;
    public int prefabState = -1;

    /// Which way of showing themselves the offers take here.
    public int itemPrefabConfig;
    public List<HeaderParam> headers = [];

    public bool Contains(ShopData offer) => shopDatas.Contains(offer);

    /// <summary>
    /// A requiredBattleId of 0 or less asks for no battle, while isUsed = false keeps the section
    /// closed whatever the player has finished.
    /// </summary>
    public bool IsNotLocked() => isUsed && (requiredBattleId <= 0 || PlayerFacts.Current.IsBattleFinished(requiredBattleId));

    /// <summary>
    /// The schedule is looked up by the section's own internalId, not by an id of its offers.
    /// </summary>
    public bool IsAvailable() => IsNotLocked() && (!isScheduled || ShopFacts.Current.IsActive(internalId));

    public bool IsShopDataAvailable(ShopData offer) => Contains(offer) && IsAvailable();

    public string GetSectionOfferName() => TextProvider.GetText(sectionOfferNameLoca);

    /// Whether there is nothing to show now.
    public bool IsEmpty() =>
        !shopDatas.Exists(o =>
            (!o.IsScheduled || ShopFacts.Current.IsScheduleRunning(o.SchedulerId))
            && (!o.IsUnlock || ShopFacts.Current.IsUnlockKnown(o.UnlockId))
            && o.IsNotLocked()
            && (!o.IsIAP || ShopFacts.Current.IsIAPActive(o))
        );

    public bool IsScheduled => isScheduled;

    public string GetName() => sectionName;

    public IReadOnlyList<HeaderParam> Headers => headers;
}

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

    /// Instead of locked.
    public bool hide;
    public List<ShopSectionData> sections = [];
    public List<GlobalUnlockCondition> unlockConditions = [];

    /// <summary>
    /// The unlock conditions are tested first, and only they can give HIDDEN: a tab with hide set
    /// whose sections are all empty is still LOCKED. IsEmpty looks at the offers alone, so a tab
    /// can be BASIC while its sections are themselves locked or off schedule.
    /// </summary>
    public State GetState() =>
        unlockConditions.IsLocked()
            ? hide
                ? State.HIDDEN
                : State.LOCKED
            : sections.Exists(s => !s.IsEmpty())
                ? State.BASIC
                : State.LOCKED;

    /// <summary>
    /// Takes the first match in list order, so the order of sections decides when several sell the
    /// same offer.
    /// </summary>
    ShopSectionData? First(Predicate<ShopSectionData> test) => GetState() == State.BASIC ? sections.Find(test) : null;

    /// The section that sells the offer now.
    public ShopSectionData? IsShopDataAvailable(ShopData offer) => First(s => s.IsShopDataAvailable(offer));

    public ShopSectionData? IsShopDataAvailable(ShopData offer, int sectionId) =>
        First(s => s.internalId == sectionId && s.IsShopDataAvailable(offer));

    public ShopSectionData? IsShopSectionAvailable(int sectionId) => First(s => s.internalId == sectionId && s.IsAvailable());
}

/// One shop screen.
public sealed class MenuShopData : DataAsset
{
    /// Where a shop opens: a tab, and sections in it.
    public sealed class ForceSection(int tab, List<int> section)
    {
        public int tab = tab;
        public List<int> section = section;

        public ForceSection()
            : this(-1, []) { }

        public ForceSection(int tab, int section)
            : this(tab, [section]) { }
    }

    public List<TabShopData> tabs = [];
    public ForceSection defaultSection = new();
    public Color bgColor = Color.White;
    public Color sectionBgColor = Color.White;
    public Color sectionHeaderColor = Color.White;
    public Color sectionTimerColor = Color.White;
    public AssetReference? pattern;
}
