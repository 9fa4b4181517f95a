/*
 * Computes each position afresh from the unscaled clock and random values drawn once per object,
 * so nothing adds up between frames and the fall goes on while the game is paused. Create fills an
 * area with such pieces.
 */
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Lets a snowflake, star or leaf sink again and again.
public sealed class Falling : Component
{
    readonly float speed = Dice.Any.Between(40, 90);
    readonly float sway = Dice.Any.Between(10, 40);
    readonly float phase = Dice.Any.Between(0, 10);
    readonly float start = Dice.Any.Share();
    readonly float way = Dice.Any.Share();

    protected override void OnFrame()
    {
        var room = owner.Parent!.rect!.Size;
        // The way is 60 longer than the area, 30 beyond each edge, where the jump back happens. At
        // a height of 600, fallen runs from 0 to 660 and the place from 330 to −330.
        var fallen = (start * (room.Y + 60) + (float)Clock.UnscaledNow * speed) % (room.Y + 60);
        owner.rect!.anchoredPosition = new(
            (way - 0.5f) * room.X + MathF.Sin((float)Clock.UnscaledNow * 0.7f + phase) * sway,
            room.Y / 2 + 30 - fallen
        );
        owner.localRotation = ((float)Clock.UnscaledNow + phase) * speed * 0.4f;
    }

    /// An area with many of them.
    public static SceneObject Create(string piece, int count, float smallest, float largest)
    {
        var sky = new SceneObject("Sky", RectTransform.Fill());
        for (var i = 0; i < count; i++)
        {
            var size = Dice.Any.Between(smallest, largest);
            var look = new Piece(piece) { raycastTarget = false, color = Color.White.WithAlpha(Dice.Any.Between(0.35f, 0.8f)) };
            sky.Add(new SceneObject(piece, Skin.Middle(size, size), look, new Falling()));
        }
        return sky;
    }
}
