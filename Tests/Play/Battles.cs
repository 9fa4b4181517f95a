/*
 * Turns one line of text into a running battle. A lone battle name goes to Play, which takes the
 * player's own heroes and starts only once the server has given a token. With hero names, Start
 * builds the teams and hands them to Practise, which needs no server.
 */
using Tarnwick.Client;
using Tarnwick.Main.Battle;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Tests.Play;

/// Starts a battle without the menus before it.
static class Battles
{
    /// With the player's own heroes the server is asked as in the game. "kettledown-6 wren tilda quill wick 60" uses others, and the server
    /// is not told.
    public static void Start(string order)
    {
        // The order of the parts is fixed: battle, heroes, level, then "blessed" with its names,
        // then "against" with the enemies. The level is the last word before "blessed", or 50
        // without one, and holds for both teams.
        var parts = order.Split(" against ");
        var (blessings, words) = parts[0].Split(" blessed ") is [var before, var names]
            ? (names.Split(' '), before.Split(' '))
            : ([], parts[0].Split(' '));
        var battle = Screens.Find<BattleData>(words[0]);
        if (words.Length == 1)
        {
            Play(battle);
            return;
        }
        var level = int.TryParse(words[^1], out var given) ? given : 50;
        if (parts is [_, var others])
        {
            // The enemies are set on a copy, so that the battle that was found keeps its own.
            battle = battle.Copy();
            battle.SetEnemies(Team(others.Split(' '), level));
        }
        Practise(battle, Team(words[1..], level), [.. blessings.Select(Screens.Find<BlessingData>)]);
    }

    /// <summary>
    /// Words that begin with a digit are dropped, which removes the level from the names. Stars
    /// follow the level: 60 / 20 + 1 = 4, and never more than 10.
    /// </summary>
    static List<PlayableUnitConfig> Team(IEnumerable<string> names, int level) =>
        [
            .. names
                .Where(w => !char.IsDigit(w[0]))
                .Select(name =>
                {
                    var hero = new PlayableUnitConfig
                    {
                        unitData = Screens.Find<PlayableUnitData>(name),
                        level = level,
                        star = Math.Clamp(level / 20 + 1, 1, 10),
                    };
                    hero.Init();
                    return hero;
                }),
        ];

    /// <summary>
    /// The token is a fixed 1, and a request for another battle is granted at once.
    /// </summary>
    static void Practise(BattleData battle, List<PlayableUnitConfig> team, List<BlessingData> blessings) =>
        SceneFieldManager.instance.StartBattle(
            new(battle, team, 1, () => true, done => done(null), [blessings]) { offlineMode = true },
            true
        );

    static void Play(BattleData battle)
    {
        // The four strongest are picked first and only then put in the order of their positions.
        var own = UserInfo
            .Get()
            .UnitManager.GetUnitListCopy()
            .OrderByDescending(u => u.GetPower())
            .Take(4)
            .OrderBy(u => u.unitData!.positionPriority)
            .ToList();
        Ask(token => SceneFieldManager.instance.StartBattle(Config(token), false));

        BattleLaunchConfig Config(int token)
        {
            // The callback below changes the config it belongs to, so the variable must exist
            // before the constructor runs. It is read only when another battle is asked for.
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
                            // The new token must be in place before done lets the battle go on. A
                            // refusal passes its error to done instead.
                            config.battleToken = next;
                            done(null);
                        },
                        done
                    )
            );
        }

        // Without a handler for refusals, as at the first start, the error is written to the
        // console and no battle begins.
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
