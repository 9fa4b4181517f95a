namespace Tarnwick.Engine;

/// Hides what lies outside its rectangle, for the eye and for the pointer.
public sealed class RectMask : Component, INeedsRect;
