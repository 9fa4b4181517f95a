/*
 * Turns the command line into fields that the main program reads, and cuts and joins captured
 * pictures. Pictures are plain arrays of four bytes a pixel, row after row without gaps. Crop is
 * applied to each capture before Strip.Join, which expects them all to have one size.
 */
using System.Globalization;

namespace Tarnwick.Gallery;

/// The words and the "--" options of a command line.
sealed class Options
{
    public readonly List<string> Words = [];
    public int Width = 1280;
    public int Height = 720;
    public int Frames = 1;
    public float Time = 0.5f;
    public float Every = 1 / 12f;
    /// <summary>
    /// Left, top, width and height; null shows the whole picture.
    /// </summary>
    int[]? crop;

    public Options(string[] args)
    {
        // An option takes the next argument as its value by moving i on, so options may stand
        // before, between or after the words.
        for (var i = 0; i < args.Length; i++)
            switch (args[i])
            {
                case "--size":
                    (Width, Height) = args[++i].Split('x') is [var w, var h] ? (int.Parse(w), int.Parse(h)) : (Width, Height);
                    break;
                case "--time":
                    Time = Number(args[++i]);
                    break;
                case "--frames":
                    Frames = int.Parse(args[++i]);
                    break;
                case "--every":
                    Every = Number(args[++i]);
                    break;
                case "--crop":
                    crop = [.. args[++i].Split(',').Select(int.Parse)];
                    break;
                default:
                    Words.Add(args[i]);
                    break;
            }
    }

    /// <summary>
    /// The point is the decimal sign whatever the language of the system.
    /// </summary>
    static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    public (int Width, int Height, byte[] Pixels) Crop((int Width, int Height, byte[] Pixels) picture)
    {
        // Null, or any count of numbers other than four, returns the picture uncut. Width and
        // height then end at the picture's edge: a part 200 wide from x = 1200 in 1280 pixels
        // becomes 80 wide.
        if (crop is not [var x, var y, var width, var height])
            return picture;
        (width, height) = (Math.Min(width, picture.Width - x), Math.Min(height, picture.Height - y));
        var pixels = new byte[width * height * 4];
        for (var row = 0; row < height; row++)
            Array.Copy(picture.Pixels, ((y + row) * picture.Width + x) * 4, pixels, row * width * 4, width * 4);
        return (width, height, pixels);
    }
}

/// Joins the pictures of several moments into one.
static class Strip
{
    const int InARow = 5;

    /// <summary>
    /// Needs at least one picture; the first one gives the size of every cell.
    /// </summary>
    public static (int Width, int Height, byte[] Pixels) Join(List<(int Width, int Height, byte[] Pixels)> pictures)
    {
        if (pictures.Count == 1)
            return pictures[0];
        var (width, height, _) = pictures[0];
        // Twelve pictures make 5 columns and 3 rows, three pictures 3 columns and 1 row.
        int columns = Math.Min(InARow, pictures.Count),
            rows = (pictures.Count + columns - 1) / columns;
        // Cells without a picture in the last row keep their zeros and stay transparent.
        var joined = new byte[columns * width * rows * height * 4];
        for (var i = 0; i < pictures.Count; i++)
        for (var row = 0; row < height; row++)
            Array.Copy(
                pictures[i].Pixels,
                row * width * 4,
                joined,
                ((i / columns * height + row) * columns * width + i % columns * width) * 4,
                width * 4
            );
        return (columns * width, rows * height, joined);
    }
}
