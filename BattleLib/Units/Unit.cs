namespace Tarnwick.BattleLib;

/// One fighter: its configuration, hit points, attached effects and AIs. Split by subject: health, effects, the chains
/// through which effects shape values, skills, and AI stand in files of their own.
public partial class Unit
{
    public event Action? OnUnitDeathEvent;
    public event Action? OnUnitResurrectEvent;

    /// In force now; another one while the unit is transformed.
    public UnitConfig unitConfig = null!;
    public UnitConfig baseUnitConfig;
    public UnitSlot unitSlot = null!;
    public readonly Player player;
    public object? clientRef;
    /// A dead unit may stay in its slot.
    public bool canBeSkeleton = true;
    public UnitTypeFlag typeFlags;

    UnitStats additionalStats = new();
    UnitStats totalStats = new();
    bool unitStatDirty = true;

    public Unit(Player player, UnitConfig unitConfig)
    {
        this.player = player;
        baseUnitConfig = unitConfig;
        ChangeUnitConfig(null);
        currentHp = GetTotalStats().startingHp;
        typeFlags = unitConfig.typeFlags;
    }

    /// The unit becomes a new one: a summon that takes the place of a fallen unit.
    public void Reset(UnitConfig unitConfig)
    {
        baseUnitConfig = unitConfig;
        additionalStats = new();
        ChangeUnitConfig(null);
        UpdateUnitStats();
        canBeSkeleton = true;
        currentHp = totalStats.startingHp;
        while (attachedSkillEffects.Count > 0) RemoveSkillEffect(attachedSkillEffects[^1]);
        if (unitAI != baseUnitAI) SetAI(null);
        baseUnitAI = null;
        recordedSkillsCD.Clear();
        typeFlags = unitConfig.typeFlags;
    }

    /// Transforms the unit, or turns it back without a configuration. Cooldowns of skills that both forms share go on.
    public void ChangeUnitConfig(UnitConfig? config)
    {
        if (unitConfig != null) RecordCooldowns(AllSkills(unitConfig));

        unitConfig = config ?? baseUnitConfig;
        for (int i = 0; i < attachedSkillEffects.Count; i++) attachedSkillEffects[i].OnUnitBaseStatChanged();

        if (unitConfig != baseUnitConfig) TakeRecordedCooldowns(AllSkills(unitConfig));
        SetAdditionalStatsUpdated();
    }

    public void SetIsSummon(bool value) => typeFlags = value ? typeFlags | UnitTypeFlag.SUMMON : typeFlags & ~UnitTypeFlag.SUMMON;
    public bool IsSummon() => (typeFlags & UnitTypeFlag.SUMMON) != 0;
    public bool IsOwned() => (typeFlags & UnitTypeFlag.OWNED) != 0;
    public bool IsMercenary() => (typeFlags & UnitTypeFlag.MERCENARY) != 0;
    public void SetBeSkeleton(bool value) => canBeSkeleton = value;
    public bool CanBeSkeleton() => canBeSkeleton;
    public void SetClientRef(object? value) => clientRef = value;
    public object? GetClientReference() => clientRef;
    public void SetUnitSlot(UnitSlot slot) => unitSlot = slot;
    public UnitSlot GetUnitSlot() => unitSlot;
    public Player GetPlayer() => player;
    public UnitConfig GetUnitConfig() => unitConfig;
    public UnitConfig GetBaseUnitConfig() => baseUnitConfig;
    public uint GetClassMask() => unitConfig.classMask;
    public uint GetRaceMask() => unitConfig.raceMask;
    public string GetNameReference() => unitConfig.nameReference;

    public UnitStats GetBaseStats() => unitConfig.baseStats;

    public UnitStats GetAdditionalStats()
    {
        if (unitStatDirty) UpdateUnitStats();
        return additionalStats;
    }

    public UnitStats GetTotalStats()
    {
        if (unitStatDirty) UpdateUnitStats();
        return totalStats;
    }

    public void SetAdditionalStatsUpdated() => unitStatDirty = true;

    /// An effect may ask for the stats while it helps to compute them: it then sees the last finished ones.
    public void UpdateUnitStats()
    {
        unitStatDirty = false;
        var additional = new UnitStats();
        var baseStats = GetBaseStats();
        foreach (var effect in attachedSkillEffects) effect.CalulateStats(additional, baseStats);
        additionalStats = additional;
        totalStats = baseStats + additional;
    }

    public float GetElementalModifier(Unit target) => player.battle.GetElementalModifier(this, target);
}
