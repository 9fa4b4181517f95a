using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Server.Company;

/// A guild of made-up readers, which players may join.
public sealed class CompanyGuild(int id, GuildText text, IReadOnlyList<Reader> members)
{
    /// Ids up to here are for the readers' guilds.
    public const int LastId = 999;

    public int Id => id;
    public GuildText Text => text;

    /// The master first, then up to three officers.
    public IReadOnlyList<Reader> Members => members;

    public int Officers => Math.Min(3, members.Count / 7);

    /// The emblem as text, with the indices of its pieces in the catalogue.
    public string Emblem(GameDataManager world) =>
        Json.Write(
            new
            {
                bg = Math.Max(0, world.guildIcons.backgrounds.FindIndex(b => b.Key == text.emblem.background)),
                front = Math.Max(0, world.guildIcons.fronts.FindIndex(f => f.Key == text.emblem.front)),
                text.emblem.color,
            }
        );

    /// When an application is accepted.
    public static DateTime AnswerTo(long player, DateTime asked) => asked.AddSeconds(15 + 60 * Fate.Of(player, 30, asked.Ticks));
}
