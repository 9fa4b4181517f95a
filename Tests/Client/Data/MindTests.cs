/*
 * Creates one mind from a hand-made rule list and checks how the factory turns the SkillData of
 * the rules into skills: rules that name the same data get one instance, which then also carries
 * its kind and its energy gain.
 */
using BattleLib;
using Tarnwick.Records;
using Xunit;

namespace Tarnwick.Tests.Client.Data;

/// The rules by which units decide for themselves.
public sealed class MindTests
{
    [Fact]
    public void Rules_that_name_the_same_skill_share_its_cooldown()
    {
        static UnitAIActionData Rule(UnitAIActionType action, SkillData? skill) => new() { action = action, skill = skill };
        var trick = new SkillData { coolDown = 3 };
        var mind = UnitAIFactory.CreateUnitAI(
            new()
            {
                actionList =
                [
                    Rule(UnitAIActionType.LaunchActionB, trick),
                    Rule(UnitAIActionType.LaunchActionB, trick),
                    Rule(UnitAIActionType.LaunchActionA, new()),
                    Rule(UnitAIActionType.LaunchActionA, null),
                ],
            }
        );
        var skills = mind.actionList.ConvertAll(rule => rule.skill);
        Assert.Same(skills[0], skills[1]);
        Assert.Null(skills[3]);
        // Four rules leave two entries, in the order of first appearance: the two rules with trick
        // share one, and the rule without a skill adds none.
        Assert.Equal(new[] { skills[0]!, skills[2]! }, mind.sharedSkills!);
        // They count as the unit's own skills of their kind, which also fill the gauge.
        Assert.Equal((SkillType.ActionB, SkillType.ActionA), (skills[0]!.skillType, skills[2]!.skillType));
        Assert.All(mind.sharedSkills!, skill => Assert.True(skill.ultimateSkillEnergyGain > 0));
    }
}
