/*
 * Fills the active scene with two gallery exhibits, one of easing curves and one of particle
 * effects. Each method marked with Exhibit calls Open for the camera, gets its shapes from Piece,
 * adds its objects and returns; what moves afterwards is driven by tweens or particle renderers.
 * Piece computes its pixels itself, so these exhibits need no built art.
 */
using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Gallery;

static class AnimationExhibits
{
    /// <summary>
    /// Has no behaviour of its own; Easings passes it to every tween as the component that the
    /// tween belongs to.
    /// </summary>
    sealed class Stage : Component;

    /// A white disc with a soft rim, or a star, to be tinted.
    static Sprite Piece(bool star)
    {
        const int Size = 64;
        var pixels = new byte[Size * Size * 4];
        for (var i = 0; i < Size * Size; i++)
        {
            // Measured from the centre of the pixel to the middle of the picture, so that the
            // shape comes out symmetrical.
            var at = new Vector2(i % Size + 0.5f - Size / 2f, i / Size + 0.5f - Size / 2f);
            // Runs from 1 at a point of the star to 0 halfway between two, five times round,
            // starting where x is 0 and y negative. The + 10 keeps the value positive, because %
            // would keep a minus sign.
            var tip = MathF.Abs((MathF.Atan2(at.X, -at.Y) / MathF.Tau * 5 + 10) % 1 - 0.5f) * 2;
            // The star reaches 14 + 16 = 30 pixels at its points and 14 between them, the disc 29
            // all round; both stay inside the half width of 32.
            var reach = star ? 14 + 16 * tip * tip : 29;
            // The rim fades over one pixel: with a reach of 29, a distance of 28.5 gives 0.5 and
            // so 127. All four channels get this value, so the colour fades together with the
            // alpha.
            pixels.AsSpan(i * 4, 4).Fill((byte)(Math.Clamp(reach - at.Length(), 0, 1) * 255));
        }
        return new()
        {
            name = "piece",
            texture = new("piece", Size, Size, pixels),
            source = new(0, 0, Size, Size),
            size = Vector2.One,
        };
    }

    static Stage Open()
    {
        var stage = new Stage();
        Scenes.Active.Add(new("Camera", stage, new Camera { size = 3.6f, background = Color.Hex("#3B2F6B") }));
        return stage;
    }

    /// Each easing as a line of its own: time runs to the right, the way upward.
    [Exhibit("animation/easings")]
    static void Easings()
    {
        var stage = Open();
        var dot = Piece(false);
        (string Name, Func<float, float> Ease)[] eases =
        [
            ("Linear", Ease.Linear),
            ("InSine", Ease.InSine),
            ("OutSine", Ease.OutSine),
            ("InOutSine", Ease.InOutSine),
            ("InCubic", Ease.InCubic),
            ("OutCubic", Ease.OutCubic),
            ("OutExpo", Ease.OutExpo),
            ("InBack", Ease.InBack),
            ("OutBack", Ease.OutBack),
            ("Curve", new Curve((0, 0), (0.3f, 0.8f), (0.6f, 0.7f), (1, 1)).At),
        ];
        var page = new SceneObject("Page", new Canvas());
        Scenes.Active.Add(page);
        for (var i = 0; i < eases.Length; i++)
        {
            var (name, ease) = eases[i];
            // Five columns, 300 apart, in two rows. The curve with i = 7 has its corner at (-100,
            // -320).
            var corner = new Vector2(-700 + i % 5 * 300, i < 5 ? 110 : -320);
            page.Add(
                new SceneObject(
                    name,
                    RectTransform.At(corner.X + 100, corner.Y - 60, 260, 40),
                    new Label(name, 34)
                    {
                        color = Color.Hex("#FFF3D6"),
                        outline = 0.09f,
                        horizontal = HorizontalAlignment.Center,
                    }
                )
            );
            SceneObject Dot(float size, string color) =>
                new("Dot", RectTransform.At(0, 0, size, size), new Image { sprite = dot, color = Color.Hex(color) });
            // Maps time and eased value to a square of 200 above the corner: Linear at 0.5 lies at
            // (100, 100) from it. Easings that go below 0 or above 1 leave the square. The corner
            // and ease belong to this turn of the loop, so each runner keeps its own curve.
            void Put(SceneObject what, float x) => what.rect!.anchoredPosition = corner + new Vector2(x, ease(x)) * 200;
            // A trail of small still marks draws the curve; the runner added later follows the
            // same path through the same Put.
            for (var x = 0f; x <= 1; x += 0.02f)
            {
                var mark = Dot(8, "#9C8BE0");
                page.Add(mark);
                Put(mark, x);
            }
            var runner = Dot(26, "#FFC94A");
            page.Add(runner);
            _ = new Tween(stage, 0, 1, 1.5f, x => Put(runner, x)) { loops = -1, backAndForth = true };
        }
    }

    /// A fountain, sparks with tails, a ring of stars that fly to a counter, and the fountain again, mirrored and small.
    [Exhibit("animation/particles")]
    static void Fountain()
    {
        Open();
        Sprite dot = Piece(false),
            star = Piece(true);
        // Shared by the fountain and its mirrored copy, so a change here shows in both.
        var water = new ParticleEffect
        {
            sprites = [dot],
            loop = true,
            rate = 90,
            life = (1.2f, 1.6f),
            speed = (5, 6),
            direction = (76, 92),
            gravity = new(0, -8),
            size = (0.1f, 0.26f),
            sizeOverLife = new((0, 0.4f), (0.2f, 1), (1, 0.2f)),
            colors = [Color.Hex("#FFFFFF"), Color.Hex("#7FD8F5"), Color.Hex("#3E8FD8")],
        };
        // A new burst starts every 0.6 while sparks live up to 0.7, so the last of one burst
        // overlap the first of the next.
        var sparks = new ParticleEffect
        {
            sprites = [dot],
            loop = true,
            duration = 0.6f,
            bursts = [(0, 24)],
            life = (0.4f, 0.7f),
            speed = (2, 6),
            drag = 2,
            gravity = new(0, -4),
            size = 0.07f,
            stretch = 0.6f,
            sizeOverLife = new((0, 1), (0.6f, 1), (1, 0)),
            colors = [Color.Hex("#FFF3B0"), Color.Hex("#FF8A3C")],
            glow = 0.7f,
        };
        // Stars live at most 1.2, which is also the length of a round, so one ring is gone when
        // the next begins.
        var stars = new ParticleEffect
        {
            sprites = [star],
            loop = true,
            duration = 1.2f,
            bursts = [(0, 12)],
            shape = ParticleShape.Ring,
            extent = new(0.3f),
            outward = true,
            life = (0.9f, 1.2f),
            speed = 2.2f,
            drag = 3,
            size = (0.3f, 0.42f),
            spin = (-180, 180),
            sizeOverLife = new((0, 0), (0.15f, 1), (0.8f, 1), (1, 0.4f)),
            colors = [Color.Hex("#FFC94A")],
        };
        Scenes.Active.Add(
            new("fountain", new ParticleRenderer { effect = water, Particles = { seed = 1 } }) { localPosition = new(-4, -2.4f, 0) }
        );
        // Same effect and same seed as the fountain; only the scale differs, whose negative x
        // flips the picture and whose 0.5 halves it.
        Scenes.Active.Add(
            new("mirrored", new ParticleRenderer { effect = water, Particles = { seed = 1 } })
            {
                localPosition = new(-1.5f, -2.4f, 0),
                localScale = new(-0.5f, 0.5f),
            }
        );
        Scenes.Active.Add(
            new("sparks", new ParticleRenderer { effect = sparks, Particles = { seed = 2 } }) { localPosition = new(0.8f, 0, 0) }
        );
        // The target has the same x and y as the counter below. Move both together, or the stars
        // will fly past it.
        Scenes.Active.Add(
            new("stars", new ParticleRenderer { effect = stars, Particles = { seed = 3, target = new(5.4f, 2.8f) } })
            {
                localPosition = new(3.2f, -1.2f, 0),
            }
        );
        Scenes.Active.Add(
            new("counter", new SpriteRenderer { sprite = dot, color = Color.Hex("#EF6F8E") })
            {
                localPosition = new(5.4f, 2.8f, 1),
                localScale = new(0.7f),
            }
        );
    }
}
