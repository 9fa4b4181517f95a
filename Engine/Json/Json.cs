using System.Buffers;
using System.Text;
using System.Text.Json;

namespace Tarnwick.Engine;

/// Records as JSON, as game and server exchange them: members under their own names, enumerations as numbers, nothing for null; a missing
/// or null value keeps the member's default. Additional readers may choose between subclasses.
public static partial class Json
{
    static readonly JsonDocumentOptions documentOptions = new()
    {
        CommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        MaxDepth = 128,
    };

    public static T? Read<T>(string text, params ReadOnlySpan<RecordReader> readers) => Read<T>(Encoding.UTF8.GetBytes(text), readers);

    public static T? Read<T>(byte[] utf8, params ReadOnlySpan<RecordReader> readers)
    {
        try
        {
            using var document = JsonDocument.Parse(utf8, documentOptions);
            return (T?)new Reading([.. readers]).Value(typeof(T), document.RootElement);
        }
        catch (JsonException error)
        {
            throw new JsonRecordException($"This is no JSON: {error.Message}", error);
        }
    }

    public static object? Read(Type type, JsonElement element) => new Reading([]).Value(type, element);

    public static string Write(object? record, bool indented = false) => Encoding.UTF8.GetString(WriteBytes(record, indented));

    /// Each thread writes into the same buffer again and again. A new one would grow in many steps.
    [ThreadStatic]
    static ArrayBufferWriter<byte>? spareBuffer;

    public static byte[] WriteBytes(object? record, bool indented = false)
    {
        // A record that is written as text comes here while the one that holds it still uses the buffer.
        var buffer = spareBuffer ?? new();
        spareBuffer = null;
        buffer.ResetWrittenCount();
        using (
            var writer = new Utf8JsonWriter(
                buffer,
                new() { Indented = indented, Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping }
            )
        )
            WriteValue(writer, record);
        spareBuffer = buffer;
        return buffer.WrittenSpan.ToArray();
    }
}
