namespace Tarnwick.Main.UI;

/// A part of the drawer that only works while somebody can see it.
public interface IDebugWindow
{
    void Enable();
    void Disable();
}
