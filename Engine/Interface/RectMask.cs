namespace Tarnwick.Engine;

/// Hides and blocks what lies outside its rectangle.
public sealed class RectMask : Component, INeedsRect;
