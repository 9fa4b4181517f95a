/*
 * Holds a guild's emblem and converts it to and from the JSON text in which it travels. Serialize
 * writes that text and Parse reads it, filling gaps with defaults. IconConverter calls Parse while
 * content or messages are read, and turns its failures into a JsonRecordException. Equals rests on
 * HasChanged, so the colour tolerance there decides when two emblems are the same.
 */
using System.Text.Json;
using Tarnwick.Engine;

namespace Tarnwick.Records.Guilds;

public sealed partial class GuildInfo
{
    /// The emblem. On the wire it is JSON within a text.
    [ReadBy(typeof(IconConverter))]
    public sealed class Icon : IWrittenAsText
    {
        public Color color = new(0, 0, 1);

        /// The number of the background in <see cref="GuildIconLibrary"/>.
        public int bg;

        /// The number of the symbol in <see cref="GuildIconLibrary"/>.
        public int front;

        public Icon() { }

        /// <summary>
        /// Null gives the default emblem.
        /// </summary>
        public Icon(Icon? other)
        {
            if (other != null)
            {
                color = other.color;
                bg = other.bg;
                front = other.front;
            }
        }

        public override bool Equals(object? other) => other is Icon icon && !HasChanged(icon);

        public override int GetHashCode() => System.Runtime.CompilerServices.RuntimeHelpers.GetHashCode(this);

        /// <summary>
        /// The limit applies to the squared distance, so colours closer than about 0.00001 are
        /// equal. One step of 1/255 squares to about 0.000015 and counts as a change.
        /// </summary>
        public bool HasChanged(Icon previous) =>
            Distance(color, previous.color) >= 9.9999994e-11f || (bg, front) != (previous.bg, previous.front);

        static float Distance(Color a, Color b)
        {
            var (red, green, blue, alpha) = (a.R - b.R, a.G - b.G, a.B - b.B, a.A - b.A);
            return red * red + green * green + blue * blue + alpha * alpha;
        }

        /// <summary>
        /// Colours become six hex digits: (1, 0.5, 0) gives "#FF8000". Alpha is not written.
        /// </summary>
        public string Serialize() =>
            Json.Write(
                new
                {
                    bg,
                    front,
                    color = $"#{Byte(color.R):X2}{Byte(color.G):X2}{Byte(color.B):X2}",
                }
            );

        /// <summary>
        /// Clamped first, so that the result fits two hex digits: 1.2 gives 255.
        /// </summary>
        static int Byte(float channel) => (int)MathF.Round(255 * Math.Clamp(channel, 0, 1));

        /// Throws if the text is not JSON.
        public static Icon Parse(string? text)
        {
            var icon = new Icon();
            // An empty text means the default emblem; the JSON parser would throw on it.
            if (string.IsNullOrEmpty(text))
                return icon;
            using var json = JsonDocument.Parse(text);
            var root = json.RootElement;
            (icon.bg, icon.front) = (Place("bg"), Place("front"));
            // A missing colour, or a string that is no colour, keeps the default. A number here
            // throws.
            if (root.TryGetProperty("color", out var name) && Color.TryParse(name.GetString(), out var color))
                icon.color = color;
            return icon;

            // A missing or null layer is 0; a value that is not a whole number throws.
            int Place(string layer) =>
                root.TryGetProperty(layer, out var place) && place.ValueKind != JsonValueKind.Null ? place.GetInt32() : 0;
        }
    }

    public sealed class IconConverter : RecordReader<Icon>
    {
        public override bool Fills => false;

        /// <summary>
        /// The record is a JSON string whose content is parsed a second time.
        /// </summary>
        public override JsonValueKind Kind => JsonValueKind.String;

        public override object Create(Type expected, JsonElement record, Reading reading)
        {
            // Parse throws these three for broken JSON, a value of the wrong kind and a number
            // that is no int.
            try
            {
                return Icon.Parse(record.GetString());
            }
            catch (Exception error) when (error is JsonException or InvalidOperationException or FormatException)
            {
                throw new JsonRecordException($"This is no emblem: {error.Message}", error);
            }
        }
    }
}
