/*
 * Checks the texts that the Hud puts on the battlefield for damage, healing, effects and failed
 * skills. Each test sends its event to a unit or directly to the Hud and then reads the
 * HudUnitText objects in the world. The helpers rely on the order of that list, in which a later
 * text comes after the earlier ones.
 */
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Main.Core;
using Xunit;
using SkillEffectData = Tarnwick.Records.SkillEffectData;
using Unit = Tarnwick.Main.Battle.Unit;

namespace Tarnwick.Tests.Main.Fights;

/// Numbers and words that appear on units.
public sealed class WordTests : Field
{
    readonly Bench bench;

    /// <summary>
    /// The test framework makes a new instance for each case, so each one starts with a fresh
    /// battle and no old texts.
    /// </summary>
    public WordTests() => bench = Begin([Fighter()], [Fighter()]);

    Hud Hud => bench.runner.HumanController!.Hud;

    /// <summary>
    /// The query runs again on each use, so it always gives the texts that exist at that moment.
    /// </summary>
    static IEnumerable<string> Words => World.All<HudUnitText>().Select(t => t.owner.Words());

    /// <summary>
    /// Fails on an empty list, so a text must have appeared before this is read.
    /// </summary>
    static Label Newest => World.All<HudUnitText>()[^1].owner.GetBelow<Label>()!;

    /// An effect of the hero on the enemy.
    SkillEffect Cast(SkillEffectData record) =>
        SkillEffectBuilder.Build(
            new(record.category, record.target, record.type, duration: 3) { clientRef = record },
            bench.Hero().BattleLibUnit.unitSlot,
            bench.Foe().BattleLibUnit.unitSlot
        )!;

    [Fact]
    public void Each_blow_has_a_number_of_its_own_in_the_colour_of_its_kind()
    {
        // Damage comes twice to show that equal blows are not added up. Together with the healing
        // that makes five numbers but four kinds, and so four colours.
        foreach (
            var kind in (SkillEffectType[])[SkillEffectType.Damage, SkillEffectType.Damage, SkillEffectType.Burn, SkillEffectType.Poison]
        )
            bench.Foe().AddDamage(UnitDamageInfo.Whole(kind, 40, SkillEffectFlags.None));
        bench.Foe().AddHeal(UnitDamageInfo.Whole(SkillEffectType.Heal, 30, SkillEffectFlags.None));
        Assert.Equal(["40", "40", "40", "40", "30"], Words);
        Assert.Equal(4, World.All<HudUnitText>().Select(t => t.owner.GetBelow<Label>()!.color).Distinct().Count());
    }

    /// <summary>
    /// Each pair lies on both sides of a step in size, at 400, 1000 and 4000.
    /// </summary>
    [Theory]
    [InlineData(399, 400)]
    [InlineData(999, 1000)]
    [InlineData(3999, 4000)]
    public void The_sum_of_all_hits_decides_how_large_it_is_written(int less, int more)
    {
        float SizeOf(int damage)
        {
            // Sends the damage in two parts, such as 300 + 99 against 300 + 100, and marks the
            // second as the last. Both parts are called SMALL, so only their sum can make the text
            // larger.
            foreach (var (part, isLast) in new[] { (300, false), (damage - 300, true) })
                Hud.OnUnitReceiveDamage(
                    bench.Foe(),
                    new(SkillEffectType.Damage, part, UnitDamageInfo.DamageStrength.SMALL, SkillEffectFlags.None, isLast),
                    false
                );
            return Newest.size;
        }
        Assert.True(SizeOf(less) < SizeOf(more));
    }

    /// <summary>
    /// The text belongs to the target or the launcher, as the record says. Only a debuff has
    /// another colour, and passive and other effects write nothing.
    /// </summary>
    [Theory]
    [InlineData(SkillEffectCategory.Buff, SkillEffectFxTarget.target, "foe")]
    [InlineData(SkillEffectCategory.Debuff, SkillEffectFxTarget.target, "foe, red")]
    [InlineData(SkillEffectCategory.Buff, SkillEffectFxTarget.launcher, "hero")]
    [InlineData(SkillEffectCategory.Passive, SkillEffectFxTarget.target, "")]
    [InlineData(SkillEffectCategory.Other, SkillEffectFxTarget.target, "")]
    public void An_effect_is_named_below_the_unit_that_it_is_about(SkillEffectCategory category, SkillEffectFxTarget about, string where)
    {
        var record = Effect(SkillEffectType.AttackModifier, 5, 3);
        (record.category, record.ingameTextTarget) = (category, about);
        // The enemy receives the effect in each row, so a text at the hero can only come from the
        // record's text target.
        Hud.OnUnitReceiveSkill(bench.Foe(), Cast(record));
        string Where()
        {
            // Must come first, because Newest needs at least one text.
            if (!Words.Any())
                return "";
            // The parent of the text carries the position. It is compared with the place of the
            // unit on the Hud, and less than 1 apart counts as the same.
            bool IsBelow(Unit unit) => Math.Abs(Newest.owner.Parent!.rect!.anchoredPosition.X - Hud.PlaceOf(unit.owner.position).X) < 1;
            return (
                    IsBelow(bench.Foe()) ? "foe"
                    : IsBelow(bench.Hero()) ? "hero"
                    : "nobody"
                ) + (Newest.color == Skin.Cream ? "" : ", red");
        }
        Assert.Equal(where, Where());
    }

    [Fact]
    public void Each_word_stands_below_the_earlier_ones()
    {
        GameDataManager.Current!.defaultBattleConfig!.messageOnResistance = "RESISTED";
        var curse = Cast(Effect(SkillEffectType.AttackModifier, 5, 3));
        // The flag tells a miss from a resistance: false writes MISS, and true writes the message
        // from the battle settings.
        Hud.OnUnitFailSkill(curse, false);
        Hud.OnUnitFailSkill(curse, false);
        Hud.OnUnitFailSkill(curse, true);
        Pass(0.05f);
        Assert.Equal(["MISS", "MISS", "RESISTED"], Words);
        var heights = World.All<HudUnitText>().ConvertAll(t => t.owner.rect!.anchoredPosition.Y);
        // A larger Y is higher up. More than 30 between neighbours keeps the lines from covering
        // each other.
        Assert.True(heights[0] > heights[1] + 30 && heights[1] > heights[2] + 30);
    }
}
