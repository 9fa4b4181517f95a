using Tarnwick.Main.Battle;
using Tarnwick.Main.Network;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Tests.Play;

/// Starts a battle without the way through the menus.
static class Battles
{
    /// With the account's own heroes the server is asked as in the game. "kettledown-6 wren tilda quill wick 60" sends others, of whom it hears nothing.
    public static void Start(string order)
    {
        var words = order.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var content = GameDataManager.Current!;
        var battle = content.names.Find<BattleData>(words[0]) ?? throw new FormatException($"There is no battle \"{words[0]}\"");
        if (words.Length > 1)
        {
            var level = int.TryParse(words[^1], out var given) ? given : 50;
            var team = words[1..]
                .Where(w => !char.IsDigit(w[0]))
                .Select(name =>
                {
                    var hero = new PlayableUnitConfig
                    {
                        unitData = content.names.Find<PlayableUnitData>(name) ?? throw new FormatException($"There is no hero \"{name}\""),
                        level = level,
                        star = Math.Clamp(level / 20 + 1, 1, 10),
                    };
                    hero.Init();
                    return hero;
                })
                .ToList();
            SceneFieldManager.instance!.StartBattle(new(battle, team, 1, () => true, done => done(null)) { offlineMode = true }, true);
            return;
        }
        var own = UserInfo
            .Get()
            .UnitManager.GetUnitListCopy()
            .OrderByDescending(u => u.GetPower())
            .Take(4)
            .OrderBy(u => u.unitData!.positionPriority)
            .ToList();
        Ask(token => SceneFieldManager.instance!.StartBattle(Config(token), false));

        BattleLaunchConfig Config(int token)
        {
            BattleLaunchConfig config = null!;
            return config = new(
                battle,
                own,
                token,
                () => true,
                done =>
                    Ask(
                        next =>
                        {
                            config.battleToken = next;
                            done(null);
                        },
                        done
                    )
            );
        }

        void Ask(Action<int> begin, Action<string?>? refused = null) =>
            BattleNetworkHelper.StartBattle(
                new() { battleId = battle.internalId, unitIds = own.ConvertAll(u => u.unitData!.internalId) },
                battle,
                result =>
                {
                    if (result.Succeeded(out StartBattleResponse? answer))
                        begin(answer.battleToken);
                    else if (refused != null)
                        refused(result.error);
                    else
                        Console.WriteLine($"        The battle was refused: {result.error}");
                }
            );
    }
}
