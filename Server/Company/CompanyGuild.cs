using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Server.Company;

/// A guild that was there before the players. It lives with its own people; players may join them.
public sealed class CompanyGuild(int id, GuildText text, IReadOnlyList<Reader> members)
{
    /// Small numbers, by which one can search for them. Players' guilds begin far behind.
    public const int LastId = 999;

    public int Id => id;
    public GuildText Text => text;

    /// The master first, then up to three officers.
    public IReadOnlyList<Reader> Members => members;

    public int Officers => Math.Min(3, members.Count / 7);

    /// The emblem as it travels: the places of its pieces in the catalogue's lists.
    public string Emblem(GameDataManager world) =>
        Json.Write(
            new
            {
                bg = Math.Max(0, world.GuildIcons.backgrounds.FindIndex(b => b.Key == text.emblem.background)),
                front = Math.Max(0, world.GuildIcons.fronts.FindIndex(f => f.Key == text.emblem.front)),
                text.emblem.color,
            }
        );

    /// Somebody reads the application before long, and says yes.
    public static DateTime AnswerTo(long player, DateTime asked) => asked.AddSeconds(15 + 60 * Fate.Of(player, 30, asked.Ticks));
}
