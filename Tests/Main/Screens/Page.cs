using System.Text;
using System.Text.RegularExpressions;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Events;
using Tarnwick.Main.Menus.Guild;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Tests.Main.Screens;

/// Reads a screen as a player sees it: its words, its signs such as &lt;lock&gt;, its pictures such as {hat}, and its buttons as [Buy], or
/// (Buy) if they are off. Boards and guilds of other players are left out, because they change with the day.
static partial class Page
{
    /// Pieces that tell something, besides the icons in folders such as "stats/Power"; all others only decorate.
    static readonly string[] telling =
    [
        "sign-",
        "medal-",
        "sticker-",
        "badge",
        "star-",
        "wax-seal",
        "panel-ready",
        "tab-on",
        "tab-side",
        "day-today",
        "chosen",
        "card-chosen",
        "picture-chosen",
        "title-off",
        "milestone",
        "niche-off",
    ];

    /// What figures show by their clips.
    public static readonly string[] Moods = ["empty", "little", "half", "much", "full", "Locked", "Ready", "Opened"];

    /// The colour of a price that the player cannot pay.
    static readonly Color missing = new UICost { text = new("", 1) }.ressourceMissingColor;

    /// The names of pictures that belong to records begin like this.
    public const string Picture = "picture of ";

    public static string Read(this SceneObject part)
    {
        var text = new StringBuilder();
        Read(part, text);
        return text.ToString();
    }

    static void Read(SceneObject part, StringBuilder into)
    {
        if (
            !part.Active
            || part.Get<LeaderboardItem>() != null
            || part.Get<GuildItem>() != null
            || part.Get<CanvasGroup>() is { alpha: < 0.01f }
        )
            return;
        // Hours of idle rewards show two amounts in turn.
        if (part.Get<UIReward>()?.ItemData is IdleHoursItem hours)
        {
            Add(into, $"{{{hours.name}}}");
            return;
        }
        var inside = new StringBuilder();
        if (
            part.Get<Piece>() is { Enabled: true, color.A: > 0 } piece
            && (piece.Name.Contains('/') || Array.Exists(telling, t => piece.Name.StartsWith(t, StringComparison.Ordinal)))
            // The levels of a mine have other pictures at each visit.
            && !piece.Name.StartsWith("banner/", StringComparison.Ordinal)
        )
            Add(inside, $"<{piece.Name[(piece.Name.StartsWith("sign-", StringComparison.Ordinal) ? 5 : 0)..]}>");
        // A lit button, such as that of a filter.
        if (part.Get<Piece>() is { Enabled: true, Name: "button-blue" } && part.Get<Control>() == null)
            Add(inside, "<on>");
        if (part.Get<ISkeletonView>()?.Skeleton?.Tracks.Current() is { Clip.name: var mood } && Moods.Contains(mood))
            Add(inside, $"<{mood}>");
        if (
            part.Get<Image>() is { Enabled: true, color.A: > 0, sprite.name: var picture }
            && picture.StartsWith(Picture, StringComparison.Ordinal)
        )
            Add(inside, $"{{{picture[Picture.Length..]}}}");
        if (part.Get<RoundImage>() is { Enabled: true } light && light.color == Skin.Leaf)
            Add(inside, "<green>");
        if (part.Get<Label>() is { Enabled: true, color.A: > 0 } label)
            Add(inside, label.color == missing ? $"!{Words(label)}" : Words(label));
        if (part.Get<ProgressBar>() is { } bar)
            Add(inside, $"{MathF.Round(bar.Value * 10)}0%");
        if (part.Get<Toggle>() != null)
            Add(inside, part.Get<Piece>() is { Name: "toggle-on" } ? "on" : "off");
        foreach (var child in part.Children)
            Read(child, inside);
        if (part.Get<Control>() is { } control)
        {
            // Buttons without words are called by the names of their objects.
            var name = inside.Length > 0 ? inside.Replace(" | ", ", ").ToString() : part.name;
            Add(into, IsOn(control) ? $"[{name}]" : $"({name})");
        }
        else
            Add(into, inside.ToString());
    }

    static string Words(Label label) => Today().Replace(Core.Reading.Plain(label.text), "today").Replace('\n', ' ');

    [GeneratedRegex(@"\d+/\d+/\d{4} \d+:\d\d\s[AP]M")]
    private static partial Regex Today();

    static bool IsOn(Control control) => control.IsInteractable && control.Get<Piece>()?.Name != "button-off";

    static void Add(StringBuilder text, string more)
    {
        if (more.Length > 0)
            text.Append(text.Length > 0 ? " | " : "").Append(more);
    }
}
