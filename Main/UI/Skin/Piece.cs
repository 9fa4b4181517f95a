namespace Tarnwick.Main.UI;

/// Shows a piece of <see cref="Pieces"/>.
public sealed class Piece : Icon
{
    readonly PieceSlot slot = new();
    string pieceName;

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
        slot.Clear();
    }

    void Look() => slot.Show(pieceName, found => sprite = found);
}
