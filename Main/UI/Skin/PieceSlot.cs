using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Holds one piece at a time. Whoever has it must clear it at its end.
public sealed class PieceSlot
{
    string wanted = "";

    /// The name of the loaded piece, which must be released.
    string? taken;

    /// Passes the piece on when it is loaded, unless another one is wanted by then. Releases the one before.
    public void Show(string name, Action<Sprite> show)
    {
        var before = taken;
        wanted = name;
        var isThere = name.Length > 0 && Pieces.Get(name, found =>
            {
                if (wanted == name)
                    show(found);
            });
        taken = isThere ? name : null;
        if (before != null)
            Pieces.GiveBack(before);
    }

    public void Clear() => Show("", _ => { });
}
