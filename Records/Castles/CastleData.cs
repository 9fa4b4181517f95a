using Tarnwick.Engine;

namespace Tarnwick.Records;

public enum CastleBattleType
{
    Standard,
    Elite,
    Boss,
}

[Flags]
public enum CastleBattleTypeFlag
{
    None = 0,
    Standard = 1,
    Elite = 2,
    Boss = 4,
}

/// The coefficients from which the strength of enemies and mercenaries is computed.
public sealed class CastlePowerCoefficient
{
    public int numberOfAverageUnitLevel = 4;
    public float startingPowerCoeff = 1.2f;
    public float standardBattleCoeff = 1;
    public float eliteBattleCoeff = 1.2f;
    public float bossBattleCoeff = 1.5f;

    [Unread]
    public float finalBossBattleCoeff = 2;
    public float mercenaryHireCoeff = 1.2f;
    public float positionIncrementCoeff = 1;
    public float powerRandomRangeCoeff = 3;

    public float GetCoeff(CastleBattleType battle) =>
        battle switch
        {
            CastleBattleType.Standard => standardBattleCoeff,
            CastleBattleType.Elite => eliteBattleCoeff,
            CastleBattleType.Boss => bossBattleCoeff,
            _ => throw new ArgumentOutOfRangeException(nameof(battle)),
        };
}

/// A castle that is climbed floor by floor, with its enemies, mercenaries, chests and blessings.
public sealed class CastleData : RegistryDataObject, IBoostConfig
{
    /// The health that a camp fire restores to living units, in percent.
    public const float Warmth = 30;

    /// The health with which an alchemic circle revives fallen units, in percent.
    public const float Awakening = 50;

    const int cardsToChoose = 3;

    public enum CastleMissionTag
    {
        NONE,
        WEEKLY,
        EVENT_TYPE1,
        EVENT_TYPE2,
    }

    public string castleName = "";

    [Unread]
    public string castleSheetName = "";

    /// Restores the team's health.
    public ItemData? regenUnitsItemData;
    public int freeRegenTimer;
    public CastleMissionTag missionTag;
    public CastleType castleType;
    public ItemData? scoreResourceItem;
    public ItemData? shopResourceItem;

    /// The shop section in which the castle's coin is spent.
    [Unread]
    public ShopSectionData? gachaCoins;

    [AnyNumber]
    public int playerPreviewRange = 2;
    public int playerViewRange = 1;
    public CastlePowerCoefficient powerCoefficients = new();

    [Key("mercenaries")]
    public MetaLootGroupData? mercenariesList;
    public List<Loot> chestLoots = [];

    /// The blessings with which every run starts.
    public List<BlessingData> startingBlessingList = [];

    /// The blessings that can be won.
    public List<BlessingData> blessingList = [];
    public BlessingRateOnBattleData[] blessingRateRules = [];
    public CastleBattleTypeFlag battlesGivingBlessings;

    [Key("floors")]
    public List<CastleFloorData> floorDatas = [];

    public int GetFloorCount() => floorDatas.Count;

    public EventItemData? GetGachaCoin() => shopResourceItem as EventItemData;

    public EventItemData? GetScoreCoin() => scoreResourceItem as EventItemData;

    /// The last floor's record for any number beyond.
    public CastleFloorData GetFloorData(int index) => floorDatas[Math.Min(index, floorDatas.Count - 1)];

    public string GetFloorName(int index) => GetFloorData(index).floorName;

    public CastleBattleData GetCastleBattleData(int floor, CastleBattleType type) => GetFloorData(floor).GetCastleBattleData(type);

    public IReadOnlyCollection<Loot> GetLootsOfBattle(int floor, CastleBattleType type) => GetFloorData(floor).GetLootsOfBattle(type);

    /// Three different blessings; the kind of battle decides their rarities. Empty if such battles give none.
    public List<BlessingData> DrawBlessings(CastleBattleType battle, Random dice)
    {
        if (!battlesGivingBlessings.HasFlag((CastleBattleTypeFlag)(1 << (int)battle)) || blessingList.Count < cardsToChoose)
            return [];
        var rates = (int)battle < blessingRateRules.Length ? blessingRateRules[(int)battle].rateOnBattle : [];
        var left = blessingList.ToList();
        var cards = new List<BlessingData>();
        while (cards.Count < cardsToChoose)
        {
            var number = dice.Next(Math.Max(1, rates.Sum()));
            var rarity = 0;
            while (rarity < rates.Length && (number -= rates[rarity]) >= 0)
                rarity++;
            var choices = left.FindAll(b => (int)b.rarity == rarity);
            if (choices.Count == 0)
                choices = left;
            var card = choices[dice.Next(choices.Count)];
            left.Remove(card);
            cards.Add(card);
        }
        return cards;
    }

    public List<BlessingData> GetStartingBlessings(int eventId) =>
        [.. PlayerFacts.Current.GetScheduledBlessings(BattleModeEnum.CASTLE, eventId), .. startingBlessingList];

    public bool IsUnitBoosted(UnitData unit) => GetStartingBlessings(-1).Exists(b => b.IsBoostedByBlessing(unit));

    public void GetStartingBoost(UnitData unitData, Dictionary<string, BoostData> boostDatas)
    {
        foreach (var blessing in GetStartingBlessings(-1))
            if (blessing.IsBoostedByBlessing(unitData))
                blessing.GetBoostOfBlessing(boostDatas, null);
    }
}

public sealed class CastleBattleData
{
    /// The pool from which enemies are drawn.
    public MetaLootGroupData? units;

    [Key("loots")]
    public List<Loot> lootBattle = [];

    [Key("scene")]
    public AssetReference? battleSceneRef;
    public AssetReference? music;
}
