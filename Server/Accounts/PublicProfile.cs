using System.Text.Json;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Accounts;

/// What others see of a player or a made-up reader, with the names under which the game reads it.
/// <param name="progress">for each mode the battle whose number tells how far the player has come; for the castle the floor</param>
sealed record PublicProfile(
    string friendlyName,
    string accountUserid,
    int pictureId,
    int level,
    List<PublicProfile.Unit> units,
    List<int> progress
)
{
    public sealed record Unit(int id, int star, int lvl, int tier, List<int> equippedSlots, int battleCount);

    public string accountUid => accountUserid;
    public IEnumerable<int> unitList => units.Select(u => u.id);
    public int version => 2;

    public JsonElement ToJson() => JsonSerializer.SerializeToElement(this);

    public static PublicProfile Of(Account account, GameDataManager world, DateTime now)
    {
        var player = account.player;
        return new(
            player.name,
            Sessions.UserOf(account.id),
            account.playerProfile.selectedProfilePicture,
            player.level,
            // The heroes who fight most often come first.
            [.. player.unitInventory.content.OrderByDescending(u => u.battleCount).Select(u => Hero(u, ShownLevel(player, u)))],
            [.. Enum.GetValues<BattleModeEnum>().Select(mode => Progress(player, mode, world, now))]
        );
    }

    static Unit Hero(AccountPlayerUnit unit, int level) =>
        new(unit.id, unit.starLevel, level, unit.tier, unit.equippedSlots.ConvertAll(s => (int)s), unit.battleCount);

    /// With what the temple lends, as the player sees it.
    static int ShownLevel(AccountPlayer player, AccountPlayerUnit unit) =>
        player.accountCelestialTempleManager is var temple
        && temple.LinkedIds.Contains(unit.id)
        && temple.GetLinkedLvl(player.unitInventory.content) is > 0 and var lent
            ? lent
            : unit.level;

    static int Progress(AccountPlayer player, BattleModeEnum mode, GameDataManager world, DateTime now)
    {
        if (mode != BattleModeEnum.CASTLE)
            return world.GetRegionList(mode) is { } regions ? player.accountBattleHistoryManager.GetProgress(regions) : 0;
        return player.accountCastleManager.accountCastleMap.GetValueOrDefault(world.castleId) is { } run && now.Ticks < run.endTimeTicks
            ? run.GetFloorId() + 1
            : 0;
    }
}
