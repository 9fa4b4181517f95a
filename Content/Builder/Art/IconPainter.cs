using System.Text.Json;
using SkiaSharp;
using Svg.Skia;

namespace Tarnwick.Content.Builder.Art;

/// An entry of icons.json. A piece of this project has precedence over the icon of a set.
public sealed class IconSpec
{
    public string icon = "";
    public string piece = "";
    public string tint = "";

    /// The background of a status icon: good, bad or plain.
    public string tile = "";

    /// The kind of a skill: attack, support, ultimate or passive.
    public string kind = "";
    public string effect = "";

    /// Part of the program, for the start screen.
    public bool start;

    /// Drawn with twice the pixels, because some screen shows it large.
    public bool large;
}

/// Gives icons from different sources the same style: a dark outline, a violet shadow at the lower right, a rim of light at the upper left.
sealed class IconPainter(string folder, Pieces pieces)
{
    /// The size of an icon's sprite relative to its drawing; the rest is for the outline.
    public const float Room = 1.25f;

    /// How far the sprite extends beyond its place on the screen, so that the drawing fills the place.
    const float Bleed = 1.2f;

    /// Less for icons on tiles, which have a name close below.
    const float TileBleed = 1.1f;

    /// All icons by group and name: "currencies/MILK".
    public static Dictionary<string, IconSpec> Read(string folder)
    {
        var groups = Sources.Read<Dictionary<string, Dictionary<string, JsonElement>>>(Path.Combine(folder, "icons.json"));
        return groups
            .SelectMany(g => g.Value.Where(i => i.Key != "about").Select(i => (Name: $"{g.Key}/{i.Key}", Icon: i.Value.To<IconSpec>())))
            .ToDictionary(i => i.Name, i => i.Icon);
    }

    /// <paramref name="size"/> is that of the drawing in points.
    public Drawing Draw(string name, IconSpec icon, float size, float scale)
    {
        var drawing = DrawIcon(name, icon, size, scale);
        drawing.Bleed = name.Split('/')[0] switch
        {
            "currencies" or "items" or "classes" or "traits" or "stats" => Bleed,
            "menus" or "modes" => TileBleed,
            // The others have backgrounds of their own.
            _ => 1,
        };
        return drawing;
    }

    Drawing DrawIcon(string name, IconSpec icon, float size, float scale)
    {
        if (icon.tile != "")
            return DrawStatus(name, icon, size, scale);
        // Most pieces already have an outline.
        if (icon.piece != "" && !icon.piece.StartsWith("icon-") && !icon.piece.StartsWith("sign-"))
            return Drawing.Make(name, SKRect.Create(size * Room, size * Room), scale, c =>
                Fit(c, pieces[icon.piece].Picture, pieces[icon.piece].Size, size)
            );
        using var image = Treat(icon, 3 / 80f);
        return Drawing.Make(
            name,
            SKRect.Create(size * Room, size * Room),
            scale,
            c => Stamp(c, image, SKRect.Create(size * Room, size * Room)),
            1
        );
    }

    /// Signs on buttons keep their size, because most of them have enough room for the outline.
    public Drawing DrawSign(string name, float scale)
    {
        var size = pieces[name].Size.Width;
        using var image = Treat(new() { piece = name }, 3.2f / 64);
        var all = size * Room * 0.94f;
        var edge = (size - all) / 2;
        var drawing = Drawing.Make(name, SKRect.Create(size, size), scale, c => Stamp(c, image, SKRect.Create(edge, edge, all, all)), 1);
        drawing.Bleed = Bleed;
        return drawing;
    }

    Drawing DrawStatus(string name, IconSpec icon, float size, float scale)
    {
        using var image = Treat(icon, 1.5f / 37);
        var tile = pieces["status-" + icon.tile];
        return Drawing.Make(
            name,
            SKRect.Create(size, size),
            scale,
            c =>
            {
                c.Save();
                c.Scale(size / tile.Size.Width, size / tile.Size.Height);
                c.DrawPicture(tile.Picture);
                c.Restore();
                var glyph = size * 0.74f * Room;
                Stamp(c, image, SKRect.Create((size - glyph) / 2, size * 0.46f - glyph / 2, glyph, glyph));
            },
            2
        );
    }

    /// Draws an icon into a larger picture, with its middle at the canvas's origin.
    public void Put(SKCanvas canvas, IconSpec icon, float size)
    {
        using var image = Treat(icon, 5 / size);
        Stamp(canvas, image, SKRect.Create(-size * Room / 2, -size * Room / 2, size * Room, size * Room));
    }

    static void Stamp(SKCanvas canvas, SKImage image, SKRect at) =>
        canvas.DrawImage(image, at, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));

    static void Fit(SKCanvas canvas, SKPicture picture, SKSize box, float size)
    {
        var scale = size / Math.Max(box.Width, box.Height);
        canvas.Translate(size * Room / 2 - box.Width * scale / 2, size * Room / 2 - box.Height * scale / 2);
        canvas.Scale(scale);
        canvas.DrawPicture(picture);
    }

    /// The width of the line is a share of the drawing's size.
    SKImage Treat(IconSpec icon, float line)
    {
        // Twice as large as the sharpest sprite.
        const int side = 320;
        const int all = 400;
        const int edge = (all - side) / 2;
        var tint =
            icon.tint != "" ? SKColor.Parse(icon.tint)
            : icon.piece == "" && icon.icon.StartsWith("game:") ? Tones.Light
            : (SKColor?)null;
        using var raw = SKSurface.Create(new SKImageInfo(all, all));
        var (picture, box) = Glyph(icon);
        raw.Canvas.Translate(edge, edge);
        raw.Canvas.Scale(side / box);
        raw.Canvas.DrawPicture(picture);
        using var shape = raw.Snapshot();
        using var done = SKSurface.Create(new SKImageInfo(all, all));
        for (var a = 0f; a < MathF.Tau; a += 0.2f)
            Print(Tones.Ink, MathF.Cos(a) * line, MathF.Sin(a) * line);
        Print(tint, 0, 0);
        Crescent("#5A5A2A8A", -0.055f);
        Crescent("#96FFFAE6", 0.022f);
        return done.Snapshot();

        void Print(SKColor? colour, float x, float y, SKBlendMode mode = SKBlendMode.SrcOver)
        {
            using var paint = new SKPaint
            {
                BlendMode = mode,
                ColorFilter = colour is { } c ? SKColorFilter.CreateBlendMode(c, SKBlendMode.SrcIn) : null,
            };
            done.Canvas.DrawImage(shape, x * side, y * side, SKSamplingOptions.Default, paint);
        }

        void Crescent(string colour, float shift)
        {
            done.Canvas.SaveLayer();
            Print(SKColor.Parse(colour), 0, 0);
            Print(null, shift * 0.8f, shift, SKBlendMode.DstOut);
            done.Canvas.Restore();
        }
    }

    /// The drawing of an icon.
    public string File(IconSpec icon) =>
        icon.piece != "" ? pieces.File(icon.piece) : Path.Combine(folder, icon.icon.Replace(':', '/') + ".svg");

    (SKPicture Picture, float Side) Glyph(IconSpec icon)
    {
        if (icon.piece != "")
            return (pieces[icon.piece].Picture, pieces[icon.piece].Size.Width);
        var svg = new SKSvg();
        svg.Load(File(icon));
        return (svg.Picture ?? throw new InvalidDataException($"The icon \"{icon.icon}\" cannot be drawn"), svg.Picture.CullRect.Width);
    }
}
