using System.Globalization;
using Tarnwick.Engine;

namespace Tarnwick.Records;

/// One move of an object in a film. "0.5 1.2 Page x1700 y-200 r30 in" starts after 0.5 seconds, takes 1.2 seconds and moves the page off
/// the screen. A name that ends with * stands for several objects; "each0.12" delays each by that time after the one before. The camera's
/// name is Camera.
[Short(nameof(at), nameof(length), nameof(who), nameof(how))]
public sealed class FilmMove : IAfterRead
{
    /// The letters that stand for a value: place, size, width and height beside it, turn, and how much can be seen.
    public const string Values = "xyswhra";

    public float at;
    public float length;
    public string who = "";
    public string how = "";

    [NotContent]
    public readonly Dictionary<char, float> goals = [];

    /// The animation of a figure.
    [NotContent]
    public string clip = "";

    /// The face of a figure.
    [NotContent]
    public string face = "";

    [NotContent]
    public string sound = "";

    [NotContent]
    public Func<float, float> ease = Ease.InOutSine;

    [NotContent]
    public float each;

    public bool IsFor(string name) => who.EndsWith('*') ? name.StartsWith(who[..^1]) : name == who;

    /// An object's values before the first move.
    public static FilmMove Start(string how)
    {
        var move = new FilmMove { how = how };
        move.AfterRead();
        return move;
    }

    public void AfterRead()
    {
        foreach (var word in how.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (word.Split(':') is [var kind, var name])
                _ = kind switch
                {
                    "clip" => clip = name.Replace('_', ' '),
                    "face" => face = name,
                    "sound" => sound = name,
                    _ => throw new ContentFault($"\"{word}\" is no word for a film; there are clip:, face: and sound:"),
                };
            else if (word.StartsWith("each") && Number(word[4..]) is { } apart)
                each = apart;
            else if (EaseOf(word) is { } way)
                ease = way;
            else if (Values.Contains(word[0]) && Number(word[1..]) is { } goal)
                goals[word[0]] = goal;
            else
                throw new ContentFault($"\"{word}\" is no move; write x800, y400, s1.2, r30, a0, and in, out, back or line for the way");
        }
    }

    static float? Number(string text) => float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : null;

    static Func<float, float>? EaseOf(string word) =>
        word switch
        {
            "in" => Ease.InCubic,
            "out" => Ease.OutCubic,
            "back" => Ease.OutBack,
            "line" => Ease.Linear,
            _ => null,
        };
}
