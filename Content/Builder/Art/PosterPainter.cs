/*
 * Paints a list of text entries into one drawing, in order, so later ones cover earlier ones. Read
 * splits an entry into kind, name and numbers; Draw places it by them, while File and Entry use
 * the same split to tell which source and tint it depends on.
 */
using SkiaSharp;

namespace Tarnwick.Content.Builder.Art;

/// Combines places, things and figures into one picture: see posters.json.
sealed class PosterPainter(Pieces pieces, IconPainter icons, IReadOnlyDictionary<string, IconSpec> specs, FigureBuilder figures)
{
    public Drawing Draw(string name, SKSize size, float scale, string[] things) => Drawing.Make(name, SKRect.Create(size), scale, canvas =>
        {
            foreach (var thing in things)
            {
                // Each entry moves and scales the canvas, so its state is restored before the
                // next.
                canvas.Save();
                Draw(canvas, thing);
                canvas.Restore();
            }
        });

    static SKColorFilter Dye(string colour) => SKColorFilter.CreateBlendMode(SKColor.Parse(colour), SKBlendMode.Modulate);

    static (string Kind, string What, float[] N) Read(string thing)
    {
        var words = thing.Split(' ');
        // Five words mean that the kind comes first: "stand chest 100 200 80" has the kind
        // "stand", "chest 100 200 80" has none.
        var kind = words.Length == 5 ? words[0] : "";
        var (what, n) = StageSource.Entry(kind == "" ? thing : thing[(kind.Length + 1)..]);
        return (kind, what, n);
    }

    /// The drawing or recipe of a thing.
    public string File(string thing) =>
        Read(thing) switch
        {
            ("figure", var who, _) => Recipe(who),
            ("icon", var name, _) => icons.File(specs[name]),
            var (_, piece, _) => pieces.File(piece),
        };

    /// How a thing is drawn here.
    public string Entry(string thing) => Read(thing) is ("icon", var name, _) ? $"{thing} {specs[name].tint}" : thing;

    string Recipe(string who) =>
        figures.Recipes.FirstOrDefault(r => Path.GetFileNameWithoutExtension(r) == who)
        ?? throw new KeyNotFoundException($"no figure is called \"{who}\"");

    void Draw(SKCanvas canvas, string thing)
    {
        var (kind, what, n) = Read(thing);
        // The third number depends on the kind: a scale for figures, the size for icons, the
        // height for "stand" and the width for other pieces.
        canvas.Translate(n[0], n[1]);
        switch (kind)
        {
            case "figure":
                canvas.Scale(n[2]);
                PortraitPainter.Whole(canvas, figures.Make(Recipe(what)));
                break;
            case "icon":
                icons.Put(canvas, specs[what], n[2]);
                break;
            default:
                var piece = pieces[what];
                var scale = n[2] / (kind == "stand" ? piece.Size.Height : piece.Size.Width);
                canvas.Scale(scale);
                // A standing piece has the middle of its lower edge at x, y; others have their
                // upper left corner there.
                if (kind == "stand")
                    canvas.Translate(-piece.Size.Width / 2, -piece.Size.Height);
                // A kind such as "#80FF80" is a colour multiplied into the piece.
                using (var dye = kind.StartsWith('#') ? new SKPaint { ColorFilter = Dye(kind) } : null)
                    canvas.DrawPicture(piece.Picture, dye);
                break;
        }
    }
}
