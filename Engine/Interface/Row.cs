namespace Tarnwick.Engine;

/// Children from left to right, vertically centred.
public class Row : Stack
{
    public Row()
        : base(0) => childAlignment = Anchor.MiddleLeft;
}
