namespace Tarnwick.Main.UI;

/// Shows a piece of <see cref="Pieces"/>.
public sealed class Piece : Icon
{
    string pieceName;

    /// The name of the loaded piece, which must be released.
    string? taken;

    public Piece(string name) => pieceName = name;

    /// Icons are drawn larger to fill their place. <see cref="LoadedImage"/> does not do that, because it also shows faces and gear.
    protected override float Bleed => Shown?.bleed ?? 1;

    public string Name
    {
        get => pieceName;
        set
        {
            if (pieceName == value)
                return;
            pieceName = value;
            Look();
        }
    }

    /// Loaded only when it becomes visible, because many parts of screens are never shown.
    protected override void OnEnable()
    {
        if (sprite == null)
            Look();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (taken != null)
            Pieces.GiveBack(taken);
    }

    void Look()
    {
        var (before, wanted) = (taken, pieceName);
        var isThere = Pieces.Get(wanted, found =>
        {
            if (pieceName == wanted)
                sprite = found;
        });
        taken = isThere ? wanted : null;
        if (before != null)
            Pieces.GiveBack(before);
    }
}
