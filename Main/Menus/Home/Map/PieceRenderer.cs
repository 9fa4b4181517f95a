using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Home.Map;

/// Draws a piece in the world, by name. A hundred points are one world unit. With a height given it is scaled to that and centred.
public sealed class PieceRenderer(string name, float height = 0) : Renderer
{
    Sprite? sprite;
    readonly PieceSlot slot = new();
    public Color color = Color.White;

    /// Added light; the alpha is the share of grey.
    public Color effect = Color.Clear;

    public string Piece
    {
        get => name;
        set
        {
            if (name == value)
                return;
            name = value;
            Look();
        }
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (sprite == null)
            Look();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        slot.Clear();
    }

    void Look()
    {
        if (name.Length == 0)
            sprite = null;
        slot.Show(name, found => sprite = found);
    }

    public override void Draw(DrawList list)
    {
        if (sprite == null)
            return;
        var place = Matrix3x2.CreateScale(0.01f * (height > 0 ? height / sprite.size.Y : 1)) * owner.World;
        if (height > 0)
            place = Matrix3x2.CreateTranslation((sprite.pivot - new Vector2(0.5f)) * sprite.size) * place;
        DrawSprite(list, sprite, place, color, effect.PackPlain());
    }
}
