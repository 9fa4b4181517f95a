using System.Numerics;

namespace Tarnwick.Engine;

public enum TouchPhase
{
    Began,
    Moved,
    Stationary,
    Ended,
    Cancelled,
}

/// A finger on the screen, or the left mouse button. Positions are pixels from the lower left corner.
public readonly record struct Touch(int FingerId, Vector2 Position, TouchPhase Phase);
