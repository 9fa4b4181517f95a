namespace Tarnwick.Engine;

/// The drawing order of whole groups, back to front.
public enum SortingLayer
{
    Default,
    AboveDefault,
    Popup,
    AboveAll,
}
