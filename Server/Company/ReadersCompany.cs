namespace Tarnwick.Server.Company;

/// Some three hundred made-up players, called readers, and their guilds.
/// Nothing of them is stored: everything is computed when it is needed.
public sealed class ReadersCompany
{
    readonly Dictionary<long, Reader> readers = [];
    readonly Dictionary<long, CompanyGuild> guildOf = [];

    /// <param name="founded">when this server was started for the first time; readers make progress from then on</param>
    public ReadersCompany(DateTime founded)
    {
        foreach (var (voice, name) in CompanyBook.Voices.Index())
        foreach (var (place, reader) in CompanyBook.Current.Readers[name].Index())
            readers[Reader.FirstId + voice * 10_000 + place] = new(voice, place, reader, founded);
        Guilds = Gather(founded);
        foreach (var guild in Guilds)
        foreach (var member in guild.Members)
            guildOf[member.Id] = guild;
        Free = [.. Readers.Where(r => !guildOf.ContainsKey(r.Id))];
    }

    public IReadOnlyCollection<Reader> Readers => readers.Values;

    public IReadOnlyList<CompanyGuild> Guilds { get; }

    /// Readers without a guild.
    public IReadOnlyList<Reader> Free { get; }

    public Reader? Find(long id) => readers.GetValueOrDefault(id);

    public Reader? Find(string user) => long.TryParse(user, out var id) ? Find(id) : null;

    public CompanyGuild? GuildOf(long reader) => guildOf.GetValueOrDefault(reader);

    /// Set by the guild register: readers in players' guilds. Their points count for these.
    public Func<IReadOnlyDictionary<long, (long Guild, DateTime Since)>> Settled { get; set; } =
        () => new Dictionary<long, (long, DateTime)>();

    /// Which readers apply to a players' guild, and when. The first two come at once, the others later and later.
    /// The caller must leave out those who do not fit, were refused or have another guild.
    public IEnumerable<(Reader Reader, DateTime Time)> Knocks(long guild, DateTime founded, DateTime now)
    {
        var time = founded.AddMinutes(1);
        foreach (var (place, reader) in Free.OrderBy(r => r.Taste(guild)).Index())
        {
            if (time > now)
                yield break;
            yield return (reader, time);
            time = time.AddHours((place < 2 ? 0.1 : 4 * place) * (0.5 + Fate.Of(guild, 31, place)));
        }
    }

    /// About half of a guild's members share its voice. The guild with the highest minimum level chooses first.
    List<CompanyGuild> Gather(DateTime founded)
    {
        var free = readers.Values.ToHashSet();
        var guilds = new List<CompanyGuild>();
        foreach (var (place, text) in CompanyBook.Current.Guilds.Index().OrderByDescending(g => g.Item.minLvl))
        {
            var liked = free.Where(r => r.Level(founded) >= text.minLvl).OrderBy(r => r.Taste(place)).ToList();
            var kin = liked.Where(r => r.Voice == text.voice).Take((text.members + 1) / 2).ToList();
            List<Reader> members = [.. kin, .. liked.Except(kin).Take(text.members - kin.Count)];
            free.ExceptWith(members);
            guilds.Add(new(place + 1, text, [.. members.OrderByDescending(m => m.Evenings(founded))]));
        }
        return [.. guilds.OrderBy(g => g.Id)];
    }
}
