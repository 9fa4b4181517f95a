/*
 * Darkens what a window shows beyond the 1600 by 900 picture. Draw treats width and height
 * separately and lays bands of rising shade on both sides of an axis that is too long. Dusk gives
 * the shade at a band's edge, and Band turns two such edges into one quad.
 */
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Minigames.Rooms;

/// Darkens the area around a room's picture in wider or higher windows.
sealed class Nightfall : Graphic
{
    /// The shade starts a little inside the picture and deepens gradually, so that no edge shows.
    const float inside = 70;
    const int steps = 6;

    /// <summary>
    /// Half the picture's size, as everything is measured from the middle.
    /// </summary>
    static readonly Vector2 picture = new(800, 450);

    readonly float darkest;

    /// <summary>
    /// The shade takes no presses, so they reach what lies beneath.
    /// </summary>
    public Nightfall(float darkest) => (this.darkest, raycastTarget) = (darkest, false);

    public override void Draw(DrawList list, float alpha)
    {
        // The list's view is changed for this drawing only and must be put back at the end, or
        // later graphics would be misplaced.
        var outer = list.view;
        list.view = owner.World * outer;
        var window = owner.rect!.Area.Size / 2;
        for (var axis = 0; axis < 2; axis++)
        {
            // An overhang of 1 or less is not worth a shade.
            if (window[axis] <= picture[axis] + 1)
                continue;
            // For half a window of 1000 the shade starts at 800 - 70 = 730, and six bands of 45
            // share the remaining 270.
            var from = picture[axis] - inside;
            var way = window[axis] - from;
            foreach (var side in (ReadOnlySpan<float>)[-1, 1])
                for (var i = 0; i < steps; i++)
                    Band(axis, side * (from + way * i / steps), side * (from + way * (i + 1) / steps), Dusk(i), Dusk(i + 1));
        }
        list.view = outer;

        float Dusk(int step)
        {
            // A smooth step: 0 at the first edge, half of darkest at step 3, all of it at step 6,
            // with no hard change at either end.
            var share = (float)step / steps;
            return darkest * share * share * (3 - 2 * share);
        }

        void Band(int axis, float start, float end, float light, float dark)
        {
            var across = window[1 - axis];
            list.Quad(
                Texture.White,
                Corner(start, -across, light),
                Corner(end, -across, dark),
                Corner(end, across, dark),
                Corner(start, across, light)
            );

            // Along and beside swap places for the second axis, so one function serves both
            // directions.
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
