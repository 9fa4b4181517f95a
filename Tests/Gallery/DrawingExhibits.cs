/*
 * Draws one texture that is computed in code through six sprite renderers, which differ in colour,
 * effect or transform, so it needs no image files.
 */
using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Gallery;

static class DrawingExhibits
{
    static Texture Checks()
    {
        var pixels = new byte[64 * 64 * 4];
        for (var i = 0; i < 64 * 64; i++)
        {
            var (x, y) = (i % 64, i / 64);
            // The circle has a radius of 30 around (32, 32), as 900 is 30 squared. Pixels outside
            // it keep the zeros of the new array and so stay transparent.
            var inside = (x - 32) * (x - 32) + (y - 32) * (y - 32) < 900;
            // Squares are 8 pixels wide: (8, 0) sums to 1 and is dark, (8, 8) sums to 2 and is
            // light.
            var light = (x / 8 + y / 8) % 2 == 0;
            if (inside)
            {
                pixels[i * 4] = (byte)(light ? 255 : 90);
                pixels[i * 4 + 1] = (byte)(light ? 200 : 60);
                // Inside the circle y is at most 61, so this reaches 183 and fits a byte.
                pixels[i * 4 + 2] = (byte)(y * 3);
                pixels[i * 4 + 3] = 255;
            }
        }
        return new("checks", 64, 64, pixels);
    }

    /// Plain, tinted, flashing, grey, glowing, turned and mirrored, from left to right.
    [Exhibit("drawing/sprites")]
    static void Sprites()
    {
        Scenes.Active.Add(new("Camera", new Camera { size = 3, background = Color.Hex("#3B2F6B") }));
        var texture = Checks();
        var sprite = new Sprite
        {
            name = "checks",
            texture = texture,
            source = new(0, 0, 64, 64),
            size = new(1, 1),
        };
        SpriteRenderer[] looks =
        [
            new(),
            new() { color = Color.Hex("#8EDD7C") },
            new() { effect = new(1, 1, 1, 0) },
            new() { effect = new(0, 0, 0, 1) },
            new() { color = new(1, 1, 1, 0.4f) },
            new(),
        ];
        // Steps of 1.3 run from -3.9 to 2.6. The last one alone is turned, and mirrored by its
        // negative x scale.
        for (var i = 0; i < looks.Length; i++)
        {
            looks[i].sprite = sprite;
            Scenes.Active.Add(
                new("look", looks[i])
                {
                    localPosition = new(i * 1.3f - 3.9f, 0.8f, 0),
                    localRotation = i == 5 ? 30 : 0,
                    localScale = i == 5 ? new(-1, 1) : Vector2.One,
                }
            );
        }
    }
}
