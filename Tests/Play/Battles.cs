using Tarnwick.Main.Battle;
using Tarnwick.Main.Network;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Tests.Play;

/// Starts a battle without the way through the menus.
static class Battles
{
    /// With the account's own heroes the server is asked as in the game. "kettledown-6 wren tilda quill wick 60" sends others, of whom it hears nothing.
    public static void Start(string order)
    {
        var parts = order.Split(" against ");
        var (blessings, words) = parts[0].Split(" blessed ") is [var before, var names]
            ? (names.Split(' '), before.Split(' '))
            : ([], parts[0].Split(' '));
        var content = GameDataManager.Current!;
        var battle = content.names.Find<BattleData>(words[0]) ?? throw new FormatException($"There is no battle \"{words[0]}\"");
        if (words.Length > 1)
        {
            var level = int.TryParse(words[^1], out var given) ? given : 50;
            if (parts is [_, var others])
            {
                battle = battle.Copy();
                battle.SetEnemies(Team(others.Split(' ')));
            }
            SceneFieldManager.instance!.StartBattle(
                new(
                    battle,
                    Team(words[1..]),
                    1,
                    () => true,
                    done => done(null),
                    [
                        [
                            .. blessings.Select(name =>
                                content.names.Find<BlessingData>(name) ?? throw new FormatException($"There is no \"{name}\"")
                            ),
                        ],
                    ]
                )
                {
                    offlineMode = true,
                },
                true
            );
            return;

            List<PlayableUnitConfig> Team(IEnumerable<string> names) =>
                [
                    .. names
                        .Where(w => !char.IsDigit(w[0]))
                        .Select(name =>
                        {
                            var hero = new PlayableUnitConfig
                            {
                                unitData = content.names.Find<PlayableUnitData>(name)
                                    ?? throw new FormatException($"There is no hero \"{name}\""),
                                level = level,
                                star = Math.Clamp(level / 20 + 1, 1, 10),
                            };
                            hero.Init();
                            return hero;
                        }),
                ];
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
