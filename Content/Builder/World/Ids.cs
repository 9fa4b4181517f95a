using System.Text;
using System.Text.Json;
using Tarnwick.Records;

namespace Tarnwick.Content.Builder.World;

/// The permanent numbers of all records, by which accounts refer to heroes and items. The file is committed. A new record gets the next
/// free number, and the number of a removed record is never used again. The sources contain no numbers, so that they can be copied.
sealed class Ids
{
    /// Smaller numbers are used directly by the game, or are older than this file.
    const int First = 1000;

    readonly string file;
    readonly Dictionary<string, int> numbers;
    int next;

    public Ids(string file)
    {
        this.file = file;
        numbers = File.Exists(file) ? JsonSerializer.Deserialize<Dictionary<string, int>>(File.ReadAllText(file))! : [];
        next = numbers.Values.Append(First - 1).Max() + 1;
    }

    public bool HasNew { get; private set; }

    public int Of(RegistryBase registry, RegistryDataObject record)
    {
        var key = $"{Kinds.Of(record.GetType())} {record.name}";
        if (numbers.TryGetValue(key, out var number))
            return number;
        HasNew = true;
        return numbers[key] = next++;
    }

    public void Save()
    {
        var text = new StringBuilder("{\n");
        text.AppendJoin(",\n", numbers.OrderBy(n => n.Value).Select(n => $"  {JsonSerializer.Serialize(n.Key)}: {n.Value}"));
        File.WriteAllText(file, text.Append("\n}\n").ToString());
        HasNew = false;
    }
}
