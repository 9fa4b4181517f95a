using System.Globalization;
using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Tests.Play;

/// An order of the script language: its form, its description, and the function that runs it.
sealed record Order(string Form, string Help, Action<Player, Words> Do)
{
    public string Name { get; } = Form.Split(' ')[0];
}

/// The words after the name of an order.
readonly struct Words(string text)
{
    readonly string[] words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);

    public string Text => text;
    public bool AreThere => words.Length > 0;
    public IEnumerable<string> All => words;

    public string this[int at] => words.ElementAtOrDefault(at) ?? "";

    public float Number(int at) =>
        float.TryParse(this[at], CultureInfo.InvariantCulture, out var number)
            ? number
            : throw new FormatException($"A number is expected, not \"{this[at]}\"");

    public int Count(int at, int otherwise) => this[at] == "" ? otherwise : (int)Number(at);

    /// Scripts count from the upper left corner, the game from the lower left one.
    public Vector2 Point(int at) => new(Number(at), Screen.Size.Y - Number(at + 1));
}
