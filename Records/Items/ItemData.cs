using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// Something that a player can own, earn or spend. Type and number together identify an item.
public abstract class ItemData(ItemType itemType) : RegistryDataObject
{
    /// What an item can be converted into: gear into dust, potions into energy.
    public sealed class Conversion
    {
        public enum Type
        {
            CRUSH,
            ENERGY,
            NONE,
        }

        public Type type = Type.NONE;
        public ItemData? item;

        /// The quantity of <see cref="item"/> for one.
        public int amount = 1;
    }

    [NotContent]
    public ItemType itemType = itemType;

    /// Hidden in rewards and prices.
    public bool hide;

    /// The cell keeps glowing after its first animation.
    public bool fx;
    public string nameLoca = "";
    public string descriptionLoca = "";

    /// The item's icon within texts.
    public string txtSprite = "";

    [Key("icon")]
    public AssetReference? iconRef;
    public Rarity rarity = Rarity.RARE;
    public Conversion conversion = new();

    public virtual bool IsHidden => hide;
    public virtual Rarity Rarity => rarity;
    public bool CanBeCrushed => conversion is { type: Conversion.Type.CRUSH, item: not null, amount: > 0 };

    public virtual long GetQuantity() => PlayerFacts.Current.GetQuantityOfItem(itemType, internalId);

    public virtual bool IconHasOutline() => false;
}

public sealed class EmptyItemData() : ItemData(ItemType.EMPTY)
{
    public override bool IsHidden => true;
}

public class CurrencyItemData : ItemData
{
    public CurrencyEnum currencyType;

    public CurrencyItemData()
        : this(ItemType.CURRENCY) { }

    protected CurrencyItemData(ItemType type)
        : base(type) { }

    public override long GetQuantity() => PlayerFacts.Current.GetCurrency(currencyType);
}

/// Raises the limit of a currency.
public sealed class MaxCurrencyItemData() : CurrencyItemData(ItemType.MAX_CURRENCY)
{
    public int addedMaxValue;
}

public sealed class ShopItemData() : ItemData(ItemType.SHOP)
{
    public ShopData? shopData;
}

public sealed class FeatureUnlockItemData() : ItemData(ItemType.FEATURE_UNLOCK)
{
    [Unread]
    public FeatureEnum featureType;
}

/// A shard of a hero, with the hero's rarity.
public class ShardItemData : ItemData
{
    [Key("hero")]
    public PlayableUnitData? playableUnitDataV2;
    public int playableUnitDataId;

    public ShardItemData()
        : this(ItemType.SHARD) { }

    protected ShardItemData(ItemType type)
        : base(type) => fx = true;

    public override Rarity Rarity => GetPlayableUnitData()?.rarity ?? Rarity.COMMON;

    public PlayableUnitData? GetPlayableUnitData()
    {
        if (playableUnitDataV2 == null && playableUnitDataId > 0)
            playableUnitDataV2 = GameDataManager.Current?.GetPlayableUnitDataList().GetValueOrDefault(playableUnitDataId);
        return playableUnitDataV2;
    }
}

public sealed class UnitItemData() : ShardItemData(ItemType.UNIT);

public sealed class MinigameItemData() : ItemData(ItemType.MINIGAME);

public sealed class MissionChestItemData() : ItemData(ItemType.MISSIONCHEST);

/// Coins and points that exist only during an event.
public sealed class EventItemData() : ItemData(ItemType.EVENT)
{
    public bool isCoin;
    public bool isScore;
}

public sealed class UnlockedItem() : ItemData(ItemType.UNLOCK)
{
    public override bool IsHidden => true;
}

/// Grants the idle rewards of some hours at once.
public sealed class IdleHoursItem : ItemData
{
    public ItemData? resources;

    public IdleHoursItem()
        : base(ItemType.IDLE_HOURS) => fx = true;

    /// The yield of some hours. Without towers it is that of one tower.
    public long GetYield(int towers, long hours) =>
        resources != null
        && GameDataManager
            .Current?.GetJsonGameData<IdleModeLootData>(JsonGameDataType.IDLE_MODE)
            ?.GetIdleModeLoot(Math.Max(1, towers))
            ?.GetLoot((int)resources.itemType, resources.internalId)
            is { } loot
            ? (long)(TimeUnit.GetNumCycles(hours * TimeUnit.HOUR_IN_MS, loot.timeUnit) * loot.quantity)
            : 0;
}

public sealed class ModeLootData() : ItemData(ItemType.MODE);
