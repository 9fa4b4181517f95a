using Tarnwick.Main.Data;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Server;

namespace Tarnwick.Tests.Play;

/// Takes the player straight to a screen, and lets new accounts begin in the middle of the game.
static class Screens
{
    /// "UNIT_LIST", "UNIT_DETAIL wren", "EDIT_TEAM kettledown-6".
    public static void Open(string order)
    {
        var (name, rest) = order.Split(' ', 2) is [var first, var others] ? (first, others) : (order, "");
        var content = GameDataManager.Current!;
        T Find<T>() where T : DataAsset => content.names.Find<T>(rest) ?? throw new FormatException($"There is no {typeof(T).Name} \"{rest}\"");
        MenuLoader.instance!.OpenMenu(Enum.Parse<ScreenType>(name) switch
        {
            ScreenType.UNIT_LIST => new UnitListMenuData(),
            ScreenType.UNIT_DETAIL => new UnitDetailMenuData(UserInfo.Get().UnitManager.GetUnitConfig(Find<PlayableUnitData>()), Find<PlayableUnitData>()),
            ScreenType.NEW_UNIT => new NewUnitMenuData(Find<PlayableUnitData>()),
            ScreenType.EDIT_TEAM => new EditTeamMenuData(Find<BattleData>()),
            var other => new(SceneType.MENU, other),
        });
    }

    /// Accounts that are made from now on begin as the content says under that name, such as "demo".
    public static void BeginWith(GameServer server, string start)
    {
        var starts = server.Services.World.Catalogue.starts;
        var wanted = starts.Find(s => s.name == start) ?? throw new FormatException($"There is no start \"{start}\"");
        starts.Remove(wanted);
        starts.Insert(0, wanted);
    }
}
