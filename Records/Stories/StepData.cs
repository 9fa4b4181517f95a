using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// What the first steps and the steps of lessons have in common: a name to go on from after a break, and parameters.
public abstract class StepData
{
    [Key("step")]
    public string stepName = "";

    [Key("params")]
    public List<MultichoiceData> additionalParams = [];

    public MultichoiceData? GetParams(string name) => additionalParams.Find(p => p.name == name);
}
