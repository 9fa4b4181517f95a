using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Minigames.Rooms;

/// Where a window is wider or higher than the picture of a room, the room goes on into the dark.
sealed class Nightfall : Graphic
{
    /// The dark begins a little inside the picture, so that no edge shows.
    const float inside = 70;

    static readonly Vector2 picture = new(800, 450);

    public Nightfall() => raycastTarget = false;

    public override void Draw(DrawList list, float alpha)
    {
        var outer = list.view;
        list.view = owner.World * outer;
        var window = owner.rect!.Area.Size / 2;
        for (var axis = 0; axis < 2; axis++)
        {
            if (window[axis] <= picture[axis] + 1)
                continue;
            float from = picture[axis] - inside,
                near = picture[axis] + 0.3f * (window[axis] - picture[axis]);
            foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            {
                Band(axis, side * from, side * near, 0, 0.8f);
                Band(axis, side * near, side * window[axis], 0.8f, 0.97f);
            }
        }
        list.view = outer;

        void Band(int axis, float start, float end, float light, float dark)
        {
            var across = window[1 - axis];
            list.Quad(
                Texture.White,
                Material.Default,
                Corner(start, -across, light),
                Corner(end, -across, dark),
                Corner(end, across, dark),
                Corner(start, across, light)
            );

            Vertex Corner(float along, float beside, float shade) =>
                new()
                {
                    position = axis == 0 ? new(along, beside) : new(beside, along),
                    uv = new(0.5f),
                    color = Skin.Night.WithAlpha(shade * alpha).Pack(),
                };
        }
    }
}
