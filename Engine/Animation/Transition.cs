namespace Tarnwick.Engine;

/// A transition to another state. It is taken when all conditions hold.
public sealed class Transition(string to, params Condition[] conditions)
{
    public string To { get; } = to;
    public Condition[] Conditions { get; } = conditions;

    /// Open only after this share of the clip, in every pass. 1 is the end.
    public float? exit;

    /// A transition that is taken when the clip ends.
    public static Transition AtEnd(string to, params Condition[] conditions) => new(to, conditions) { exit = 1 };
}

public enum Test
{
    Trigger,
    On,
    Off,
    Is,
    Above,
    Below,
}

public readonly record struct Condition(string Parameter, Test Test, float Value = 0)
{
    /// The trigger is reset when the transition is taken.
    public static Condition Trigger(string name) => new(name, Test.Trigger);

    public static Condition On(string name) => new(name, Test.On);

    public static Condition Off(string name) => new(name, Test.Off);

    public static Condition Is(string name, int value) => new(name, Test.Is, value);

    public static Condition Above(string name, float value) => new(name, Test.Above, value);

    public static Condition Below(string name, float value) => new(name, Test.Below, value);

    public bool Holds(float value) =>
        Test switch
        {
            Test.Trigger or Test.On => value != 0,
            Test.Off => value == 0,
            Test.Is => value == Value,
            Test.Above => value > Value,
            _ => value < Value,
        };
}
