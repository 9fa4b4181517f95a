using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Minigames.Rooms;

/// A picture in a room, in its own size or of a given width. Its position is the middle of its lower edge.
sealed class Prop(string piece, float width = 0) : Renderer
{
    /// The point of the picture that lies at the object's position, as a share from the lower left corner.
    public Vector2 anchor = new(0.5f, 0);
    public Color color = Color.White;

    /// Added light; its alpha is the share of grey.
    public Color effect = Color.Clear;

    /// Adds its light instead of covering what lies behind.
    public bool glows;

    Sprite? sprite;
    readonly PieceSlot slot = new();

    protected override void OnCreate()
    {
        base.OnCreate();
        slot.Show(piece, found => sprite = found);
    }

    protected override void OnDestroy()
    {
        slot.Clear();
        base.OnDestroy();
    }

    public override void Draw(DrawList list)
    {
        if (sprite == null || color.A <= 0)
            return;
        var place =
            Matrix3x2.CreateTranslation((sprite.pivot - anchor) * sprite.size)
            * Matrix3x2.CreateScale(0.01f * (width > 0 ? width / sprite.size.X : 1))
            * owner.World;
        DrawSprite(list, sprite, place, color, effect.PackPlain(), glow: glows ? 1 : 0);
    }

    /// A round light.
    public static Prop Light(string colour, float size, float strength = 1) =>
        new("glow", size)
        {
            anchor = new(0.5f),
            glows = true,
            color = Color.Hex(colour).WithAlpha(strength),
        };
}

/// The cord of a hanging object.
sealed class Cord(float length) : Renderer
{
    static readonly uint ink = Skin.Outline.Pack();

    public override void Draw(DrawList list)
    {
        var (side, end) = (0.03f, -length / 100);
        list.Quad(Texture.White, Corner(-side, end), Corner(side, end), Corner(side, 0), Corner(-side, 0));

        Vertex Corner(float x, float y) =>
            new()
            {
                position = Vector2.Transform(new(x, y), owner.World),
                uv = new(0.5f),
                color = ink,
            };
    }
}

/// Clips its children to a rectangle, for a window or the gap under a bed.
sealed class Opening(float width, float height) : Renderer
{
    protected override void OnStart() => owner.Add(new SceneObject("End", new End()));

    public override void Draw(DrawList list)
    {
        var half = new Vector2(width, height) / 200;
        Vector2 from = Vector2.Transform(-half, owner.World * list.view),
            to = Vector2.Transform(half, owner.World * list.view);
        list.PushMask(new(from, to - from));
    }

    /// Ends the clipping after the last child.
    sealed class End : Renderer
    {
        public override void Draw(DrawList list) => list.PopMask();
    }
}
