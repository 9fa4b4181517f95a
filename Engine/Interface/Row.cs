namespace Tarnwick.Engine;

/// Children from left to right, in the middle of its height.
public class Row : Stack
{
    public Row()
        : base(0) => childAlignment = Anchor.MiddleLeft;
}
