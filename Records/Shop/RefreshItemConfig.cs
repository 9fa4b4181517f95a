namespace Tarnwick.Records;

/// An item that refills by itself and can be refilled for a price that rises within a window of time.
public sealed class RefreshItemConfig : RegistryDataObject
{
    public ItemData item = null!;

    /// The price of the first, second, third … refill. After the last it stays.
    public List<Cost.List> costs = [];
    public int limit = 10;

    /// Minutes after which the price begins anew.
    public int refresh = 10;

    public ItemData Item => item;
    public int Limit => limit;
    public long Refresh => unchecked(refresh * 60_000);

    public List<Cost> GetCosts(int attempt) => costs[Math.Min(costs.Count - 1, attempt)].costs;
}

/// How often the player has refilled each item in its current window.
public sealed class RefreshItemManager
{
    public sealed class State
    {
        /// Server milliseconds.
        public long startTime;
        public int count;
    }

    public Dictionary<int, State> stateMap = [];

    public void Init(RefreshItemManager? other) => stateMap = other?.stateMap ?? stateMap;

    public void Update(RefreshItemManager? other)
    {
        if (other?.stateMap is { } map)
            stateMap = map;
        else
            stateMap.Clear();
    }

    public void Update(int id, State? state)
    {
        if (state != null)
            stateMap[id] = state;
        else
            stateMap.Remove(id);
    }
}

/// What comes on top of a purchase in the store.
public sealed class IapRewardData : RegistryDataObject
{
    public enum IapTriggerRule
    {
        IAP_DROP_RULE_ANY,
        IAP_DROP_RULE_ANY_PURCHASE_COUNT,
        IAP_DROP_RULE_ANY_IN_LIST_PURCHASE_COUNT,
    }

    public enum IapTriggerDuration
    {
        IAP_DROP_DURATION_FOREVER,
        IAP_DROP_DURATION_EVENT_GROUP,
    }

    public sealed class RuleCompletion
    {
        public IapTriggerRule rule;
        public List<int> parameters = [];
    }

    public sealed class RuleDuration
    {
        public IapTriggerDuration duration;
        public List<int> parameters = [];
    }

    public List<RuleCompletion> ruleCompletion = [];
    public RuleDuration ruleDuration = new();
    public List<Loot> loots = [];
    public InboxNotificationData? notification;
    public List<GlobalUnlockCondition> unlockConditions = [];

    /// The reward that comes before this one.
    public int previousTriggerId = -1;
    public Engine.AssetReference? button;
    public Engine.AssetReference? popupReference;
    public PlayableUnitData? shownUnit;
    public string popupTitleLoca = "";
    public string popupDescriptionLoca = "";
    public int menuShopId;
    public MenuShopData.ForceSection? section;

    public bool IsUnlocked() => !unlockConditions.IsLocked();
}
