/*
 * Records which tutorial sequences are finished and the step reached in others; Update merges in a
 * second state.
 */
using Tarnwick.Engine;

namespace Tarnwick.Records.Wire;

/// The player's progress in the tutorials.
public sealed class TutorialState
{
    public HashSet<string> finishedSequences = [];
    public Dictionary<string, TutorialSequenceState> sequenceStates = [];

    public void Update(TutorialState? other)
    {
        // A union removes nothing, so finished sequences stay finished. A null other changes
        // nothing.
        finishedSequences.UnionWith(other?.finishedSequences ?? []);
        // For a name in both, the other's state wins, even if its step is earlier. The object is
        // shared, not copied.
        foreach (var (name, state) in other?.sequenceStates ?? [])
            sequenceStates[name] = state;
    }

    public void UpdateSequenceState(string sequenceName, string stepName)
    {
        if (!sequenceStates.TryGetValue(sequenceName, out var state))
            sequenceStates[sequenceName] = state = new() { sequenceName = sequenceName };
        state.stepName = stepName;
    }

    public override string ToString() => Json.Write(this);
}

public sealed class TutorialSequenceState
{
    public string sequenceName = "";
    public string stepName = "";

    public override string ToString() => Json.Write(this);
}
