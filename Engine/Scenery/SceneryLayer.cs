using System.Numerics;

namespace Tarnwick.Engine;

/// Draws one layer of a landscape, with its small motions.
public sealed class SceneryLayer : Renderer
{
    public required SceneryLayerData data;

    /// The picture of a lamp's light, drawn large and soft.
    public Sprite? glow;

    /// World units for each point of the art.
    const float scale = 0.01f;

    /// Drifting things that leave on one side return on the other; this far from the middle, in points.
    const float edge = 1250;
    public float alpha = 1;

    public override void Draw(DrawList list)
    {
        if (alpha > 0)
            Draw(list, data, Matrix3x2.CreateScale(scale) * owner.World, (float)(Clock.Now % 3600), glow, edge, alpha);
    }

    public static void Draw(DrawList list, SceneryLayerData data, Matrix3x2 place, float time, Sprite? glow, float edge, float alpha = 1)
    {
        var veil = Color.White.WithAlpha(alpha);
        var number = 0;
        foreach (var thing in data.things)
        {
            number++;
            var at = thing.place;
            var own = Matrix3x2.CreateScale(thing.scale);
            // Neighbours move alike, as in the same wind.
            var wave = time * 1.4f + at.X * 0.004f + number * 0.3f;
            var gust = MathF.Sin(wave) + 0.4f * MathF.Sin(wave * 2.3f);
            if (thing.sway != 0)
                own *= Matrix3x2.CreateRotation(thing.sway * gust * (MathF.PI / 180));
            if (thing.turn != 0)
                own *= Matrix3x2.CreateRotation(thing.turn * time % 360 * (MathF.PI / 180));
            if (thing.bob != 0)
                at.Y += thing.bob * MathF.Sin(wave * 1.3f);
            if (thing.drift != 0)
                at.X = (at.X + edge + thing.drift * time) % (2 * edge) - edge;
            own.Translation = at;
            list.Sprite(thing.sprite, own * place, (thing.color * list.light * veil).Pack());
        }
        if (glow != null)
            foreach (var light in data.lights)
            {
                var wave = time * 7 + light.place.X;
                var strength = 1 - light.flicker * (0.5f + 0.3f * MathF.Sin(wave) + 0.2f * MathF.Sin(wave * 2.7f));
                list.Sprite(
                    glow,
                    Matrix3x2.CreateScale(light.size / glow.size.X) * Matrix3x2.CreateTranslation(light.place) * place,
                    (light.color * new Color(strength, strength, strength) * veil).Pack(1)
                );
            }
        // 20 seconds in, so that the snow already covers the whole picture.
        data.air?.Draw(list, time + 20, place, alpha: alpha);
    }
}
