using BattleLib;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// What a unit is doing. It can only act while it is waiting.
public enum UnitActivity
{
    Waiting,
    Acting,

    /// Its animation is over, but not everything that it has caused has been shown.
    ShowingResults,
}

/// One action that a unit shows: its own, an assist, a counter or one by a script. The animation is that of <paramref name="shownAs"/>.
/// <paramref name="then"/> is called when everything has been shown.
public sealed class UnitAction(SkillResult result, SlotSelecter? target, Skill? shownAs, Action then)
{
    public readonly SkillResult result = result;
    public readonly SlotSelecter? target = target;
    public readonly Action then = then;
    public readonly SkillType skillType = result.skill?.skillType ?? SkillType.None;

    /// Waiting when it is over.
    public UnitActivity activity = UnitActivity.Acting;

    /// The unit moves there first, and back afterwards.
    public readonly bool movesToTarget = target != null && shownAs?.IsFlagSet(SkillInfoFlags.Distance) != true;
    public readonly bool hasPrepareAnimation = (shownAs?.clientRef as SkillData)?.hasPrepareAnim == true;
    public readonly bool hasFinishAnimation = (shownAs?.clientRef as SkillData)?.hasFinishAnim == true;

    /// Replaces the animation of the skill.
    public UnitCustomAnimation customAnimation;
    public bool isAssist;

    /// Set while the cinematic of an ultimate begins.
    public UltimateSkillCinematicController? cinematic;

    /// Assisting units that have not finished yet.
    public readonly HashSet<Unit> helpers = [];

    /// Units that will counter, in order.
    public readonly List<LinkedUnitSkillResult> counters = [];
}
