using System.Text;
using System.Text.Json;
using System.Text.Unicode;

namespace Tarnwick.Content.Builder.World;

/// JSON that remembers the line of each part, even after changes. Parts that the builder adds have the line of their cause, so that error
/// messages point to the right place in the content file.
sealed class Node
{
    public int Line { get; init; }

    /// The text, or for a number, true, false and null its JSON.
    public string Text { get; init; } = "";
    public bool IsText { get; init; }
    public List<Node>? Items { get; init; }
    public List<(string Name, Node Value)>? Fields { get; init; }

    public int LastLine => Math.Max(Line, (Items ?? Fields?.Select(f => f.Value))?.Select(n => n.LastLine).DefaultIfEmpty().Max() ?? 0);

    static readonly JsonReaderOptions options = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    public static Node Of(int line, string text) =>
        new()
        {
            Line = line,
            Text = text,
            IsText = true,
        };

    public static Node Of(int line, int number) => new() { Line = line, Text = number.ToString() };

    public static Node List(int line, IEnumerable<Node> items) => new() { Line = line, Items = [.. items] };

    public static Node Object(int line, params IEnumerable<(string, Node)> fields) => new() { Line = line, Fields = [.. fields] };

    public static Node Read(byte[] json)
    {
        // Other encodings would only be noticed at a text with an accent, and without its place.
        if (!Utf8.IsValid(json))
            throw new JsonException(
                "the file must be saved as UTF-8",
                null,
                Encoding.UTF8.GetString(json).Split('\uFFFD')[0].Count(c => c == '\n'),
                0
            );
        // Some editors begin a file with a mark.
        if (json.AsSpan().StartsWith(Encoding.UTF8.Preamble))
            json = json[3..];
        var reader = new Utf8JsonReader(json, options);
        var (line, position) = (1, 0);
        reader.Read();
        return Read(ref reader);

        int Line(ref Utf8JsonReader reader)
        {
            line += json.AsSpan(position, (int)reader.TokenStartIndex - position).Count((byte)'\n');
            position = (int)reader.TokenStartIndex;
            return line;
        }

        Node Read(ref Utf8JsonReader reader)
        {
            var at = Line(ref reader);
            switch (reader.TokenType)
            {
                case JsonTokenType.StartObject:
                    var fields = new List<(string, Node)>();
                    while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
                    {
                        var name = reader.GetString()!;
                        reader.Read();
                        fields.Add((name, Read(ref reader)));
                    }
                    return new() { Line = at, Fields = fields };
                case JsonTokenType.StartArray:
                    var items = new List<Node>();
                    while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
                        items.Add(Read(ref reader));
                    return new() { Line = at, Items = items };
                case JsonTokenType.String:
                    return Of(at, reader.GetString()!);
                default:
                    return new() { Line = at, Text = Encoding.UTF8.GetString(reader.ValueSpan) };
            }
        }
    }

    public Node? this[string name] => Fields?.Find(f => f.Name == name).Value;

    /// Removes a field and returns it, or returns null.
    public Node? Take(string name)
    {
        if (Fields?.FindIndex(f => f.Name == name) is not (>= 0 and var index))
            return null;
        var value = Fields[index].Value;
        Fields.RemoveAt(index);
        return value;
    }

    /// Removes fields that are written a second time, and returns them.
    public IEnumerable<(string Name, Node Value)> TakeTwins()
    {
        var known = new HashSet<string>();
        foreach (var field in Fields?.ToList() ?? [])
            if (!known.Add(field.Name))
            {
                Fields!.RemoveAt(Fields.FindLastIndex(f => f.Name == field.Name));
                yield return field;
            }
        foreach (var twin in (Items ?? Fields?.Select(f => f.Value) ?? []).SelectMany(n => n.TakeTwins()))
            yield return twin;
    }

    public void Add(string name, Node value) => Fields!.Add((name, value));

    /// Copies the tree with changed leaves, and moves it to another line if one is given.
    public Node Map(Func<Node, Node> change, int? line = null)
    {
        var at = line ?? Line;
        if (Items != null)
            return List(at, Items.Select(i => i.Map(change, line)));
        if (Fields != null)
            return Object(at, Fields.Select(f => (f.Name, f.Value.Map(change, line))));
        var leaf = change(this);
        return new()
        {
            Line = at,
            Text = leaf.Text,
            IsText = leaf.IsText,
            Items = leaf.Items,
            Fields = leaf.Fields,
        };
    }

    /// Writes JSON in which every part is on its line.
    public byte[] Write()
    {
        var text = new StringBuilder();
        var line = 1;
        Write(this);
        return Encoding.UTF8.GetBytes(text.ToString());

        void Write(Node node)
        {
            for (; line < node.Line; line++)
                text.Append('\n');
            if (node.Fields != null)
            {
                text.Append('{');
                foreach (var (name, value) in node.Fields)
                {
                    for (; line < value.Line; line++)
                        text.Append('\n');
                    text.Append(Quote(name)).Append(':');
                    Write(value);
                    text.Append(',');
                }
                text.Append('}');
            }
            else if (node.Items != null)
            {
                text.Append('[');
                foreach (var item in node.Items)
                {
                    Write(item);
                    text.Append(',');
                }
                text.Append(']');
            }
            else
                text.Append(node.IsText ? Quote(node.Text) : node.Text);
        }
    }

    static string Quote(string text) => JsonSerializer.Serialize(text);
}
