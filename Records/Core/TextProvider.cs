using System.Globalization;
using System.Text;
using Tarnwick.Engine;

namespace Tarnwick.Records.Core;

/// Every text of the game by its key, in the player's language. If a text is missing, its key is shown.
public sealed class TextProvider : Singleton<TextProvider>
{
    /// A key, and the values for the places in its text.
    public sealed record LocaInfo(string key = "", params string[] inputs)
    {
        public static implicit operator LocaInfo(string key) => new(key);

        public static implicit operator LocaInfo((string Key, string Input) pair) => new(pair.Key, pair.Input);

        public static implicit operator LocaInfo((string Key, string[] Inputs) pair) => new(pair.Key, pair.Inputs);
    }

    /// The formats of dates and numbers in the player's language.
    public static CultureInfo culture = Culture("en");
    public static NumberFormatInfo nfi = culture.NumberFormat;

    /// The texts that are available before any content is loaded.
    public LocaSettings defaultLoca = new();

    string currentKey = "";
    Dictionary<string, string>? currentData;
    Dictionary<string, string>? startData;
    bool useTempLocalizationData;

    /// The texts of the loaded content, if there is any. `Main` sets it.
    public static Func<LocaSettings?> CatalogueLoca { get; set; } = () => null;

    /// The player's choice, or else the device's language.
    public static Func<string> SavedLanguage { get; set; } = () => CultureInfo.CurrentCulture.Name;

    public string CurrentKey => currentKey;

    LocaSettings ActiveSource => useTempLocalizationData ? defaultLoca : CatalogueLoca() ?? defaultLoca;

    /// The texts are read again when the next one is needed.
    public void OnContentUpdated(bool success)
    {
        if (success)
            (useTempLocalizationData, currentData) = (false, null);
    }

    public static string GetText(string key, params string[] inputs) => instance == null ? key : instance.Translate(key, inputs);

    public static string GetText(LocaInfo info) => GetText(info.key, info.inputs);

    public string Translate(string locKey, params string[] inputs)
    {
        var catalogue = CatalogueLoca();
        if (catalogue == null && !useTempLocalizationData)
        {
            useTempLocalizationData = true;
            SetLang(SavedLanguage());
        }
        else if (catalogue != null && (currentData == null || useTempLocalizationData))
        {
            (currentKey, useTempLocalizationData) = ("", false);
            SetLang(SavedLanguage());
        }
        // The content of an older server may lack texts of the start screen.
        var text = currentData?.GetValueOrDefault(locKey) ?? startData?.GetValueOrDefault(locKey) ?? locKey;
        return inputs is { Length: > 0 } ? Format(text, inputs) : text;
    }

    public void SetLang(string key)
    {
        var table = ActiveSource.GetLoca(ref key, currentKey);
        currentKey = key;
        if (defaultLoca.HasTexts)
            startData = defaultLoca.GetIdsTable(defaultLoca.GetId(key));
        if (table == null)
            return;
        currentData = table;
        culture = Culture(table.GetValueOrDefault("NUMBER_FORMAT", "en"));
        nfi = culture.NumberFormat;
    }

    static CultureInfo Culture(string name)
    {
        try
        {
            // Invented names also create a culture, one that does not group digits, so only known names are accepted.
            return CultureInfo.GetCultureInfo(name, predefinedOnly: true);
        }
        catch (CultureNotFoundException)
        {
            return CultureInfo.GetCultureInfo("en");
        }
    }

    public Dictionary<string, string> GetAvailableLanguages() => ActiveSource.GetAvailableLanguages();

    public string GetCurrentName() => ActiveSource.GetName(currentKey);

    /// Replaces {0}, {1} … and doubled braces. It never throws: a place without a value becomes empty, and a stray brace is kept.
    public static string Format(string text, params ReadOnlySpan<string> inputs)
    {
        var result = new StringBuilder(text.Length + 16);
        for (var i = 0; i < text.Length; i++)
        {
            var c = text[i];
            if (c is '{' or '}' && i + 1 < text.Length && text[i + 1] == c)
            {
                result.Append(c);
                i++;
            }
            else if (
                c == '{'
                && text.IndexOf('}', i) is > 0 and var end
                && int.TryParse(text.AsSpan(i + 1, end - i - 1), NumberStyles.None, CultureInfo.InvariantCulture, out var index)
            )
            {
                if (index < inputs.Length)
                    result.Append(inputs[index]);
                i = end;
            }
            else
                result.Append(c);
        }
        return result.ToString();
    }

    /// 50%, in some languages with a space before the sign.
    public static string Percent(string number) => number + (nfi.PercentPositivePattern == 0 ? "\u00A0%" : "%");

    /// Shortens large numbers: 1,340, 86k, 12m.
    public static string BigNumbers(long value) =>
        value switch
        {
            >= 10_000_000 => $"{value / 1_000_000}m",
            >= 10_000 => $"{value / 1000}k",
            >= 1000 => value.ToString("n0", nfi),
            _ => value.ToString(CultureInfo.InvariantCulture),
        };
}
