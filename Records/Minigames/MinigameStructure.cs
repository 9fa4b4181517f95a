using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// A node in a minigame's tree: a single action, or several nodes. Its results are played once, when it is done.
public sealed class MinigameStructure
{
    public enum StructureDataType
    {
        Structure,
        Action,
    }

    /// One step after another, any one, all, or all that are required.
    public enum MinigameSequenceType
    {
        Sequence,
        Any,
        All,
        Some,
    }

    [Key("node")]
    public StructureDataType structureDataType;

    [Key("type")]
    public MinigameSequenceType minigameType;

    [Key("steps")]
    public List<MinigameStructure> subStructure = [];

    [Key("action")]
    public MinigameAction? minigameAction;

    [NotContent]
    public int indexOfSequence;

    [NotContent]
    public bool resultIsPlayed;

    [Key("required")]
    public bool requiredForStructureTypeSome;

    [Key("results")]
    public List<MinigameActionResult> minigameActionResults = [];

    bool IsNode =>
        structureDataType == StructureDataType.Structure
        && minigameType is >= MinigameSequenceType.Sequence and <= MinigameSequenceType.Some;

    /// Resets the progress; call it before each play.
    public void Init()
    {
        minigameAction?.Init();
        (indexOfSequence, resultIsPlayed) = (0, false);
        if (structureDataType == StructureDataType.Structure)
            subStructure.ForEach(s => s.Init());
    }

    public bool SequenceIsValidated() =>
        structureDataType switch
        {
            StructureDataType.Action => minigameAction!.validate,
            StructureDataType.Structure => minigameType switch
            {
                MinigameSequenceType.Sequence or MinigameSequenceType.All => subStructure.TrueForAll(s => s.SequenceIsValidated()),
                MinigameSequenceType.Any => subStructure.Exists(s => s.SequenceIsValidated()),
                MinigameSequenceType.Some => subStructure.TrueForAll(s => !s.requiredForStructureTypeSome || s.SequenceIsValidated()),
                _ => false,
            },
            _ => false,
        };

    /// The actions that are possible now.
    public List<MinigameStructure> GetMinigameActionSequences()
    {
        if (structureDataType == StructureDataType.Action)
            return [this];
        if (!IsNode)
            return [];
        if (minigameType == MinigameSequenceType.Sequence)
            return indexOfSequence < subStructure.Count ? subStructure[indexOfSequence].GetMinigameActionSequences() : [];
        return [.. subStructure.Where(s => !s.SequenceIsValidated()).SelectMany(s => s.GetMinigameActionSequences())];
    }

    /// The results to be played now, those of inner nodes first. Each is returned only once.
    public List<MinigameActionResult> GetMinigameActionResults()
    {
        var results = new List<MinigameActionResult>();
        if (IsNode)
            foreach (var step in subStructure)
                results.AddRange(step.GetMinigameActionResults());
        if (resultIsPlayed || !SequenceIsValidated())
            return results;
        resultIsPlayed = true;
        results.AddRange(minigameActionResults);
        return results;
    }

    /// Advances by one step if the current one is done.
    public void NextIndex()
    {
        if (indexOfSequence >= subStructure.Count)
            return;
        foreach (var step in subStructure)
            step.NextIndex();
        if (minigameType == MinigameSequenceType.Sequence && subStructure[indexOfSequence].SequenceIsValidated())
            indexOfSequence++;
    }

    public IEnumerable<MinigameAction> AllActions =>
        subStructure.SelectMany(s => s.AllActions).Append(minigameAction).OfType<MinigameAction>();

    IEnumerable<MinigameActionResult> AllResults => subStructure.SelectMany(s => s.AllResults).Concat(minigameActionResults);

    /// Starts loading the effects that are not loaded yet.
    public List<SkillFxWithoutTarget> GetResultFx()
    {
        var effects = new List<SkillFxWithoutTarget>();
        foreach (var result in AllResults)
        {
            if (
                result is not { actionType: MinigameActionResultType.PLAY_FX, effect: { isPreloaded: false } effect }
                || effects.Contains(effect)
            )
                continue;
            effect.PreloadFx();
            effects.Add(effect);
        }
        return effects;
    }

    /// Starts loading the sounds. A sound that is used twice is listed twice and must be released twice.
    public List<MenuSoundRef> GetResultSound()
    {
        var sounds = new List<MenuSoundRef>();
        foreach (var result in AllResults)
        {
            if (result is not { actionType: MinigameActionResultType.SOUND, soundResult: { } sound })
                continue;
            sound.Load();
            sounds.Add(sound);
        }
        return sounds;
    }
}
