/*
 * Checks a hero's record when it is enabled. Faults yields one message at a time, and OnEnabled
 * logs each directly behind nameLoca, so a message must bring its own leading space or colon.
 */
using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

public sealed partial class PlayableUnitData
{
    /// Logs what is missing. The hero can be used anyway.
    public override void OnEnabled()
    {
        foreach (var fault in Faults())
            Log.Error(nameLoca + fault);
    }

    internal IEnumerable<string> Faults()
    {
        // The stat curves are read at star − 1, so each star up to the maximum needs its entry.
        if (segments.healthSegments.Count != GameConstants.maxStarLevel)
            yield return $": Health Segments should have {GameConstants.maxStarLevel} items";
        if (segments.attackSegments.Count != GameConstants.maxStarLevel)
            yield return $": Attack Segments should have {GameConstants.maxStarLevel} items";
        // The else branch reads slots 0 and 1 directly and relies on this count.
        if (Actions.Count < 2)
            yield return " has not enough action skills";
        else
        {
            // Comparing with false also catches a slot that is null.
            if (Actions[0]?.IsEmpty != false)
                yield return " has no Action A skill";
            if (Actions[1]?.IsEmpty != false)
                yield return " has no Action B skill";
        }
        if (skills.ultimateSkills?.IsEmpty != false)
            yield return " has no ultimate skill";
        if (Passives.Count == 0 || Passives[0]?.IsEmpty != false)
            yield return " has no passive skill";
        for (var slot = 0; slot < Actions.Count; slot++)
            foreach (var level in Gaps(Actions[slot]))
                yield return $": action skill [{slot}][{level}] cannot be null";
        foreach (var level in Gaps(skills.ultimateSkills))
            yield return $": ultimate skill [{level}] cannot be null";
        foreach (var level in Gaps(Passives.FirstOrDefault()))
            yield return $": passive skill [{level}] cannot be null";
    }

    /// <summary>
    /// Yields indexes from 0, so a gap at 1 is the skill for level 2. For a missing slot or list
    /// the comparison with null is false, and nothing is yielded.
    /// </summary>
    static IEnumerable<int> Gaps(MultiLevelSkill? slot)
    {
        for (var i = 0; i < slot?.skillList?.Count; i++)
            if (slot.skillList[i] == null)
                yield return i;
    }
}
