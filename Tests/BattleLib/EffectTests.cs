/*
 * Checks the effects of the battle library one family at a time, by attaching effects to units and
 * comparing hit points, attack, actions or lists of effects with fixed numbers. Each test starts
 * from a small battle whose first turn has begun, and builds a field of its own where other units
 * or rules are needed. Effects get onto a unit either by direct attachment, which passes over the
 * skill, or by calculating a skill between two slots. Turns are then ended and started by hand,
 * because many effects act, count again or run out only at those moments.
 */
using BattleLib;
using Tarnwick.Battles;
using Xunit;
using static BattleLib.SkillEffectType;
using static Tarnwick.Tests.Battles.Field;

namespace Tarnwick.Tests.Battles;

/// Each family of effects, with numbers calculated by hand.
public sealed class EffectTests
{
    /// <summary>
    /// The test framework creates the class anew for each test case, so wounds and effects on these
    /// units never reach another case. L and R pick a unit of the left or right side, the first one
    /// when no index is given.
    /// </summary>
    readonly Field field = new([Fighter(), Fighter(), Fighter()], [Fighter(), Fighter()]);

    /// <summary>
    /// Starts the turn here because the tests expect a running battle. Those that build another
    /// field start its turn themselves where it matters.
    /// </summary>
    public EffectTests() => field.battle.StartTurn();

    /// <summary>
    /// Lets the first enemy hit the target, or the first unit on the left if none is named, and
    /// returns the value that the result reports for its only effect. Tests that care about what
    /// was really lost read the hit points afterwards instead.
    /// </summary>
    float HitFor(float damage, SkillEffectFlags flags = SkillEffectFlags.None, Unit? target = null)
    {
        // A new skill is made for each hit, so no cooldown is carried from one hit to the next.
        var skill = new Skill(9, [Effect(Damage, hard: damage, flags: flags)]) { skillType = SkillType.ActionC };
        var result = skill.CalculateEffect(field.R().unitSlot, (target ?? field.L()).unitSlot);
        return result.unitEffects[0].skillEffectResults[0]!.value;
    }

    /// The main line of each scene in the showcase.
    const string Outcomes = """
        Damage: Wolf takes 20 damage, 80 of 100 left
        Heal: Wren is healed by 10, now 80 of 100
        AttackModifier: Wolf takes 30 damage, 70 of 100 left
        Regen: Wren regains 5 (1 turn), now 75 of 100
        Poison: Wolf loses 7 to Poison (1 turn), 93 of 100 left
        Resurrect: Pip comes back to life with 30, now 20 of 20
        Taunt: Wolf uses Strike on Wren
        Shield: Wren takes 20 damage, 15 of it in vain, 65 of 100 left
        Drain: Wren gains 10, now 80 of 100
        Bomb: Wolf loses 40 to a bomb, 60 of 100 left
        HpBuff: Wren has +20 maximum hit points (2 turns), now 84 of 120
        Energize: Wren has +1 actions this turn (1 turn)
        Stun: Wolf can do nothing
        ReceivedDamageModifier: Wolf takes 31 damage, 69 of 100 left
        Assist: Wolf takes 5 damage, 95 of 100 left
        LockActions: Wolf can do nothing
        CategoryChanceModifier: Wren escapes Damage thanks to CategoryChanceModifier of Wolf
        CategoryResistanceModifier: Wren escapes Damage thanks to CategoryResistanceModifier of Wren
        EffectTypeChanceModifier: Wren escapes Damage thanks to EffectTypeChanceModifier of Wolf
        EffectTypeResistanceModifier: Wren escapes Damage thanks to EffectTypeResistanceModifier of Wren
        Undying: Wren takes 20 damage, 10 of it in vain, 60 of 100 left
        DispelCategory: Regen is taken off Wolf
        DispelType: Regen is taken off Wolf
        Counter: Wolf takes 20 damage, 80 of 100 left
        CounterEffectType: Wolf takes 20 damage, 80 of 100 left
        AddEffects: Wolf takes 20 damage, 60 of 100 left
        Polymorph: Guest is turned into Guest, -50 hit points (2 turns), 50 of 50 left
        SteppedPassive: Wren stands at step 1 (3 turns)
        PreventTargeting: Wolf uses Strike on Wren
        ForcedAI: Wolf uses Strike on Tilda, driven by ForcedAI
        ReactionOnCondition: Wren answers with Strike at Wolf
        InflictedDamageModifier: Wolf takes 40 damage, 60 of 100 left
        LaunchSkillOnAllyDeath: Wolf takes 20 damage, 80 of 100 left
        StatBoostOnAllyCount: Wolf takes 40 damage, 60 of 100 left
        ReceivedHealModifier: Wren is healed by 10, now 80 of 100
        LaunchSkillOnEnemyDeath: Wren is healed by 5, now 75 of 100
        ReverseTaunt: Tilda uses Strike on Wolf
        Burn: Wolf loses 7 to Burn (1 turn), 93 of 100 left
        GaugeModifier: Wren changes the gauge by +5
        GaugeBuff: Wren uses Strike on Wolf (+2 energy)
        DodgeAll: Wren escapes Damage thanks to DodgeAll of Wren
        Fear: but is stopped by Fear
        Steal: Regen is taken off Wolf
        Invocation: Guest appears
        Freeze: Wolf takes 30 damage, 70 of 100 left
        StatChangeOnUnitCount: Wolf takes 40 damage, 60 of 100 left
        StatChangeOnBlessingBattleCount: Wolf takes 40 damage, 60 of 100 left
        StatChangeOnBlessingRarityCount: Wolf takes 35 damage, 65 of 100 left
        ReceivedDamageModifierOnCurrentEnemyCount: Wolf takes 50 damage, 50 of 100 left
        """;

    /// <summary>
    /// Guards the table above in both directions: a type without a line, a line without a type and
    /// a changed outcome all fail. A type listed twice fails as well, since the dictionary refuses
    /// a second key.
    /// </summary>
    [Fact]
    public void The_showcase_has_a_scene_for_every_type_in_use()
    {
        // The two deprecated types are the only ones that may lack a scene. A new member of the
        // enum needs a line in the table and a scene.
        var live = Enum.GetValues<SkillEffectType>().Except([DefenseBuffDeprecated, MagBuffDeprecated]).Select(type => type.ToString());
        // Splits at the first colon only, so an outcome may contain another one.
        var outcomes = Outcomes.Split('\n').Select(line => line.Split(": ", 2)).ToDictionary(parts => parts[0], parts => parts[1]);
        Assert.Equal(live.Order(), outcomes.Keys.Order());
        foreach (var (type, outcome) in outcomes)
        {
            // The scene may tell more than this line, so the outcome is looked for as a whole line
            // with its indentation of two spaces and its line end. Without the line end, a longer
            // sentence that starts the same way would pass too.
            var text = new StringWriter();
            Showcase.Tell(Enum.Parse<SkillEffectType>(type), text);
            Assert.Contains($"  {outcome}\n", text.ToString());
        }
    }

    /// <summary>
    /// The hit is 100 in each case. A share of 0.2 makes 120 and then 120.24, which counts as 121.
    /// A flat -30 leaves 70 unless the hit ignores mitigations, and the modifier's own flag
    /// CannotByPass takes that privilege away again.
    /// </summary>
    [Theory]
    [InlineData(0, 0.2f, SkillEffectFlags.None, 121)] // a fifth more, then a fifth of a percent of that
    [InlineData(0, -1.5f, SkillEffectFlags.None, 1)] // at least 1 damage remains
    [InlineData(-30, 0, SkillEffectFlags.None, 70)]
    [InlineData(-30, 0, SkillEffectFlags.IgnoreMitigations, 100)]
    [InlineData(-30, 0, SkillEffectFlags.IgnoreMitigations, 70, SkillEffectFlags.CannotByPass)]
    [InlineData(-300, 0, SkillEffectFlags.None, 1)]
    public void A_modifier_of_received_damage_counts_in_both_chains(
        float flat,
        float share,
        SkillEffectFlags flags,
        float expected,
        SkillEffectFlags own = SkillEffectFlags.None
    )
    {
        // The flat part travels in the hard value and the share in the secondary value. The flags
        // given here belong to the modifier, those given to HitFor belong to the hit.
        field.Attach(field.L(), Effect(ReceivedDamageModifier, hard: flat, second: share, turns: 3, flags: own));
        Assert.Equal(expected, HitFor(100, flags));
    }

    /// The value is 12.5, which is five eighths of the sender's attack. Both units have 50 of 100 hit points.
    [Theory]
    [InlineData(Damage, 37, 50)]
    [InlineData(Heal, 63, 50)]
    [InlineData(Drain, 37, 57)] // half of 13 is healed
    [InlineData(Poison, 38, 50)]
    [InlineData(Bomb, 38, 50)]
    [InlineData(Regen, 63, 50)]
    [InlineData(Shield, 43, 50)] // against a hit of 20
    [InlineData(Undying, 13, 50)] // against a hit of 200
    [InlineData(ReceivedDamageModifier, 17, 50)] // 20 and 13
    [InlineData(ReceivedHealModifier, 83, 50)]
    public void Fractions_are_rounded_in_hits_and_heals_and_cut_in_later_losses(SkillEffectType type, float hp, float sendersHp)
    {
        // The receiver has an attack of 8 and the sender one of 20, so 0.625 gives 12.5 only by
        // the sender's attack. By the receiver's it would be 5, and each expected number would be
        // missed.
        var duel = new Field([Fighter(attack: 8)], [Fighter()]);
        var (unit, sender) = (duel.L(), duel.R());
        duel.battle.StartTurn();
        // Both start at half, which leaves room for gains as well as losses. At full health a heal
        // or a drain would show nothing.
        unit.AddHp(-50);
        sender.AddHp(-50);
        void Use(SkillEffectData data) => Skill(SkillType.ActionA, data).CalculateEffect(sender.unitSlot, unit.unitSlot);
        // Only a drain needs the secondary value, as the part of the damage that heals the sender:
        // 13 × 0.5 is 6.5, which counts as 7. Effects that act at once get no duration, the others
        // get a single turn.
        Use(Effect(type, dynamic: 0.625f, second: type == Drain ? 0.5f : 0, turns: type.Facts()!.IsInstant ? 0 : 1));
        // These three change nothing by themselves, so a hit has to show their value. The hit of
        // 20 loses 13 to the shield and takes 7, which leaves 43, while the modifier raises it to
        // 33, which leaves 17. Undying needs a hit that would surely kill.
        if (type is Shield or Undying or ReceivedDamageModifier)
            Use(Effect(Damage, hard: type == Undying ? 200 : 20));
        // The bonus on heals shows only when something heals: 20 and 12.5 count as 33, so 50
        // becomes 83.
        if (type == ReceivedHealModifier)
            Use(Effect(Heal, hard: 20));
        // Plays a whole round, because poison and bomb take their toll when a turn ends and
        // regeneration comes when one starts. The instant effects have already done their work and
        // must not change in the meantime.
        duel.battle.EndTurn(duel.left);
        duel.battle.StartTurn();
        duel.battle.EndTurn(duel.right);
        duel.battle.StartTurn();
        Assert.Equal((hp, sendersHp), (unit.currentHp, sender.currentHp));
    }

    /// Two effects of the same kind, each with half or twice the value, and a hit or heal of 40.
    [Theory]
    [InlineData(InflictedDamageModifier, 2, 0, 160)] // one after the other
    [InlineData(ReceivedDamageModifier, 0, 0.5f, 82)] // each by its share of the 40, and half a percent in the end
    [InlineData(Freeze, 0, 50, 80)]
    [InlineData(ReceivedHealModifier, 0, -0.25f, 20)]
    [InlineData(Shield, 15, 0, 10)]
    [InlineData(EffectTypeChanceModifier, (int)Damage, -0.5f, 0)] // no chance is left
    [InlineData(EffectTypeResistanceModifier, (int)Damage, 0.5f, 0)]
    public void Two_effects_of_the_same_kind_add_up(SkillEffectType type, float value, float share, float expected)
    {
        // With 1000 hit points, and 500 of them left, neither death nor a full bar can cut the
        // result short.
        var duel = new Field([Fighter(1000)], [Fighter(1000)]);
        var (unit, enemy) = (duel.L(), duel.R());
        unit.AddHp(-500);
        for (var i = 0; i < 2; i++)
        {
            // Without Stackable the second effect would take the place of the first instead of
            // standing beside it.
            var data = Effect(type, hard: value, second: share, turns: 3, flags: SkillEffectFlags.Stackable);
            // This modifier takes its factor from the dynamic value, so the number is moved there:
            // 40 × 2 × 2 is 160.
            if (type == InflictedDamageModifier)
                (data.hardValue, data.dynamicValue) = (0, value);
            // What is dealt and the chance of success are changed on the attacker, everything else
            // on the one who is hit or healed.
            duel.Attach(type is InflictedDamageModifier or EffectTypeChanceModifier ? enemy : unit, data);
        }
        // The hit or heal of 40 meets both effects. Two shields of 15 let 10 through, and two cuts
        // of a quarter on a heal are summed to a half, which gives 20 and not the 22.5 of one cut
        // after the other.
        var effect = type == ReceivedHealModifier ? Heal : Damage;
        Skill(SkillType.ActionA, Effect(effect, hard: 40)).CalculateEffect(enemy.unitSlot, unit.unitSlot);
        // Heals move the hit points up and hits move them down, so only the distance from 500 is
        // compared.
        Assert.Equal(expected, Math.Abs(unit.currentHp - 500));
    }

    /// <summary>
    /// Half of each 20 is lost to the curse: 50 plus 10 from the regeneration and 10 from the heal
    /// make 70. With IgnoreMitigations on both, the full 20 and 20 make 90.
    /// </summary>
    [Theory]
    [InlineData(SkillEffectFlags.None, 70)]
    [InlineData(SkillEffectFlags.IgnoreMitigations, 90)]
    public void A_curse_on_heals_also_weakens_regeneration(SkillEffectFlags flags, float hp)
    {
        field.L().AddHp(-50);
        // The unit is its own sender here, so the regeneration is its attack of 20 times 1.
        field.Attach(field.L(), Effect(Regen, dynamic: 1, turns: 3, flags: flags), field.L());
        field.Attach(field.L(), Effect(ReceivedHealModifier, second: -0.5f, turns: 3));
        // Starting a turn is what makes the regeneration act. The heal that follows is a separate
        // skill.
        field.battle.StartTurn();
        Skill(SkillType.ActionB, Effect(Heal, SkillEffectTarget.Self, hard: 20, flags: flags)).CalculateEffect(field.L().unitSlot, null);
        Assert.Equal(hp, field.L().currentHp);
        // It follows the attack of its sender.
        field.Attach(field.L(), Effect(AttackModifier, hard: -20, turns: 3));
        // The attack is now 0, so this tick brings nothing and the hit points stay as they were. A
        // value fixed when the effect was attached would still heal.
        field.battle.StartTurn();
        Assert.Equal(hp, field.L().currentHp);
    }

    [Theory]
    [InlineData(30, 20, 100)]
    [InlineData(60, 0, 90)]
    public void A_shield_absorbs_before_hit_points(int hit, int shieldLeft, int hp)
    {
        // The strength of 49.2 counts as 50. A hit of 30 therefore leaves 20 of it, and a hit of
        // 60 breaks it and takes the last 10 from the unit.
        field.Attach(field.L(), Effect(Shield, hard: 49.2f, turns: 3));
        HitFor(hit, SkillEffectFlags.NeutralDamage);
        Assert.Equal(hp, field.L().currentHp);
        // A broken shield is gone from the list, which is read as a strength of 0.
        Assert.Equal(shieldLeft, field.L().attachedSkillEffects.OfType<SkillEffectShield>().FirstOrDefault()?.GetRemainingStrength() ?? 0);
        // A hit that ignores mitigations goes past the shield, even where 20 of its strength are
        // left, and takes its 5 in full.
        HitFor(5, SkillEffectFlags.IgnoreMitigations);
        Assert.Equal(hp - 5, field.L().currentHp);
    }

    /// <summary>
    /// The hit is 100 unless the case names another. The last case stays above the floor, 40 less
    /// 10, and shows that Undying does not touch ordinary damage. IgnoreMitigations does not get
    /// past the floor, only BypassUndying does.
    /// </summary>
    [Theory]
    [InlineData(40, 1, SkillEffectFlags.None, 1)]
    [InlineData(60, 100, SkillEffectFlags.None, 60)] // already below the floor: no damage
    [InlineData(40, 1, SkillEffectFlags.IgnoreMitigations, 1)]
    [InlineData(40, 1, SkillEffectFlags.BypassUndying, 0)]
    [InlineData(40, 1, SkillEffectFlags.None, 30, 10)]
    public void Undying_keeps_its_bearer_at_the_floor(int hp, float floor, SkillEffectFlags flags, int left, float hit = 100)
    {
        // Turns the wanted hit points into a loss from the full 100: for 40 it takes 60 away.
        field.L().AddHp(hp - 100);
        field.Attach(field.L(), Effect(Undying, hard: floor, turns: 3));
        HitFor(hit, flags);
        Assert.Equal(left, field.L().currentHp);
    }

    /// <summary>
    /// Gaining and losing a maximum are treated differently: 50 of 100 becomes 60 of 120, the same
    /// half, but on the way back the hit points are only capped.
    /// </summary>
    [Fact]
    public void More_maximum_hit_points_keep_the_share_of_health_and_their_loss_cuts_only_what_is_above()
    {
        var unit = field.L();
        unit.AddHp(-50);
        field.Attach(unit, Effect(HpBuff, hard: 20, turns: 3));
        Assert.Equal((60, 120), (unit.currentHp, unit.GetTotalStats().hp));
        // Brings the unit to 115 of 120. When the bonus ends this is cut to 100, whereas keeping
        // the share would leave about 96.
        unit.AddHp(55);
        unit.RemoveSkillEffect(unit.attachedSkillEffects[0]);
        Assert.Equal((100, 100), (unit.currentHp, unit.GetTotalStats().hp));
        // Nobody dies of it.
        field.Attach(unit, Effect(HpBuff, hard: -100, turns: 3));
        Assert.Equal(1, unit.currentHp);
    }

    /// <summary>
    /// Effects of different types stand side by side, while a new one of the same type takes over
    /// even if it is weaker and shorter.
    /// </summary>
    [Fact]
    public void A_poison_and_a_burn_tick_side_by_side_and_a_weaker_poison_replaces_a_stronger_one()
    {
        field.Attach(field.L(), Effect(Poison, hard: 10, turns: 2), field.R());
        field.Attach(field.L(), Effect(Burn, hard: 5, turns: 2), field.R());
        field.Attach(field.L(), Effect(Poison, hard: 3, turns: 1), field.R());
        // The tick is 3 from the new poison and 5 from the burn, which leaves 92. With the old
        // poison it would be 15. The poison had a single turn and is then gone, the burn has one
        // left.
        field.battle.EndTurn(field.left);
        Assert.Equal(92, field.L().currentHp);
        Assert.Equal(Burn, Assert.Single(field.L().attachedSkillEffects).skillEffectData!.type);
    }

    /// <summary>
    /// The shield comes first in the list and disappears while the end of the turn is still working
    /// through the effects. Whoever changes that loop must keep a removal from skipping the next
    /// effect.
    /// </summary>
    [Fact]
    public void A_shield_that_breaks_at_the_end_of_a_turn_does_not_stop_other_effects()
    {
        field.Attach(field.L(), Effect(Shield, hard: 4, turns: 5));
        field.Attach(field.L(), Effect(Poison, hard: 10, turns: 2), field.R());
        field.Attach(field.L(), Effect(Burn, hard: 5, turns: 2), field.R());
        field.battle.EndTurn(field.left);
        // Poison and burn deal 15 together and the shield takes 4 of it, so 11 are lost.
        Assert.Equal(89, field.L().currentHp);
        // Both remaining effects have counted down from 2 to 1. One that had been skipped would
        // still show 2.
        Assert.All(field.L().attachedSkillEffects, effect => Assert.Equal(1, effect.remainingTurn));
    }

    /// <summary>
    /// Each unit starts with one action, to which the change is added if the chance comes up: 1 + 2
    /// is 3, and 1 - 1 is 0.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 2)]
    [InlineData(1, 2, 3)]
    [InlineData(0, 2, 1)] // never by chance
    [InlineData(1, -1, 0)] // tired
    public void A_unit_has_more_or_fewer_actions_in_each_turn(float chance, float change, int actions)
    {
        // The second time renews the effect.
        for (var time = 0; time < 2; time++)
            field.Attach(field.L(), Effect(Energize, hard: chance, second: change, turns: 3));
        // Although attached twice, the change counts once, so +1 gives 2 and not 3. A unit left
        // without actions is regarded as having played.
        Assert.Equal((actions, actions == 0), (field.L().nbAllowedActionsThisTurn, field.L().HasPlayed()));
        // The number is set again for a later turn, and the effect must then apply again without
        // adding to what it gave before.
        field.PassRound();
        field.battle.StartTurn();
        Assert.Equal(actions, field.L().nbAllowedActionsThisTurn);
    }

    /// <summary>
    /// The side names the skills that are locked, by whom they are aimed at. Ultimate and passive
    /// stay usable even when both sides are locked.
    /// </summary>
    [Theory]
    [InlineData(UnitActionTargetSide.Opponent, "ActionB Ultimate Passive1")]
    [InlineData(UnitActionTargetSide.Self, "ActionA Ultimate Passive1")]
    [InlineData(UnitActionTargetSide.Both, "Ultimate Passive1")]
    public void A_lock_concerns_action_skills_for_its_side(UnitActionTargetSide side, string usable)
    {
        // This skill is aimed at an ally, so it belongs to the side Self, while the fighter's
        // first skill is aimed at enemies.
        var help = Skill(SkillType.ActionB, Effect(Heal, SkillEffectTarget.SelectedAlly));
        var unit = new Field(
            [Fighter(b: help, ultimate: Skill(SkillType.Ultimate, Effect(Damage)), passive: Skill(SkillType.Passive1))],
            [Fighter()]
        ).L();
        // The hard value carries the side as a number.
        field.Attach(unit, Effect(LockActions, hard: (int)side, turns: 2));
        Assert.Equal(
            usable,
            string.Join(' ', new[] { SkillType.ActionA, SkillType.ActionB, SkillType.Ultimate, SkillType.Passive1 }.Where(unit.CanUseSkill))
        );
    }

    /// <summary>
    /// Each modifier is strong enough to stop what it concerns, yet names heals or debuffs. The
    /// damage is neither, so all 10 must arrive.
    /// </summary>
    [Theory]
    [InlineData(EffectTypeChanceModifier, (int)Heal)]
    [InlineData(CategoryChanceModifier, (int)SkillEffectCategory.Debuff)]
    [InlineData(EffectTypeResistanceModifier, (int)Heal)]
    [InlineData(CategoryResistanceModifier, (int)SkillEffectCategory.Debuff)]
    public void A_changed_chance_concerns_only_its_type_or_category(SkillEffectType type, int subject)
    {
        // A chance is lowered on the sender and a resistance is raised on the receiver, hence the
        // opposite signs. Put on the wrong unit, the modifier would have no effect and the test
        // would prove nothing.
        var isOfSender = type is EffectTypeChanceModifier or CategoryChanceModifier;
        field.Attach(isOfSender ? field.R() : field.L(), Effect(type, hard: subject, second: isOfSender ? -1 : 1, turns: 3));
        HitFor(10);
        Assert.Equal(90, field.L().currentHp);
    }

    /// <summary>
    /// The attacker has 10 hit points left and the counter deals 20, so it falls while its own
    /// skill is still being calculated.
    /// </summary>
    [Fact]
    public void A_unit_that_dies_during_its_skill_is_not_revived_by_its_drain()
    {
        field.Attach(field.L(), Effect(CounterEffectType, hard: (int)Drain, second: 1, turns: 5, linked: Hit()));
        field.R().AddHp(-90);
        // The drain goes to the whole team and gives back all it takes, so several gains of 5 are
        // at stake. None of them may lift the dead unit above 0.
        var feast = new Skill(9, [Effect(Drain, SkillEffectTarget.AllEnnemyTeam, hard: 5, second: 1)]) { skillType = SkillType.ActionA };
        feast.CalculateEffect(field.R().unitSlot, field.L().unitSlot);
        Assert.True(field.R().IsDead());
    }

    /// <summary>
    /// A gauge bonus has two parts: an amount given to the team at once and a lasting gain for each
    /// use of a skill. Only the lasting one must not pile up.
    /// </summary>
    [Fact]
    public void A_gauge_bonus_counts_once_when_it_is_renewed_and_ends_during_a_polymorph()
    {
        var unit = field.L();
        // The skill is held here because the unit shows other skills while it is transformed, and
        // the change must be taken back on this one.
        var strike = unit.GetSkillFromType(SkillType.ActionA)!;
        Skill(SkillType.ActionB, Effect(GaugeModifier, SkillEffectTarget.Self, hard: 1)).CalculateEffect(unit.unitSlot, null);
        for (var time = 0; time < 2; time++)
            field.Attach(unit, Effect(GaugeBuff, hard: 3, dynamic: (int)UnitActionTargetSide.Both, second: 2, turns: 1));
        // The gain of 1 is raised by 2 only once, to 3. The team has 1 from the first skill and 3
        // from each of the two attachments, 7 in all.
        Assert.Equal((3, 1 + 3 + 3), (strike.ultimateSkillEnergyGain, field.left.ultimateSkillEnergy));
        // It can also take from the enemies.
        field.right.AddUltimateSkillEnergy(5);
        // The negative amount goes to the side of the target: the enemies fall from 5 to 3, and
        // the user's own side keeps its 7.
        Skill(SkillType.ActionA, Effect(GaugeModifier, hard: -2)).CalculateEffect(unit.unitSlot, field.R().unitSlot);
        Assert.Equal((7, 3), (field.left.ultimateSkillEnergy, field.right.ultimateSkillEnergy));
        // The bonus runs out at the end of this turn, but the polymorph lasts one turn longer. The
        // unit's own skill must still return to a gain of 1.
        field.Attach(unit, Effect(Polymorph, turns: 2, unit: Fighter(50, 50)));
        field.battle.EndTurn(field.left);
        Assert.Equal(1, strike.ultimateSkillEnergyGain);
    }

    [Theory]
    [InlineData(UnitActionTargetSide.Opponent, 3, 1)]
    [InlineData(UnitActionTargetSide.Self, 1, 3)]
    [InlineData(UnitActionTargetSide.Both, 3, 3)]
    public void A_gauge_bonus_concerns_skills_for_its_side(UnitActionTargetSide side, float strikeGain, float helpGain)
    {
        // The skills are kept in variables, as the bonus changes the very objects given to the
        // fighter. Their sides are set explicitly because the bonus chooses by them.
        var (strike, help) = (Hit(), Skill(SkillType.ActionB, Effect(Heal)));
        (strike.targetSide, help.targetSide) = (UnitActionTargetSide.Opponent, UnitActionTargetSide.Self);
        var duel = new Field([Fighter(a: strike, b: help)], [Fighter()]);
        // The dynamic value carries the side and the secondary value the gain, so a chosen skill
        // goes from 1 to 3 and the other stays at 1.
        duel.Attach(duel.L(), Effect(GaugeBuff, dynamic: (int)side, second: 2, turns: 1));
        Assert.Equal((strikeGain, helpGain), (strike.ultimateSkillEnergyGain, help.ultimateSkillEnergyGain));
    }

    /// An effect can be added to several skills at once.
    [Theory]
    [InlineData(SkillType.ActionA)]
    [InlineData(SkillType.ActionB | SkillType.Ultimate)]
    [InlineData(SkillType.ActionC | SkillType.Passive1)]
    [InlineData(SkillType.ActionD | SkillType.Passive2)]
    [InlineData(SkillType.ActionE | SkillType.PassiveFamily)]
    public void Additional_effects_go_to_the_named_skills_and_stay(SkillType wanted)
    {
        // Skills without effects make it plain that whatever is found in them later has been
        // added.
        static Skill Empty(SkillType type) => Skill(type);
        SkillType[] actions = [SkillType.ActionA, SkillType.ActionB, SkillType.ActionC, SkillType.ActionD, SkillType.ActionE];
        SkillType[] passives = [SkillType.Passive1, SkillType.Passive2, SkillType.PassiveFamily];
        // Gives the unit one skill of each type in the lists below, so that an effect that lands
        // in the wrong one is noticed.
        var config = Fighter(ultimate: Empty(SkillType.Ultimate));
        config.actionSkills = [.. actions.Select(Empty)];
        config.passiveSkills = [.. passives.Select(Empty)];
        var unit = new Field([config], [Fighter()]).L();
        var more = new Skill(1, [Effect(Damage, hard: 1)]);
        // The second round shows that a skill which already has the addition does not receive it
        // again.
        for (var time = 0; time < 2; time++)
        {
            unit.AttachSkillEffect(
                SkillEffectBuilder.Build(Effect(AddEffects, hard: (int)wanted, turns: 2, linked: more), unit.unitSlot, unit.unitSlot)!
            );
            // Ending the effect does not take the addition out of the skills. Here the added
            // effects are meant to outlive it.
            unit.RemoveSkillEffect(unit.attachedSkillEffects[0]);
        }
        // Exactly one effect is asked for: 0 means that nothing was added and 2 that it was added
        // twice.
        var changed = actions
            .Concat(passives)
            .Append(SkillType.Ultimate)
            .Where(type => unit.GetSkillFromType(type)!.skillEffectDatas.Count == 1);
        // The types found are joined into one value, so both a missing skill and one too many make
        // it differ from the wanted types.
        Assert.Equal(wanted, changed.Aggregate((all, type) => all | type));
    }

    /// Those of another skill stand beside them.
    [Fact]
    public void Additional_effects_of_the_same_skill_last_longer_when_they_are_renewed_for_longer()
    {
        Skill more = new(1, []),
            other = new(2, []);
        // The steps build on each other: the same skill with 5 turns raises the 2 to 5 in place,
        // and the other skill then adds an entry of its own with 9.
        foreach (var (skill, turns, expected) in new[] { (more, 2, "2"), (more, 5, "5"), (other, 9, "5 9") })
        {
            field.Attach(field.L(), Effect(AddEffects, hard: (int)SkillType.ActionA, turns: turns, linked: skill));
            Assert.Equal(expected, string.Join(' ', field.L().attachedSkillEffects.Select(effect => effect.remainingTurn)));
        }
    }

    /// <summary>
    /// Only the ends of its bearer's turns count for the bomb, so the end of the enemy's turn in
    /// between neither sets it off nor shortens it.
    /// </summary>
    [Fact]
    public void A_bomb_goes_off_at_the_end_of_its_last_turn_as_strong_as_its_sender_is_then()
    {
        field.Attach(field.L(), Effect(Bomb, dynamic: 1, turns: 2), field.R());
        field.battle.EndTurn(field.left);
        Assert.Equal(100, field.L().currentHp);
        // The bomb is worth the sender's whole attack. That grows from 20 to 30 after the bomb was
        // placed, and the loss at the end is 30.
        field.Attach(field.R(), Effect(AttackModifier, hard: 10, turns: 9));
        field.battle.StartTurn();
        field.battle.EndTurn(field.right);
        field.battle.StartTurn();
        field.battle.EndTurn(field.left);
        Assert.Equal(70, field.L().currentHp);
    }

    /// The unit has a shield of 30.
    [Theory]
    [InlineData(SkillEffectFlags.None, 90)]
    [InlineData(SkillEffectFlags.IgnoreMitigations, 60)]
    public void Shields_absorb_a_bomb_like_any_hit(SkillEffectFlags flags, float left)
    {
        // Of the bomb's 40 the shield takes 30, which leaves 90. A bomb that ignores mitigations
        // takes all 40 and leaves 60.
        field.Attach(field.L(), Effect(Shield, hard: 30, turns: 5));
        field.Attach(field.L(), Effect(Bomb, hard: 40, turns: 1, flags: flags), field.R());
        field.battle.EndTurn(field.left);
        Assert.Equal(left, field.L().currentHp);
    }

    /// <summary>
    /// The numbers of a shape are percentages of the unit's own: 50 and 50 turn 600 hit points into
    /// 300 and an attack of 50 into 25.
    /// </summary>
    [Fact]
    public void A_polymorph_scales_health_there_and_back()
    {
        var hurt = Fighter(600, 50);
        // The unit enters the battle with half its health, and this half must survive the change
        // of shape.
        hurt.baseStats.startingHp = 300;
        var unit = new Field([hurt], [Fighter()]).L();
        var shape = Fighter(50, 50, classes: 4);
        // The shape has another class and race than the unit. Neither is taken over, so both masks
        // still read 1 afterwards.
        shape.raceMask = 4;
        unit.AttachSkillEffect(new SkillEffectPolymorph(Effect(Polymorph, turns: 2, unit: shape), unit.unitSlot, unit.unitSlot));
        Assert.Equal((150, 300, 25), (unit.currentHp, unit.GetTotalStats().hp, unit.GetTotalStats().attack));
        Assert.Equal((1u, 1u), (unit.GetClassMask(), unit.GetRaceMask()));
        // Leaves 100 of 300, a third, which becomes 200 of 600 when the unit turns back.
        unit.AddHp(-50);
        unit.RemoveSkillEffect(unit.attachedSkillEffects[0]);
        Assert.Equal((200, 600), (unit.currentHp, unit.GetTotalStats().hp));
    }

    [Fact]
    public void A_taunt_ends_with_the_last_taunting_unit()
    {
        field.Attach(field.L(), Effect(Taunt, turns: 5), field.R(0));
        field.Attach(field.L(), Effect(Taunt, turns: 5), field.R(1));
        // The loss is larger than any health here, so the unit surely falls. Its taunt must go
        // with it and leave the second one in force.
        field.R(0).AddHp(-500);
        Assert.Same(field.R(1).unitSlot, field.L().GetForcedTargetForPlayerTeam(field.right));
        field.R(1).AddHp(-500);
        // Both taunts still had turns left, so it is the fall of the taunting units that has ended
        // them.
        Assert.Empty(field.L().attachedSkillEffects);
        // A mark ends with the turn in which the friend who made it has fallen.
        field.L(1).lastTarget = field.L(2);
        field.Attach(field.L(), Effect(ReverseTaunt, turns: 5), field.L(1));
        field.L(1).AddHp(-500);
        field.battle.EndTurn(field.left);
        Assert.Empty(field.L().attachedSkillEffects);
    }

    [Fact]
    public void A_reverse_taunt_without_a_target_ends_without_an_error()
    {
        // The sender has not attacked anybody yet, so there is no target to pass on. The effect
        // then forces nothing and leaves at the end of the turn, although it had 5 turns.
        field.Attach(field.L(), Effect(ReverseTaunt, turns: 5), field.R());
        Assert.Null(field.L().GetForcedTargetForPlayerTeam(field.right));
        field.battle.EndTurn(field.left);
        Assert.Empty(field.L().attachedSkillEffects);
    }

    [Fact]
    public void A_counter_answers_each_attacker_once_an_action_and_never_what_a_shield_took()
    {
        // Answers with a strike of 20 when its bearer is hurt.
        field.Attach(field.L(), Effect(Counter, hard: 2, second: 1, turns: 5, linked: Hit()));
        var twice = Skill(SkillType.ActionA, Effect(Damage, hard: 5), Effect(Damage, hard: 5));
        // The skill hurts twice but is answered once, so the attacker falls to 80 and not to 60.
        Assert.Single(twice.CalculateEffect(field.R().unitSlot, field.L().unitSlot).linkedSkillResults);
        Assert.Equal(80, field.R().currentHp);
        // Begins a new action, in which the same attacker could be answered again. Without it, the
        // missing answer below might come from the limit of one an action and not from the shield.
        field.battle.StartAction();
        // Takes both hits whole, so the bearer loses nothing and has nothing to answer.
        field.Attach(field.L(), Effect(Shield, hard: 500, turns: 5));
        Assert.Empty(twice.CalculateEffect(field.R().unitSlot, field.L().unitSlot).linkedSkillResults);
    }

    [Fact]
    public void A_reaction_ends_after_its_number_of_uses()
    {
        // The hard value is the number of uses, and each answer deals 1 damage, so the uses can be
        // counted by the enemy's hit points.
        var reaction = Effect(ReactionOnCondition, hard: 2, turns: 5, linked: Skill(SkillType.ActionA, Effect(Damage, hard: 1)));
        reaction.triggerConditions = [new() { conditionType = SkillEffectConditionType.sourceHPBelowEq, conditionValue = 50 }];
        field.Attach(field.L(), reaction);
        HitFor(1);
        // The enemy was at full health, so the hit must not have used the reaction up.
        Assert.NotEmpty(field.L().attachedSkillEffects);
        field.R().AddHp(-50);
        HitFor(1);
        // The 50 taken above and two answers of 1 damage leave 48. With both uses spent, the
        // reaction goes long before its 5 turns are over.
        Assert.Equal(48, field.R().currentHp);
        Assert.Empty(field.L().attachedSkillEffects);
    }

    /// <summary>
    /// A use may be counted only when the answer is really launched. The cooldown lets the first
    /// one through and holds the second back.
    /// </summary>
    [Fact]
    public void A_reaction_is_not_used_up_while_its_skill_cools_down()
    {
        var answer = Skill(SkillType.ActionA, Effect(Damage, hard: 1));
        answer.cooldown = 2;
        var reaction = Effect(ReactionOnCondition, hard: 2, turns: 9, linked: answer);
        reaction.triggerConditions = [new() { conditionType = SkillEffectConditionType.sourceHPBelowEq, conditionValue = 50 }];
        field.Attach(field.L(), reaction);
        field.R().AddHp(-50);
        HitFor(1);
        HitFor(1);
        // Two hits have brought one answer. The second use is kept, not lost.
        Assert.Equal(49, field.R().currentHp);
        // Once the cooldown is over, the waiting use is spent without a further hit and takes the
        // enemy from 49 to 48.
        field.PassRound();
        field.PassRound();
        Assert.Equal(48, field.R().currentHp);
    }

    /// <summary>
    /// Two friends fall to the same skill. Without a cooldown both deaths are answered, with one
    /// only the first is.
    /// </summary>
    [Theory]
    [InlineData(0, 2)]
    [InlineData(2, 1)]
    public void Each_dead_ally_triggers_one_reaction_unless_it_is_on_cooldown(int cooldown, int launches)
    {
        var answer = Skill(SkillType.ActionA, Effect(Damage, hard: 1));
        answer.cooldown = cooldown;
        field.Attach(field.L(), Effect(LaunchSkillOnAllyDeath, turns: 5, linked: answer));
        // The unit has already given up its action, which must not keep it from answering a death.
        field.L().DoNothingThisTurn();
        // Leaves a single living enemy, so all answers can be counted on its hit points. The death
        // of an enemy must not cause one itself.
        field.R(1).AddHp(-500);
        // Spares the selected target, which bears the effect, and kills its two friends in one go.
        var sweep = new Skill(9, [Effect(Damage, SkillEffectTarget.AllEnnemiesExceptTarget, hard: 500)]) { skillType = SkillType.Ultimate };
        sweep.CalculateEffect(field.R().unitSlot, field.L().unitSlot);
        Assert.Equal(100 - launches, field.R().currentHp);
        // The answer that the cooldown prevented is dropped. It must not be made up for in a later
        // turn.
        field.PassRound();
        Assert.Equal(100 - launches, field.R().currentHp);
    }

    /// <summary>
    /// The first step raises the attack by a fifth, from 20 to 24, and the second raises the
    /// maximum hit points in the same way, from 100 to 120.
    /// </summary>
    [Fact]
    public void A_stepped_passive_grows_with_each_enemy_and_stops_when_it_is_removed()
    {
        field.Attach(field.L(), Effect(SteppedPassive, hard: 0.2f, turns: 9));
        field.R(0).AddHp(-500);
        // Any action will do here: the steps are counted after it, and the notice of a new step
        // comes with its linked results.
        var after = new Skill(9, [Effect(Heal, SkillEffectTarget.Self, hard: 1)]) { skillType = SkillType.ActionB };
        var notice = Assert.Single(after.CalculateEffect(field.L().unitSlot, null).linkedSkillResults);
        // The notice reports the step that was reached, not an amount of attack.
        Assert.Equal(1, notice.skillResult!.unitEffects[0].skillEffectResults[0]!.value);
        Assert.Equal((24, 100), (field.L().GetTotalStats().attack, field.L().GetTotalStats().hp));
        // An enemy that is revived counts no second time.
        field.R(0).AddHp(50);
        field.R(0).AddHp(-500);
        // The same enemy has fallen again, but the passive remembers it. No notice means no new
        // step.
        Assert.Empty(after.CalculateEffect(field.L().unitSlot, null).linkedSkillResults);
        field.R(1).AddHp(-500);
        after.CalculateEffect(field.L().unitSlot, null);
        Assert.Equal((24, 120), (field.L().GetTotalStats().attack, field.L().GetTotalStats().hp));
        // Removing the passive takes back both steps together.
        field.L().RemoveSkillEffect(field.L().attachedSkillEffects[0]);
        Assert.Equal((20, 100), (field.L().GetTotalStats().attack, field.L().GetTotalStats().hp));
    }

    /// Two enemies give 20 more damage.
    [Fact]
    public void Damage_that_grows_with_the_enemies_falls_with_them()
    {
        field.Attach(field.L(), Effect(ReceivedDamageModifierOnCurrentEnemyCount, hard: 10, turns: 9));
        field.Attach(field.L(1), Effect(ReceivedDamageModifierOnCurrentEnemyCount, hard: 10, turns: 9, flag: true)); // counts the fallen
        // Two living enemies add 10 each to the hit of 5, which makes 25. The second unit counts
        // the fallen instead, finds none and takes 5.
        Assert.Equal((25, 5), (HitFor(5), HitFor(5, target: field.L(1))));
        field.L().DoNothingThisTurn();
        field.R(1).AddHp(-500);
        // A fallen friend must count for neither unit. Only the enemy above does, as one fewer
        // living and one more dead, so both then take 5 + 10.
        field.L(2).AddHp(-500);
        // The hits are compared after a whole round, so that the numbers of units have been
        // counted again.
        field.PassRound();
        Assert.Equal((15, 15), (HitFor(5), HitFor(5, target: field.L(1))));
    }

    /// 3 × 0.1 and 5 × 2.4 are not exact as binary numbers.
    [Theory]
    [InlineData(0, 0.1f, 3, 13)]
    [InlineData(2.4f, 0, 5, 22)]
    [InlineData(0, 0.07f, 1, 11)]
    public void Damage_that_grows_with_the_enemies_is_rounded_up_once(float flat, float share, int enemies, float expected)
    {
        // The enemies have an attack of 10, so the plain strike is 10 and the bonus can be read
        // from the rest.
        var crowd = new Field([Fighter()], [.. Enumerable.Range(0, enemies).Select(_ => Fighter(attack: 10))]);
        crowd.battle.StartTurn();
        crowd.Attach(crowd.L(), Effect(ReceivedDamageModifierOnCurrentEnemyCount, hard: flat, second: share, turns: 9));
        Hit().CalculateEffect(crowd.R().unitSlot, crowd.L().unitSlot);
        // Three shares of 0.1 add 3 and make 13, five times 2.4 adds 12 and makes 22, and 0.07
        // adds 0.7 and makes 11. A tiny binary excess that was rounded up would turn 13 into 14
        // and 22 into 23.
        Assert.Equal(100 - expected, crowd.L().currentHp);
    }

    /// 30 of 120 hit points are missing, 20 of which are a bonus. The attack is 30, of which 10 are a bonus. The target has none.
    [Theory]
    [InlineData(Stats.MaxHp, 0.5f, 60)]
    [InlineData(Stats.Attack, 0.5f, 15)]
    [InlineData(Stats.Attack, 0.5f, 10, Source.Target)]
    [InlineData(Stats.CurrentHpValue, 0.5f, 45)]
    [InlineData(Stats.CurrentHpRatio, 40, 30)]
    [InlineData(Stats.MissingHpValue, 0.5f, 15)]
    [InlineData(Stats.MissingHpRatio, 40, 10)]
    public void Damage_follows_the_stat_that_the_effect_names(Stats stat, float share, float expected, Source from = Source.Sender)
    {
        field.Attach(field.L(), Effect(AttackModifier, dynamic: 0.5f, turns: 9));
        field.Attach(field.L(), Effect(HpBuff, dynamic: 0.2f, stat: Stats.MaxHp, turns: 9));
        // It has come with wounds from another battle.
        field.L().unitConfig.baseStats.startingHp = 40;
        // Sets the health directly, so that it is 90 of 120 whatever the bonus above did to it.
        // The starting health of 40 must play no part in what is missing.
        field.L().currentHp = 90;
        // For a value the share is multiplied by hit points: half of 90 is 45. For a ratio the
        // number is scaled by the part of health: 40 × 90 / 120 is 30, and 40 × 30 / 120 is 10.
        Skill(SkillType.ActionA, Effect(Damage, dynamic: share, stat: stat, from: from))
            .CalculateEffect(field.L().unitSlot, field.R().unitSlot);
        Assert.Equal(100 - expected, field.R().currentHp);
    }

    [Theory]
    [InlineData(0.3f, 100, 130)]
    [InlineData(0.07f, 100, 107)]
    public void Shares_are_taken_by_their_decimal_value(float share, float hit, float expected)
    {
        // The factor is 1 plus the share, and 1.07 has no exact binary form. If the small excess
        // were rounded up, the hit of 100 would give 108 instead of 107.
        field.Attach(field.R(), Effect(InflictedDamageModifier, dynamic: 1 + share, turns: 9));
        Assert.Equal(expected, HitFor(hit));
    }

    /// <summary>
    /// Three good effects differ in what protects them: a blessing can be neither stolen nor
    /// dispelled, and CannotDispel stops a dispel but not a theft.
    /// </summary>
    [Fact]
    public void Dispelling_leaves_blessings_alone_and_stealing_gives_a_fresh_copy()
    {
        var blessed = Effect(AttackModifier, hard: 5, turns: 5, category: SkillEffectCategory.Buff);
        blessed.isBlessing = true;
        field.Attach(field.R(), blessed);
        field.Attach(field.R(), Effect(AttackModifier, hard: 7, turns: 5, category: SkillEffectCategory.Buff));
        field.Attach(field.R(), Effect(Regen, hard: 7, turns: 5, category: SkillEffectCategory.Buff, flags: SkillEffectFlags.CannotDispel));
        // A theft has its number in the hard value and the category in the secondary one, whereas
        // the dispel below has the category in the hard value and the number in the dynamic one.
        var steal = Skill(SkillType.ActionA, Effect(Steal, hard: 3, second: (int)SkillEffectCategory.Buff));
        var dispel = Skill(SkillType.ActionA, Effect(DispelCategory, hard: (int)SkillEffectCategory.Buff, dynamic: 9));
        var theft = steal.CalculateEffect(field.L().unitSlot, field.R().unitSlot).unitEffects[0].skillEffectResults[0]!.source;
        // Three could be taken, but the blessing is passed over, so two are.
        Assert.Equal(2, ((SkillEffectSteal)theft!).SkillEffects.Count);
        Assert.Equal(
            [(AttackModifier, 5), (Regen, 5)],
            field.L().attachedSkillEffects.Select(e => (e.skillEffectData!.type, e.remainingTurn)).Order()
        );
        dispel.CalculateEffect(field.L().unitSlot, field.R().unitSlot);
        // The dispel could take nine, yet the blessing stays and keeps the attack at 20 + 5.
        Assert.Equal(25, field.R().GetTotalStats().attack);
        // The thief has the use of it.
        field.L().AddHp(-50);
        field.R().AddHp(-50);
        // Only the thief regains 7. The former owner stays at 50, so the effect has really moved.
        field.battle.StartTurn();
        Assert.Equal((57, 50), (field.L().currentHp, field.R().currentHp));
        dispel.CalculateEffect(field.R().unitSlot, field.L().unitSlot);
        // The stolen copy has kept its flag CannotDispel, while the stolen attack bonus is
        // removed.
        Assert.Equal(Regen, Assert.Single(field.L().attachedSkillEffects).skillEffectData!.type);
    }

    /// The enemy has a good effect, a bad one, one that is both good and something else, and a good one that cannot be removed or stolen.
    [Theory]
    [InlineData(DispelCategory, "Burn Shield")]
    [InlineData(DispelType, "AttackModifier Burn Shield", Regen)]
    [InlineData(DispelType, "AttackModifier Burn Regen Shield", Burn)] // which is not good
    [InlineData(DispelType, "AttackModifier Burn Regen Shield", Shield)]
    [InlineData(Steal, "Burn Shield")]
    public void Only_effects_of_the_wanted_kind_are_taken_away(SkillEffectType type, string left, SkillEffectType wanted = Regen)
    {
        // Bars both ways of taking the shield, so it is left in each case, even when it is asked
        // for by its type.
        const SkillEffectFlags Fixed = SkillEffectFlags.CannotDispel | SkillEffectFlags.CannotSteal;
        // An effect with several categories belongs to each of them, so the regeneration counts as
        // good too.
        var (good, both) = (SkillEffectCategory.Buff, SkillEffectCategory.Buff | SkillEffectCategory.Other);
        field.Attach(field.R(), Effect(AttackModifier, hard: 5, turns: 5, category: good));
        field.Attach(field.R(), Effect(Burn, hard: 5, turns: 5, category: SkillEffectCategory.Debuff));
        field.Attach(field.R(), Effect(Regen, hard: 5, turns: 5, category: both));
        field.Attach(field.R(), Effect(Shield, hard: 5, turns: 5, category: good, flags: Fixed));
        // The values have different places in the two kinds of removal. A dispel by category gets
        // a wanted type as well but does not heed it: the attack bonus goes along with the
        // regeneration.
        var removal =
            type == Steal ? Effect(type, hard: 9, second: (int)good) : Effect(type, hard: (int)good, dynamic: 9, second: (int)wanted);
        Skill(SkillType.ActionA, removal).CalculateEffect(field.L().unitSlot, field.R().unitSlot);
        Assert.Equal(left, string.Join(' ', field.R().attachedSkillEffects.Select(e => e.skillEffectData!.type.ToString()).Order()));
    }

    [Fact]
    public void Dodging_a_whole_skill_costs_one_dodge()
    {
        // The hard value is the number of dodges. Each is spent on a skill as a whole, not on each
        // of its two hits.
        field.Attach(field.L(), Effect(DodgeAll, hard: 2, second: 1, turns: 9));
        var twice = Skill(SkillType.ActionA, Effect(Damage, hard: 5), Effect(Damage, hard: 5));
        // What cannot be dodged costs none.
        HitFor(5, SkillEffectFlags.BypassResistanceModifier);
        // The first two skills are dodged entirely and the third deals its 10. Together with the 5
        // that could not be dodged, 85 are left.
        for (var i = 0; i < 3; i++)
            twice.CalculateEffect(field.R().unitSlot, field.L().unitSlot);
        Assert.Equal(95 - 10, field.L().currentHp);
        Assert.Empty(field.L().attachedSkillEffects);
    }

    /// <summary>
    /// A rule for two opposed effects exists, but its percentage is 0, so it must neither remove
    /// the burn nor refuse the freeze.
    /// </summary>
    [Fact]
    public void Opposed_effects_can_stand_side_by_side_when_they_have_no_chance()
    {
        var rules = new BattleConfig
        {
            incompatibleEffects =
            [
                new()
                {
                    skillEffectType = Freeze,
                    oppositeEffect = Burn,
                    percentToPreventEffect = 0,
                },
            ],
        };
        var cold = new Field([Fighter()], [Fighter()], 1, rules);
        foreach (var type in new[] { Burn, Freeze })
            Skill(SkillType.ActionA, Effect(type, hard: 1, turns: 3)).CalculateEffect(cold.L().unitSlot, cold.R().unitSlot);
        Assert.Equal((true, true), (cold.R().HasEffect(Burn), cold.R().HasEffect(Freeze)));
    }

    [Fact]
    public void An_opposing_effect_prevents_the_other_and_is_reported_as_the_cause()
    {
        // No percentage is given here, and the opposition is then expected to work each time.
        var rules = new BattleConfig { incompatibleEffects = [new() { skillEffectType = Freeze, oppositeEffect = Burn }] };
        var cold = new Field([Fighter()], [Fighter()], 1, rules);
        cold.Attach(cold.R(), Effect(Burn, hard: 1, turns: 5));
        // The rule works differently in each direction. A freeze that arrives removes the burn and
        // reports it, but a burn that arrives on a frozen unit fails.
        var freeze = Skill(SkillType.ActionA, Effect(Freeze, turns: 3));
        var landed = freeze.CalculateEffect(cold.L().unitSlot, cold.R().unitSlot).unitEffects[0].skillEffectResults[0]!;
        Assert.Equal(Burn, Assert.Single(landed.removedSkillEffects).skillEffectData!.type);
        Assert.False(cold.R().HasEffect(Burn));
        var burn = Skill(SkillType.ActionA, Effect(Burn, hard: 1, turns: 3));
        // The failure takes the place of the burn as the source of the result and names the freeze
        // as its cause.
        var failure = Assert.IsType<SkillFailureEffect>(
            burn.CalculateEffect(cold.L().unitSlot, cold.R().unitSlot).unitEffects[0].skillEffectResults[0]!.source
        );
        Assert.True(failure.IsCausedByOpposedEffect());
        Assert.IsType<SkillEffectFreeze>(failure.GetFailureCause());
    }

    /// <summary>
    /// An empty result counts as success.
    /// </summary>
    [Fact]
    public void Random_battles_end_within_their_bounds_and_go_the_same_way_twice() => Assert.Empty(RandomRun.Play(1, 500));

    /// Values that an effect has changed are restored.
    [Theory]
    [InlineData(Polymorph)]
    [InlineData(ForcedAI)]
    [InlineData(Taunt)]
    [InlineData(GaugeBuff)]
    [InlineData(StatBoostOnAllyCount)]
    [InlineData(AttackModifier)]
    [InlineData(HpBuff)]
    public void An_effect_that_ends_restores_all_values(SkillEffectType type)
    {
        var unit = field.L();
        // A polymorph and a forced AI show in the unit's AI, so the unit needs one of its own to
        // get back.
        unit.SetAI(Ai((UnitAIActionType.LaunchActionA, new UnitAITargetSelectorInOrder(), null)));
        var before = State();
        // One set of values serves all types: each reads the ones it knows, such as the linked
        // skill, the shape or the AI, and leaves the rest.
        var data = Effect(type, hard: 1, dynamic: 2, second: 1, turns: 5, linked: Hit(), unit: Fighter(50, 50), ai: Ai());
        field.Attach(unit, data, field.R());
        // Makes sure that the effect has changed something. Otherwise an effect that does nothing
        // would pass as restored.
        Assert.NotEqual(before, State());
        unit.RemoveSkillEffect(unit.attachedSkillEffects[^1]);
        Assert.Equal(before, State());

        (UnitAI?, UnitAI?, UnitStats, float, UnitSlot?) State() =>
            (
                unit.unitAI,
                unit.forcedActionAI,
                unit.GetTotalStats(),
                unit.GetSkillFromType(SkillType.ActionA)!.ultimateSkillEnergyGain,
                unit.GetForcedTargetForPlayerTeam(field.right)
            );
    }

    [Fact]
    public void A_bonus_for_each_living_enemy_shrinks_when_one_dies()
    {
        var rule = SkillEffectUnitCountRule.aliveUnit | SkillEffectUnitCountRule.opponenSide;
        field.Attach(field.L(), Effect(StatChangeOnUnitCount, hard: 10, second: (int)rule, turns: 9));
        Assert.Equal(20 + 2 * 10, field.L().GetTotalStats().attack);
        // Leaves 10 hit points, so the strike of 20 kills. The enemy must fall within an action,
        // since the bonus is counted again after one.
        field.R(1).AddHp(-90);
        field.Use(field.L(1), field.R(1));
        Assert.Equal(20 + 10, field.L().GetTotalStats().attack);
        // Also when somebody falls or gets up between two actions.
        field.Attach(field.R(), Effect(Poison, hard: 500, turns: 2));
        field.battle.EndTurn(field.left);
        field.battle.StartTurn();
        field.battle.EndTurn(field.right);
        Assert.Equal(20, field.L().GetTotalStats().attack);
        // Getting up is noticed when the next turn starts, and the bonus of 10 returns.
        field.R().AddHp(50);
        field.battle.StartTurn();
        Assert.Equal(20 + 10, field.L().GetTotalStats().attack);
    }

    [Fact]
    public void A_dispel_removes_its_number_of_effects()
    {
        // Seven different types, so none replaces another. Six are taken and one must be left.
        foreach (var type in new[] { AttackModifier, Regen, Shield, Undying, HpBuff, Fear, DodgeAll })
            field.Attach(field.R(), Effect(type, hard: 5, turns: 5, category: SkillEffectCategory.Buff));
        Skill(SkillType.ActionA, Effect(DispelCategory, hard: (int)SkillEffectCategory.Buff, dynamic: 6))
            .CalculateEffect(field.L().unitSlot, field.R().unitSlot);
        Assert.Single(field.R().attachedSkillEffects);
    }

    /// <summary>
    /// A share is taken from the values of the present shape, not kept as the number it was worth
    /// at first.
    /// </summary>
    [Fact]
    public void Bonuses_by_share_follow_the_shape_of_a_unit()
    {
        var unit = field.L();
        field.Attach(unit, Effect(AttackModifier, dynamic: 0.5f, turns: 9), unit);
        field.Attach(unit, Effect(HpBuff, dynamic: 0.5f, stat: Stats.MaxHp, turns: 9), unit);
        List<(float, float)> seen = [];
        // The shape has 40 percent of the hit points and 50 percent of the attack, so half of 40
        // and half of 10 are added.
        field.Attach(unit, Effect(Polymorph, turns: 2, unit: Fighter(40, 50)));
        seen.Add((unit.GetTotalStats().hp, unit.GetTotalStats().attack));
        unit.RemoveSkillEffect(unit.attachedSkillEffects[^1]);
        seen.Add((unit.GetTotalStats().hp, unit.GetTotalStats().attack));
        Assert.Equal([(40 + 20, 10 + 5), (100 + 50, 20 + 10)], seen);
    }

    [Fact]
    public void A_polymorph_with_less_health_never_kills()
    {
        // With 1 of 100 left, the half-sized shape would have 0.5. It is kept at 1, so a change of
        // shape is never the cause of death.
        field.L().AddHp(-99);
        field.Attach(field.L(), Effect(Polymorph, turns: 2, unit: Fighter(50, 50)));
        Assert.Equal(1, field.L().currentHp);
    }

    [Fact]
    public void A_taunt_overrides_a_target_marked_by_an_ally()
    {
        // The strike makes this enemy the friend's last target, which the reverse taunt then
        // passes on.
        field.Use(field.L(1), field.R(1));
        field.Attach(field.L(), Effect(ReverseTaunt, turns: 2), field.L(1));
        Assert.Equal(field.R(1).unitSlot, field.L().GetForcedTargetForPlayerTeam(field.right));
        // The forced target is an enemy, so it does not bind skills that are aimed at the unit's
        // own side.
        Assert.Null(field.L().GetForcedTargetForPlayerTeam(field.left));
        field.Attach(field.L(), Effect(Taunt, turns: 2), field.R());
        Assert.Equal(field.R().unitSlot, field.L().GetForcedTargetForPlayerTeam(field.right));
        // Removes the reverse taunt, which was attached first, and attaches it again behind the
        // taunt. The taunt must win in either order.
        field.L().RemoveSkillEffect(field.L().attachedSkillEffects[0]);
        field.Attach(field.L(), Effect(ReverseTaunt, turns: 2), field.L(1));
        Assert.Equal(field.R().unitSlot, field.L().GetForcedTargetForPlayerTeam(field.right));
    }

    [Fact]
    public void A_transformed_unit_finds_its_own_skills_ready_when_it_returns()
    {
        var special = Hit();
        // Both skills cool down for 2 more rounds, one from the unit's fighter and one from its
        // AI.
        special.currentCooldownValue = field.L().GetSkillFromType(SkillType.ActionA)!.currentCooldownValue = 2;
        field.L().SetAI(new() { sharedSkills = [special] });
        // The polymorph brings another AI, so both skills are put away while the rounds pass.
        // Their cooldowns must run on all the same.
        field.Attach(field.L(), Effect(Polymorph, turns: 9, unit: Fighter(50, 50), ai: Ai()));
        field.PassRound();
        field.PassRound();
        Assert.Equal(0, special.currentCooldownValue);
        field.L().RemoveSkillEffect(field.L().attachedSkillEffects[0]);
        Assert.True(field.L().CanUseSkill(SkillType.ActionA));
    }

    [Fact]
    public void A_skill_of_another_shape_is_still_cooling_down_when_the_unit_is_transformed_again()
    {
        var spit = Hit();
        spit.cooldown = 3;
        // The same shape is used for both transformations. Its skill is thereby the same object,
        // which is how the cooldown can be followed from one to the next.
        var frog = Fighter(a: spit);
        bool IsReady() => field.L().CanUseSkill(SkillType.ActionA);
        void Transform() => field.Attach(field.L(), Effect(Polymorph, turns: 9, unit: frog));

        Transform();
        Assert.True(IsReady());
        // Uses the skill of the shape and so starts its cooldown of 3.
        field.Use(field.L(), field.R());
        field.L().RemoveSkillEffect(field.L().attachedSkillEffects[0]);
        Assert.True(IsReady(), "The unit's own skill was not used");

        Transform();
        // Turning back and changing again must not be a way to reset a cooldown.
        Assert.False(IsReady());
        // Four rounds outlast the cooldown of 3, and the polymorph of 9 turns still holds, so it
        // is the shape's skill that is ready again.
        for (var round = 0; round < 4; round++)
            field.PassRound();
        Assert.True(IsReady());
    }
}
