namespace Tarnwick.Engine;

/// The order between whole groups of things, back to front.
public enum SortingLayer
{
    Default,
    AboveDefault,
    Popup,
    AboveAll,
}
