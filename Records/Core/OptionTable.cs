namespace Tarnwick.Records.Core;

/// The options of a program, such as "--port 5000", and what each one sets. A value that is not allowed throws a `FormatException`.
/// <param name="help">where to find all options</param>
public sealed class OptionTable<T>(string help) : Dictionary<string, Func<T, string, T>>
{
    /// Returns what is wrong with the arguments, or null.
    public string? Read(string[] args, ref T settings)
    {
        foreach (var words in args.Chunk(2))
        {
            if (!TryGetValue(words[0], out var set))
                return $"There is no option \"{words[0]}\". {help}";
            if (words is not [_, { Length: > 0 } value])
                return $"{words[0]} needs a value.";
            try
            {
                settings = set(settings, value);
            }
            catch (FormatException wrong)
            {
                return wrong.Message;
            }
        }
        return null;
    }
}
