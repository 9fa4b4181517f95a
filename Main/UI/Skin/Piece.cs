namespace Tarnwick.Main.UI;

/// A picture of a piece.
public sealed class Piece : Icon
{
    string pieceName;

    /// What has been asked for and must be given back.
    string? taken;

    public Piece(string name) => pieceName = name;

    /// An icon fills its place here. Loaded pictures do not ask: there, icons take turns with faces and gear, which have no clear edge.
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

    /// Not before it is seen: much of what is made may never be shown, or its content is still on the way.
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
