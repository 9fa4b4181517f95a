using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// What first steps and steps of tutorials have in common: a name by which progress is saved, and parameters.
public abstract class StepData
{
    [Key("step")]
    public string stepName = "";

    [Key("params")]
    public List<MultichoiceData> additionalParams = [];

    /// Waits until the screen is visible. The curtain may start to rise only within the delay.
    public bool waitForTransitionComplete;
    public float defaultDelay = 2;

    public MultichoiceData? GetParams(string name) => additionalParams.Find(p => p.name == name);
}
