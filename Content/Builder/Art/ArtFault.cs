using System.Text.Json;
using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;
using Tarnwick.Records;

namespace Tarnwick.Content.Builder.Art;

/// An error in a source of art, with its place, in words for the artist.
public sealed partial class ArtFault(ContentError error, Exception reason) : Exception(error.ToString(), reason)
{
    public ContentError Error => error;

    [GeneratedRegex("""["']([^"']+)["']""")]
    private static partial Regex Quoted { get; }

    [GeneratedRegex("^The JSON property '(.+)' could not be mapped")]
    private static partial Regex UnknownField { get; }

    public static ArtFault Unreadable(string file, JsonException reason)
    {
        var error = ContentError.Unreadable(Short(file), reason);
        return new(
            UnknownField.Match(reason.Message) is { Success: true } field
                ? error with
                {
                    Message = $"there is no \"{field.Groups[1]}\"",
                    IsUnreadable = false,
                }
                : error,
            reason
        );
    }

    /// Messages name what is missing. It is expected in the first line of these files that contains this name.
    public static ArtFault Find(Exception reason, IEnumerable<string> files)
    {
        if (reason is ArtFault known)
            return known;
        var name = Quoted.Matches(reason.Message).LastOrDefault()?.Groups[1].Value ?? "";
        var word = new Regex($@"(?<![\w-]){Regex.Escape(Path.GetFileNameWithoutExtension(name))}(?![\w-])");
        var sources = files.Where(f => f.EndsWith(".json")).ToList();
        var (file, line) = sources
            .SelectMany(f => File.ReadLines(f).Index().Where(l => name != "" && word.IsMatch(l.Item)).Select(l => (f, l.Index + 1)))
            .DefaultIfEmpty((sources.FirstOrDefault(""), 1))
            .First();
        return new(new(Short(file), line, reason.Message), reason);
    }

    /// The programs that draw would not name the file.
    public static ContentError? OfPicture(string file)
    {
        try
        {
            return XDocument.Load(file).Root is { Name.LocalName: "svg" } root && root.Attribute("viewBox") != null
                ? null
                : new(Short(file), 1, "no SVG picture with a \"viewBox\"");
        }
        catch (XmlException error)
        {
            return new(Short(file), Math.Max(1, error.LineNumber), $"no SVG picture: {error.Message}");
        }
    }

    /// From the folder "Art" on, as the files of the world are reported from theirs.
    static string Short(string file) => file[(file.LastIndexOf("/Art/", StringComparison.Ordinal) + 1)..];
}
