namespace Tarnwick.Engine;

/// A sprite in the world.
public class SpriteRenderer : Renderer
{
    public Sprite? sprite;
    public Color color = Color.White;

    /// Added light; its alpha is the share of grey.
    public Color effect = Color.Clear;

    public override void Draw(DrawList list)
    {
        if (sprite != null)
            DrawSprite(list, sprite, owner.World, color, effect.PackPlain());
    }
}
