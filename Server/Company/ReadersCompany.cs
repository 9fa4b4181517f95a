namespace Tarnwick.Server.Company;

/// Everybody else on this server: some three hundred made-up readers and their guilds, so that the book is never empty.
/// Nothing of them is stored and nothing runs: who they are and what they have done by now is worked out when somebody asks.
public sealed class ReadersCompany
{
    readonly Dictionary<long, Reader> readers = [];
    readonly Dictionary<long, CompanyGuild> guildOf = [];

    /// <param name="founded">when this server was first opened: from then on everybody grows together</param>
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

    /// Who has no guild, and would like one.
    public IReadOnlyList<Reader> Free { get; }

    public Reader? Find(long id) => readers.GetValueOrDefault(id);

    public Reader? Find(string user) => long.TryParse(user, out var id) ? Find(id) : null;

    public CompanyGuild? GuildOf(long reader) => guildOf.GetValueOrDefault(reader);

    /// Readers who have joined a players' guild: its number, and when. Whoever keeps those guilds tells it here; then they score for them.
    public Func<IReadOnlyDictionary<long, (long Guild, DateTime Since)>> Settled { get; set; } =
        () => new Dictionary<long, (long, DateTime)>();

    /// Who knocks at a players' guild, and when, since it was founded. The first come at once, the others by and by.
    /// Whether they fit, are let in or sent away is the guild's affair; who has found another guild knocks no more.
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

    /// About half of a guild speaks with its voice. The strictest guild chooses first.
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
