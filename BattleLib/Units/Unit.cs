namespace BattleLib;

/// A unit: its hit points, its actions in this turn and its effects, which are always asked in list order.
public partial class Unit
{
    public readonly List<SkillEffect> attachedSkillEffects = [];

    /// Cooldowns of the skills that the unit has lost by a transformation, by `modelRefId`.
    readonly Dictionary<int, int> recordedSkillsCD = [];
    public readonly Player player;
    public UnitSlot unitSlot = null!;

    /// Differs from <see cref="baseUnitConfig"/> while the unit is transformed.
    public UnitConfig unitConfig;
    public UnitConfig baseUnitConfig;
    public float currentHp;
    public bool hasPlayed;
    public bool hasAssisted;

    /// Stays on the field when it is dead.
    public bool canBeSkeleton = true;
    public int nbAllowedActionsThisTurn;
    public UnitTypeFlag typeFlags;
    public Unit? lastTarget;
    public object? clientRef;

    public event Action? OnUnitDeathEvent;
    public event Action? OnUnitResurrectEvent;

    public Unit(Player player, UnitConfig unitConfig)
    {
        this.player = player;
        this.unitConfig = baseUnitConfig = unitConfig;
        currentHp = GetTotalStats().startingHp;
        typeFlags = unitConfig.typeFlags;
    }

    /// Resets the object for a summoned unit that replaces a dead one.
    public void Reset(UnitConfig config)
    {
        baseUnitConfig = config;
        ChangeUnitConfig(null);
        canBeSkeleton = true;
        currentHp = GetTotalStats().startingHp;
        while (attachedSkillEffects.Count > 0)
            RemoveSkillEffect(attachedSkillEffects[^1]);
        if (unitAI != baseUnitAI)
            SetAI(null);
        baseUnitAI = null;
        recordedSkillsCD.Clear();
        typeFlags = config.typeFlags;
    }

    /// Transforms the unit, or restores its own configuration if the argument is null. Skills that both configurations have keep their
    /// cooldowns.
    public void ChangeUnitConfig(UnitConfig? config)
    {
        RecordCooldowns(unitConfig);
        unitConfig = config ?? baseUnitConfig;
        for (var i = 0; i < attachedSkillEffects.Count; i++)
            attachedSkillEffects[i].OnUnitBaseStatChanged();
        if (unitConfig != baseUnitConfig)
            RecallCooldowns(unitConfig);
        SetAdditionalStatsUpdated();
    }

    void RecordCooldowns(UnitConfig config)
    {
        ForEachSkill(config, skill => recordedSkillsCD[skill.modelRefId] = skill.currentCooldownValue);
    }

    void RecallCooldowns(UnitConfig config)
    {
        ForEachSkill(config, skill =>
            skill.currentCooldownValue = recordedSkillsCD.GetValueOrDefault(skill.modelRefId, skill.currentCooldownValue)
        );
    }

    static void ForEachSkill(UnitConfig config, Action<Skill> action)
    {
        foreach (var skill in config.actionSkills)
            if (skill != null)
                action(skill);
        if (config.ultimateSkill != null)
            action(config.ultimateSkill);
        foreach (var skill in config.passiveSkills)
            if (skill != null)
                action(skill);
    }

    public uint GetClassMask() => unitConfig.classMask;

    public uint GetRaceMask() => unitConfig.raceMask;

    public string GetNameReference() => unitConfig.nameReference;

    public void SetIsSummon(bool isSummon) => typeFlags = isSummon ? typeFlags | UnitTypeFlag.SUMMON : typeFlags & ~UnitTypeFlag.SUMMON;

    public bool IsSummon() => (typeFlags & UnitTypeFlag.SUMMON) != 0;

    public bool IsOwned() => (typeFlags & UnitTypeFlag.OWNED) != 0;

    public bool IsMercenary() => (typeFlags & UnitTypeFlag.MERCENARY) != 0;
}
