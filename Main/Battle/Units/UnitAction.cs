using BattleLib;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// One action that a unit plays: its own, an assist, a counter, or what a script lets it do. It moves like the skill
/// <paramref name="shownAs"/>, and when everything has been shown, <paramref name="then"/> hands over.
public sealed class UnitAction(SkillResult result, SlotSelecter? target, Skill? shownAs, Action then)
{
    public readonly SkillResult result = result;
    public readonly SlotSelecter? target = target;
    public readonly Action then = then;
    public readonly SkillType skillType = result.skill!.skillType;

    /// The unit runs there first, and back afterwards.
    public readonly bool movesToTarget = target != null && shownAs?.IsFlagSet(SkillInfoFlags.Distance) != true;
    public readonly bool hasPrepareAnimation = (shownAs?.clientRef as SkillData)?.hasPrepareAnim == true;
    public readonly bool hasFinishAnimation = (shownAs?.clientRef as SkillData)?.hasFinishAnim == true;

    /// In place of the skill's own.
    public UnitCustomAnimation customAnimation;
    public bool isAssist;

    /// While an ultimate opens.
    public UltimateSkillCinematicController? cinematic;

    /// Who strikes along and has not finished yet.
    public readonly HashSet<Unit> helpers = [];

    /// Who will strike back, in order.
    public readonly List<LinkedUnitSkillResult> counters = [];
}
