using System.Collections;

namespace Tarnwick.Engine;

/// What a routine may wait for, besides <c>null</c> (the next frame), another routine, an <see cref="IEnumerator"/> or any
/// <see cref="IPending"/>.
public abstract class Wait : IPending
{
    public abstract bool IsDone { get; }

    public static readonly object EndOfFrame = new();

    /// In game time, which stops while the game is paused.
    public static Wait Seconds(float seconds) => new Until(Clock.Now + seconds, false);

    public static Wait RealSeconds(float seconds) => new Until(Clock.Real + seconds, true);

    /// The condition is checked once a frame, also while the game is paused.
    public static Wait For(Func<bool> condition) => new Condition(condition);

    sealed class Until(double time, bool real) : Wait
    {
        public override bool IsDone => (real ? Clock.Real : Clock.Now) >= time - 1e-6;
    }

    sealed class Condition(Func<bool> condition) : Wait
    {
        public override bool IsDone => condition();
    }
}
