namespace Tarnwick.Main.Developer;

/// A part of the debug menu that is only updated while it is visible.
public interface IDebugWindow
{
    void Enable();
    void Disable();
}
