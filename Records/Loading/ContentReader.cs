using System.Text;
using System.Text.Json;

namespace Tarnwick.Records;

/// An error in the content's text.
sealed class ContentFault(string message) : Exception(message);

/// Fills records from a part of a file, and reports errors with their line numbers. Several readers can work on one file in parallel.
sealed class ContentReader(ContentNames names, List<ContentError> errors, string file, byte[] text, int start = 0, int length = -1)
{
    static readonly JsonReaderOptions options = new()
    {
        CommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        MaxDepth = 128,
    };

    readonly int start = start == 0 && text.AsSpan().StartsWith(Encoding.UTF8.Preamble) ? 3 : start;

    public ContentNames Names => names;
    public string File => file;

    /// What the text names although it is not published.
    public List<RegistryDataObject> Hidden { get; } = [];

    /// Takes note of a record that the text names.
    public T Note<T>(T named)
    {
        if (named is RegistryDataObject { isLocked: false } hidden)
            Hidden.Add(hidden);
        return named;
    }

    public Utf8JsonReader Open() => new(text.AsSpan(start, length < 0 ? text.Length - start : length), options);

    /// A reader for a part of the same file.
    public ContentReader At(int from, int count) => new(names, errors, file, text, start + from, count);

    public void Fill(object target)
    {
        var json = Open();
        if (!json.Read() || json.TokenType != JsonTokenType.StartObject)
            throw new JsonException("An object is expected");
        Fill(target, ref json);
    }

    /// Reads an object's fields. An error only affects the field that contains it.
    public void Fill(object target, ref Utf8JsonReader json)
    {
        var shape = Shape.Of(target.GetType());
        while (json.Read() && json.TokenType == JsonTokenType.PropertyName)
        {
            var before = json;
            try
            {
                var field = shape.Find(ref json);
                if (field == null)
                {
                    if (!shape.IsIdentity(ref json))
                    {
                        var name = json.GetString()!;
                        throw new ContentFault(
                            $"{Kinds.One(target.GetType())} has no \"{name}\"{names.NearestField(target.GetType(), name, shape.Names)}"
                        );
                    }
                    json.Read();
                    json.Skip();
                    continue;
                }
                if (!field.HasEffect)
                    throw new ContentFault($"\"{json.GetString()}\" has no effect");
                json.Read();
                if (json.TokenType != JsonTokenType.Null)
                    field.Set(target, ref json, this);
            }
            catch (Exception fault) when (fault is ContentFault or InvalidOperationException or FormatException)
            {
                Report(ref json, fault.Message);
                json = before;
                json.Read();
                json.Skip();
            }
        }
    }

    public void Report(ref Utf8JsonReader json, string message)
    {
        lock (errors)
            errors.Add(new(file, LineAt((int)json.TokenStartIndex), message));
    }

    public int LineAt(int position) => text.AsSpan(0, Math.Min(start + position, text.Length)).Count((byte)'\n') + 1;
}
