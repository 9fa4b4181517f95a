/*
 * Turns a region into layers, lamps and named places for the SceneryWriter. The painting methods
 * do not draw at once: they append actions to "ground", which Build replays into one picture, so
 * the order of adding is the order of painting. Meanwhile "busy" gathers the areas of shapes,
 * battles and things, and Places tests plants against it. Steps in Build can therefore not be
 * swapped freely: a scatter only avoids what was marked before it.
 */
using SkiaSharp;

namespace Tarnwick.Content.Builder.Art;

/// Composes a region: the ground becomes one picture, the things on it remain separate.
sealed class RegionBuilder(RegionSource region, Dictionary<string, CoatSpec[]> styles, Pieces pieces, SceneryWriter writer)
{
    /// <summary>
    /// The ground picture starts at this corner and reaches from -60 to 960, the same heights as
    /// the land's right side.
    /// </summary>
    const int Left = -130;
    const int Top = -60;
    const int High = 1020;

    /// Areas that must stay free of plants.
    readonly List<SKPath> busy = [];
    /// <summary>
    /// Replayed after the methods that fill it have returned, so whatever an action captures must
    /// not be disposed earlier.
    /// </summary>
    readonly List<Action<SKCanvas>> ground = [];

    static (string Name, float[] N) Entry(string text) => StageSource.Entry(text);

    public void Build()
    {
        writer.Light = SKColor.Parse(region.light);
        writer.Set("width", region.width);
        writer.Set("intensity", region.intensity);
        var land = Land();
        Paint(land, styles["ground"], 0, true);
        // Cuts all that follows to the land, until the Restore after the dusk. The land's own
        // coats were added before and may reach over its edge.
        ground.Add(c =>
        {
            c.Save();
            c.ClipPath(land, antialias: true);
        });
        // Nothing is busy yet, so patches grow anywhere, and the shapes painted later cover them.
        foreach (var patch in region.patches)
            Grow(patch);
        for (int i = 0, next; i < region.shapes.Length; i = next)
        {
            // Groups neighbours of one style, so that their coats are painted together; each cliff
            // stays alone. River, river, cliff, cliff gives three groups.
            for (
                next = i + 1;
                next < region.shapes.Length && region.shapes[next].style == region.shapes[i].style && region.shapes[i].style != "cliff";
                next++
            ) { }
            Paint(region.shapes[i..next]);
        }
        foreach (var (name, n) in region.flat.Select(Entry))
        {
            // Hillocks are not marked as busy, so plants may grow on them.
            Lie(name, n[0], n[1], n[2]);
            if (name != "hillock")
                busy.Add(Ring(n[0], n[1] - n[2] / 2, n[2] * 1.1f, n[2] * 0.6f));
        }
        Paint(region.road);
        foreach (var (name, n) in region.over.Select(Entry))
            Lie(name, n[0], n[1], n[2]);
        // Multiplies over everything added so far; flat scatter comes later and is neither
        // darkened nor cut to the land.
        ground.Add(c =>
        {
            using var dusk = new SKPaint { BlendMode = SKBlendMode.Multiply, Shader = Fade([Dusk(0), Dusk(405), Dusk(900)]) };
            c.DrawRect(Left, Top, region.width + 260, High, dusk);
            c.Restore();
        });

        foreach (var b in region.battles)
            busy.Add(Ring(b[0], b[1] + 50, 100, 130));
        var things = region.things.Select(Entry).Select(t => (t.Name, X: t.N[0], Y: t.N[1], High: t.N[2])).ToList();
        // A thing 100 high keeps an oval of 42 by 34 around its foot free, measured from the
        // centre.
        foreach (var t in things)
            busy.Add(Ring(t.X, t.Y - 12, MathF.Abs(t.High) * 0.42f, MathF.Abs(t.High) * 0.2f + 14));
        // Scatters mark nothing as busy, so "apart" holds only within one of them and plants of
        // two may overlap.
        foreach (var s in region.scatter)
            if (s.flat)
                Grow(s);
            else
                things.AddRange(Places(s));

        writer.NewLayer("ground", 1);
        writer.Lay("ground", Left, Top, region.width + 230, High, c =>
        {
            // Brings the region's origin to 130, 60 in the picture.
            c.Translate(-Left, -Top);
            foreach (var draw in ground)
                draw(c);
        });
        writer.NewLayer("things", 1);
        // Things further down are nearer to the viewer and must be written later, to stand in
        // front.
        foreach (var (name, x, y, high) in things.OrderBy(t => t.Y))
        {
            // A negative height mirrors a piece, so measures use it without its sign.
            var size = MathF.Abs(high);
            writer.Stand("ground-shadow", x + size * 0.17f, y + size * 0.07f, size * 0.2f);
            // The game draws the towers, freed or in thorns.
            if (name == "tower")
                writer.Set("towerHeight", size);
            // Its windows light up when it opens.
            else if (name == "castle")
            {
                writer.Set("castleHeight", size);
                writer.Place("castle", new SKPoint(x, y));
            }
            else
                writer.Stand(name, x, y, high, tint: Dusk(y - 40));
        }
        foreach (var (colour, n) in region.lights.Select(Entry))
            writer.Lamp(SKColor.Parse(colour), n[0], n[1], n[2], 0.12f);
        if (region.emitters is { } emitters)
            writer.Air(emitters);
        writer.NewLayer("air", 1.15f);
        foreach (var (name, n) in region.air.Select(Entry))
            writer.Stand(name, n[0], n[1], n[2]);
        // Towers are listed from left to right, whatever their order in the region.
        writer.Place("tower", [.. things.Where(t => t.Name == "tower").OrderBy(t => t.X).Select(t => new SKPoint(t.X, t.Y))]);
        writer.Place("battles", [.. region.battles.Select(b => new SKPoint(b[0], b[1]))]);
        writer.Place("title", new SKPoint(region.titleAt[0], region.titleAt[1]));
    }

    /// <summary>
    /// Must name every piece that Build uses, so a new list of pieces there has to be added here
    /// too. Towers and castles are left out because Build writes no piece for them.
    /// </summary>
    public static IEnumerable<string> PieceNames(RegionSource region) =>
        region
            .flat.Concat(region.over)
            .Concat(region.things)
            .Concat(region.air)
            .Select(t => t.Split(' ')[0])
            .Concat(region.patches.Concat(region.scatter).SelectMany(s => s.of.Split(' ')))
            .Append("ground-shadow")
            .Where(n => n is not ("tower" or "castle"))
            .Distinct();

    /// The land from its border with the region before; it continues under the region after it.
    SKPath Land()
    {
        // The edge has to run from top to bottom, because the outline goes on from its last point
        // to the lower right corner and closes from the upper right.
        using var edge = Curve(region.edge, false);
        using var b = new SKPathBuilder();
        b.AddPath(edge);
        b.LineTo(region.width + 90, 960);
        b.LineTo(region.width + 90, -60);
        b.Close();
        return b.Detach();
    }

    /// The land gets darker towards the viewer; the colours of battles stay the same.
    static SKColor Dusk(float y)
    {
        // White down to y 405, then darker until 900, where it is 150, 147, 215; blue loses least,
        // so the shade turns bluish.
        var u = Math.Clamp((y - 405) / 495, 0, 1);
        return new((byte)(255 - 105 * u), (byte)(255 - 108 * u), (byte)(255 - 40 * u));
    }

    /// A smooth curve through the points.
    static SKPath Curve(float[] v, bool closed)
    {
        var n = v.Length / 2;
        SKPoint At(int i)
        {
            // Closed curves wrap around, so -1 is the last point; open ones repeat their end
            // points as missing neighbours.
            i = closed ? (i % n + n) % n : Math.Clamp(i, 0, n - 1);
            return new(v[2 * i], v[2 * i + 1]);
        }
        using var b = new SKPathBuilder();
        b.MoveTo(At(0));
        for (var i = 0; i < (closed ? n : n - 1); i++)
        {
            SKPoint p = At(i - 1),
                q = At(i),
                r = At(i + 1),
                s = At(i + 2);
            // The controls lie a sixth of the distance between the neighbours away, so that pieces
            // join smoothly. With p 0,0, q 60,0 and r 120,60 the first control is 80,10.
            b.CubicTo(q.X + (r.X - p.X) / 6, q.Y + (r.Y - p.Y) / 6, r.X - (s.X - q.X) / 6, r.Y - (s.Y - q.Y) / 6, r.X, r.Y);
        }
        if (closed)
            b.Close();
        return b.Detach();
    }

    static SKShader Fade(SKColor[] tones) => SKShader.CreateLinearGradient(new(0, 0), new(0, 900), tones, SKShaderTileMode.Clamp);

    static SKPath Ring(float x, float y, float rx, float ry)
    {
        using var b = new SKPathBuilder();
        b.AddOval(new SKRect(x - rx, y - ry, x + rx, y + ry));
        return b.Detach();
    }

    /// Paints each coat over all shapes before the next one, so that the bank of a river does not cross its mouth.
    void Paint(params GroundSpec[] shapes)
    {
        // All shapes are painted in the style of the first, so callers pass shapes of one style.
        var paths = shapes.Select(s => Curve(s.points, s.area)).ToArray();
        foreach (var coat in styles[shapes[0].style])
        foreach (var (s, path) in shapes.Zip(paths))
            Paint(path, [coat], s.width, s.area);
        foreach (var (s, path) in shapes.Zip(paths))
        {
            // Widens the shape to keep plants off its banks: 22 more on each side, or 55 for a
            // cliff.
            using var pen = new SKPaint
            {
                Style = s.area ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Stroke,
                StrokeWidth = s.width + (s.style == "cliff" ? 110 : 44),
                StrokeJoin = SKStrokeJoin.Round,
            };
            busy.Add(pen.GetFillPath(path) ?? new SKPath(path));
        }
    }

    void Paint(SKPath path, CoatSpec[] coats, float width, bool area)
    {
        foreach (var s in coats)
        {
            // "line" is a fixed width; otherwise "wide" changes the shape's own, so 60 with -16
            // gives 44.
            var wide = s.line > 0 ? s.line : width + s.wide;
            var fill = area && s.line == 0;
            // "|" separates two stripes, ">" the tones of a fade from top to bottom, and "@" takes
            // a whole entry from the region's colours, which may itself be a fade.
            var tones = s
                .colour.Split('|')
                .SelectMany(t => (t[0] == '@' ? region.colours[t[1..]] : t).Split('>'))
                .Select(SKColor.Parse)
                .Select(t => t.WithAlpha((byte)(t.Alpha * s.opacity)))
                .ToArray();
            // Not disposed here, because the actions in "ground" still draw with it.
            var paint = new SKPaint
            {
                IsAntialias = true,
                Color = tones[0],
                StrokeWidth = wide,
                StrokeJoin = SKStrokeJoin.Round,
                StrokeCap = s.dash == null || s.line > 0 ? SKStrokeCap.Round : SKStrokeCap.Butt,
                Style =
                    !fill ? SKPaintStyle.Stroke
                    : wide > 0 ? SKPaintStyle.StrokeAndFill
                    : SKPaintStyle.Fill,
                PathEffect = s.dash == null ? null : SKPathEffect.CreateDash(s.dash, 0),
            };
            // Stripes repeat every 58 points; the doubled stop at 0.55 makes their border sharp.
            if (s.colour.Contains('|'))
                paint.Shader = SKShader.CreateLinearGradient(
                    new(0, 0),
                    new(58, 0),
                    [tones[0], tones[0], tones[1], tones[1]],
                    [0, 0.55f, 0.55f, 1],
                    SKShaderTileMode.Repeat
                );
            else if (tones.Length > 1)
                paint.Shader = Fade(tones);
            if (s.ripples > 0)
            {
                Ripples(path, s.ripples, width, area, paint);
                continue;
            }
            // A negative width shrinks an area, which a stroke cannot do.
            var shape = fill && wide < 0 ? Inside(path, -wide) : path;
            ground.Add(c =>
            {
                // Stacks copies from the lowest up, which gives the shape a side: down 0 and fall
                // 9 draw at 9, 6, 3 and 0. Without a fall it is drawn once.
                for (var down = s.down + s.fall; down >= s.down; down -= 3)
                {
                    c.Save();
                    c.Translate(0, down);
                    c.DrawPath(shape, paint);
                    c.Restore();
                }
            });
        }
    }

    /// The path without a border of this width.
    static SKPath Inside(SKPath path, float border)
    {
        // The stroke is centred on the path, so a border of 20 takes 10 off the inside.
        using var pen = new SKPaint
        {
            Style = SKPaintStyle.Stroke,
            StrokeWidth = border,
            StrokeJoin = SKStrokeJoin.Round,
        };
        using var rim = pen.GetFillPath(path);
        return path.Op(rim!, SKPathOp.Difference) ?? new SKPath(path);
    }

    void Ripples(SKPath path, int count, float width, bool area, SKPaint paint)
    {
        using var pen = new SKPaint { Style = SKPaintStyle.Stroke, StrokeWidth = MathF.Max(1, width - 16) };
        using var inside = area ? new SKPath(path) : pen.GetFillPath(path);
        var box = inside!.TightBounds;
        // The fixed seed puts the ripples in the same places in each build.
        var dice = new Random(3);
        // The limit of tries ends the search in shapes too small for ripples, which then get
        // fewer.
        for (int i = 0, tries = 0; i < count && tries < 4000; tries++)
        {
            float x = box.Left + box.Width * dice.NextSingle(),
                y = box.Top + box.Height * dice.NextSingle(),
                w = 14 + 34 * dice.NextSingle();
            // w is half the length; both ends need 6 points of room.
            if (!inside.Contains(x - w - 6, y) || !inside.Contains(x + w + 6, y))
                continue;
            ground.Add(c => c.DrawLine(x - w, y, x + w, y, paint));
            i++;
        }
    }

    IEnumerable<(string Name, float X, float Y, float High)> Places(ScatterSpec s)
    {
        var dice = new Random(s.seed);
        var names = s.of.Split(' ');
        var found = new List<SKPoint>();
        // A crowded area gives fewer plants than asked for, after 60 tries for each.
        for (var tries = 0; found.Count < s.count && tries < s.count * 60; tries++)
        {
            // Every try takes its numbers in the same order; changing that order moves all plants
            // of a seed.
            var (sin, cos) = MathF.SinCos(dice.NextSingle() * MathF.Tau);
            // The root spreads plants evenly over the oval; without it they would crowd in the
            // middle. A single height in "high" applies to all.
            float far = MathF.Sqrt(dice.NextSingle()),
                high = s.high[0] + (s.high[^1] - s.high[0]) * dice.NextSingle();
            var p = new SKPoint(s.area[0] + cos * far * s.area[2], s.area[1] + sin * far * s.area[3]);
            var name = names[dice.Next(names.Length)];
            // Depth counts double: with "apart" 20, plants keep 40 sideways but only 20 up or
            // down.
            if (
                found.Any(f => MathF.Abs(f.X - p.X) + 2 * MathF.Abs(f.Y - p.Y) < s.apart * 2)
                || !s.anywhere && busy.Any(b => b.Contains(p.X, p.Y))
            )
                continue;
            found.Add(p);
            yield return (name, p.X, p.Y, high);
        }
    }

    void Grow(ScatterSpec s)
    {
        foreach (var p in Places(s))
            Lie(p.Name, p.X, p.Y, p.High, SKColor.Parse(s.tint), s.opacity);
    }

    /// A piece that belongs to the ground, with the middle of its lower edge on x, y.
    void Lie(string name, float x, float y, float high, SKColor? tint = null, float opacity = 1) =>
        ground.Add(c =>
        {
            var piece = pieces[name];
            var s = MathF.Abs(high) / piece.Size.Height;
            using var paint = new SKPaint
            {
                Color = SKColors.White.WithAlpha((byte)(opacity * 255)),
                ColorFilter = tint is { } t ? SKColorFilter.CreateBlendMode(t, SKBlendMode.Modulate) : null,
            };
            c.Save();
            c.Translate(x, y);
            // A height of -80 for a piece 40 high scales it by 2 and flips it left to right around
            // its foot.
            c.Scale(high < 0 ? -s : s, s);
            c.Translate(-piece.Size.Width / 2, -piece.Size.Height);
            c.DrawPicture(piece.Picture, paint);
            c.Restore();
        });
}
