using System.Numerics;

namespace Tarnwick.Engine;

/// Draws a figure: first the backs of all parts, then all fronts, so that the thick outline surrounds the whole figure in every pose.
public sealed partial class Skeleton
{
    public bool hasShadow = true;

    /// <paramref name="effect"/> is additive light in red, green and blue; its alpha is the share of grey.
    public void Draw(DrawList list, Matrix3x2 place, Color color, Color effect = default)
    {
        Place();
        var light = color * list.light;
        var packedEffect = effect.PackPlain();
        if (hasShadow && Data is { shadow: { } shadow, shadowWidth: > 0 } && ground >= 0)
        {
            // The shadow stays on the ground when the figure jumps.
            var below = Matrix3x2.CreateScale(Data.shadowWidth / shadow.size.X) * bones[ground];
            list.Sprite(shadow, below * place, color.WithAlpha(color.A * list.light.A).Pack());
        }
        for (var i = 0; i < shown.Length; i++)
            if (shown[i]?.back is { } back && colors[i].A * tints[i].A > 0.01f)
                list.Sprite(
                    back,
                    bones[Data.slots[i].bone] * place,
                    light.WithAlpha(light.A * colors[i].A * tints[i].A).Pack(),
                    packedEffect
                );
        for (var i = 0; i < shown.Length; i++)
            if (shown[i]?.front is { } front && colors[i].A * tints[i].A > 0.01f)
                list.Sprite(
                    front,
                    bones[Data.slots[i].bone] * place,
                    (light * colors[i] * tints[i]).Pack(Data.slots[i].glows ? 1 : 0),
                    packedEffect
                );
    }

    /// Draws the whole figure in one colour, without its shadow.
    public void DrawSilhouette(DrawList list, Matrix3x2 place, Color color)
    {
        Place();
        var (black, light) = (Color.Black.WithAlpha(color.A).Pack(), color.WithAlpha(0).PackPlain());
        for (var i = 0; i < shown.Length; i++)
            if ((shown[i]?.back ?? shown[i]?.front) is { } sprite && colors[i].A * tints[i].A > 0.01f && !Data.slots[i].glows)
                list.Sprite(sprite, bones[Data.slots[i].bone] * place, black, light);
    }

    /// The area of all current pictures, in the figure's own space.
    public Area Bounds
    {
        get
        {
            Place();
            Vector2 min = new(float.MaxValue),
                max = new(float.MinValue);
            for (var i = 0; i < shown.Length; i++)
            {
                if ((shown[i]?.front ?? shown[i]?.back) is not { } sprite)
                    continue;
                var from = sprite.Covered.Min - sprite.pivot * sprite.size;
                for (var corner = 0; corner < 4; corner++)
                {
                    var point = Vector2.Transform(
                        from + sprite.Covered.Size * new Vector2(corner & 1, corner >> 1),
                        bones[Data.slots[i].bone]
                    );
                    (min, max) = (Vector2.Min(min, point), Vector2.Max(max, point));
                }
            }
            return min.X > max.X ? default : new(min, max - min);
        }
    }
}
