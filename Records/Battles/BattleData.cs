using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// One battle: its place on the map, its enemies, its price and its rewards.
public sealed class BattleData : RegistryDataObject
{
    public sealed class Enemy
    {
        [Key("unit")]
        public UnitData? unitData;
        public UnitDataType unitDataType;
        public int hp;
        public int attack;
        public int level;
        public int starLevel;
        public EnnemyTypeEnum ennemyType;
        public UnitAIData? ai;
        public float startingHpPercentage = 100;

        /// Added to the skill levels of the unit, but only for the power that is shown.
        [AnyNumber]
        public int skillBonus;
    }

    /// A battle that must be won first. Written as its name, or as an object when three stars are required.
    [Short(nameof(battleV2))]
    public sealed class UnlockCondition
    {
        public int battleId;
        public bool require3Stars;

        [Key("battle")]
        public BattleData? battleV2;

        public BattleData? GetBattle()
        {
            if (battleV2 == null && battleId > 0)
                battleV2 = GameDataManager.Current?.registryBattleData.Find(battleId);
            return battleV2;
        }

        internal int Id => battleV2?.internalId ?? battleId;
    }

    public BattleModeEnum mode;

    /// The region that lists the battle; set by the loader.
    public int regionDataId = -1;
    public BattleNodeEnum.Type nodeType;

    /// The text can contain a place for the node's label.
    public string nameLoca = "";
    public string nodeTextLoca = "";
    public List<Loot> loots = [];
    public List<UnlockCondition> unlockConditions = [];
    public List<Cost> costs = [];
    public BattleModeConfig? battleModeConfig;
    public float initialUltimateGaugeValue;

    /// If this is not 0, every play of the battle gets the same random numbers.
    public int fixedRandomSeedValue;
    public int numUnlockStars;
    public List<BattleScriptData> battleScripts = [];

    [Key("scene")]
    public AssetReference? battleSceneRef;
    public AssetReference? music;
    public int enemyTeamSlotIndex;
    public Enemy enemy1 = new();
    public Enemy enemy2 = new();
    public Enemy enemy3 = new();
    public Enemy enemy4 = new();
    public Restriction restrictions = new();

    bool nodeTextRequiresLoca;
    bool nodeTextRequiresLocaCheckDone;

    public bool HasRestrictions => restrictions.IsNotEmpty;

    public AssetReference? SceneAssetRef
    {
        get => battleSceneRef;
        set => battleSceneRef = value;
    }

    public bool IsEventMode() => mode is BattleModeEnum.FARMING or BattleModeEnum.SPECIAL;

    public List<FilterData> GetRestrictionsFilter(Restriction restriction) =>
        Restriction.Substract(restrictions, restriction).GetRestrictionsFilter();

    /// The label on the map. A label of digits only is the key of a text.
    public string GetNodeText()
    {
        if (!nodeTextRequiresLocaCheckDone)
            (nodeTextRequiresLoca, nodeTextRequiresLocaCheckDone) = (nodeTextLoca.Length > 0 && nodeTextLoca.All(char.IsDigit), true);
        return nodeTextRequiresLoca ? TextProvider.GetText(nodeTextLoca) : nodeTextLoca;
    }

    public string GetNameLoca() => TextProvider.GetText(nameLoca, GetNodeText());

    /// Always four entries; empty places included.
    public IReadOnlyList<Enemy> GetEnemyList() => [enemy1, enemy2, enemy3, enemy4];

    public List<Loot> GetFeaturedLoots(bool includeFirstLoot) => loots.FindAll(l => l.featured && (includeFirstLoot || !l.isFirstLoot));

    public UnlockCondition? GetUnlockConditionWithBattleData(BattleData battle) => unlockConditions.Find(c => c.Id == battle.internalId);

    public InstantModeConfig? GetInstantModeConfig() => battleModeConfig as InstantModeConfig;

    /// The classes that do best against the enemies, without repetitions.
    public List<ClassData> GetRecommendedClass()
    {
        var best = new List<ClassData>();
        foreach (var enemy in GetEnemyList())
            if (
                enemy.unitData != null
                && GameDataManager.Current?.defaultBattleConfig?.GetBestClassAgainst(enemy.unitData.classMask) is { } found
                && !best.Contains(found)
            )
                best.Add(found);
        return best;
    }

    /// For battles that change the enemies and the scene.
    public BattleData Copy() => (BattleData)MemberwiseClone();

    /// For battles against another team of heroes.
    public void SetEnemies(IReadOnlyList<PlayableUnitConfig> units)
    {
        enemy1 = At(0);
        enemy2 = At(1);
        enemy3 = At(2);
        enemy4 = At(3);

        Enemy At(int place) =>
            place >= units.Count
                ? new()
                : new()
                {
                    unitDataType = UnitDataType.PLAYABLE,
                    starLevel = units[place].star,
                    level = units[place].GetLevel(),
                    unitData = units[place].unitData,
                    startingHpPercentage = units[place].startingHpPercentage,
                };
    }
}
