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

    /// What players own or have won.
    static readonly Type[] remembered = [typeof(PlayableUnitData), typeof(ItemData), typeof(BattleData)];

    readonly string file;
    readonly Dictionary<string, int> numbers;
    readonly HashSet<string> lost;
    int next;

    public Ids(string file, List<ContentError> errors)
    {
        this.file = file;
        numbers = [];
        try
        {
            if (File.Exists(file))
                numbers = JsonSerializer.Deserialize<Dictionary<string, int>>(File.ReadAllText(file))!;
        }
        catch (JsonException error)
        {
            errors.Add(ContentError.Unreadable("ids.json", error));
        }
        lost = [.. numbers.Keys];
        next = numbers.Values.Append(First - 1).Max() + 1;
    }

    public bool HasNew { get; private set; }

    public int Of(RegistryBase registry, RegistryDataObject record)
    {
        var key = $"{Kinds.Of(record.GetType())} {record.name}";
        lost.Remove(key);
        if (numbers.TryGetValue(key, out var number))
            return number;
        HasNew = true;
        return numbers[key] = next++;
    }

    /// Numbers without a record. They stand in the order of the file, from its second line on.
    public IEnumerable<ContentError> Faults() =>
        from line in numbers.Keys.Index()
        where lost.Contains(line.Item)
        let type = Kinds.Split(line.Item) is var (kind, _) ? Kinds.Records[kind] : null
        where Array.Exists(remembered, r => r.IsAssignableFrom(type))
        select new ContentError(
            "ids.json",
            line.Index + 2,
            $"players would lose \"{line.Item}\": write its new name here, too, or \"gone {line.Item}\" if it is gone for good"
        );

    public void Save()
    {
        var text = new StringBuilder("{\n");
        text.AppendJoin(",\n", numbers.OrderBy(n => n.Value).Select(n => $"  {JsonSerializer.Serialize(n.Key)}: {n.Value}"));
        File.WriteAllText(file, text.Append("\n}\n").ToString());
        HasNew = false;
    }
}
