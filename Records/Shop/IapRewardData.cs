/*
 * Describes a bonus for store purchases: its rules, its loot, and what its button and popup show.
 * Apart from IsUnlocked it only holds data.
 */
namespace Tarnwick.Records;

/// A bonus for purchases in the store.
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

    /// <summary>
    /// Each rule carries its own numbers in parameters, next to the rule that gives them their
    /// meaning.
    /// </summary>
    public List<RuleCompletion> ruleCompletion = [];

    [Unread]
    public RuleDuration ruleDuration = new();
    public List<Loot> loots = [];
    public InboxNotificationData? notification;
    public List<GlobalUnlockCondition> unlockConditions = [];

    /// The reward that must be received before this one.
    public int previousTriggerId = -1;
    public Engine.AssetReference? button;
    public Engine.AssetReference? popupReference;
    public PlayableUnitData? shownUnit;
    public string popupTitleLoca = "";
    public string popupDescriptionLoca = "";
    public int menuShopId;
    public MenuShopData.ForceSection? section;

    /// <summary>
    /// Answers only for unlockConditions and the current player; the purchase rules and
    /// previousTriggerId are not considered, so a caller has to check them separately.
    /// </summary>
    public bool IsUnlocked() => !unlockConditions.IsLocked();
}
