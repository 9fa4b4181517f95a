/*
 * Reads the recipes and moods from JSON and builds an Effect the first time a name is asked for.
 * Find keeps each one under its full name, and a lock lets several threads share the book.
 */
using System.Text.Json;

namespace Tarnwick.Engine;

/// All effects by name. Each can be played in every mood: "slash", "slash.fire".
public sealed class EffectBook
{
    /// <summary>
    /// The recipe classes use public fields, which the serializer ignores without IncludeFields.
    /// </summary>
    static readonly JsonSerializerOptions options = new()
    {
        IncludeFields = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
    };

    readonly Dictionary<string, Effect> ready = [];
    readonly Func<string, Sprite?> sprite;

    /// The content of the file that the art builder writes.
    sealed class Pages
    {
        public Dictionary<string, EffectMood> moods = [];
        public Dictionary<string, EffectData> effects = [];
    }

    public EffectBook(ReadOnlySpan<byte> json, Func<string, Sprite?> sprite)
    {
        this.sprite = sprite;
        var pages = JsonSerializer.Deserialize<Pages>(json, options) ?? throw new InvalidDataException("The book of effects is empty");
        (Moods, Effects) = (pages.moods, pages.effects);
        foreach (var (name, effect) in Effects)
            effect.name = name;
    }

    public IReadOnlyDictionary<string, EffectMood> Moods { get; }
    public IReadOnlyDictionary<string, EffectData> Effects { get; }

    public Effect? Find(string name)
    {
        // Held while the effect is built, so two threads never build the same name twice; the
        // sprite function runs inside it.
        lock (ready)
        {
            if (ready.TryGetValue(name, out var effect))
                return effect;
            // "slash.fire" splits at the first dot into "slash" and "fire"; plain "slash" takes
            // its recipe's own mood. An unknown name gives null and is not remembered.
            var dot = name.IndexOf('.');
            if (
                !Effects.TryGetValue(dot < 0 ? name : name[..dot], out var data)
                || !Moods.TryGetValue(dot < 0 ? data.mood : name[(dot + 1)..], out var mood)
            )
                return null;
            return ready[name] = new(data, mood, sprite);
        }
    }
}
