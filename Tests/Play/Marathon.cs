/*
 * Draws random battles from a seed, fights each one unseen and then on the screen, and collects
 * what disagrees in complaints. Run picks battle, heroes, level and token, and Fight passes frames
 * until the battle is won, lost or stuck, then compares both courses. Watch connects the events of
 * the shown battle, which record turns, renew the last sign of life and call Look to compare units
 * with the library. Both fights get the same token and equal, separately built teams, so they
 * should end alike. While it runs, the global dialog mode is changed and warnings in the log
 * become complaints.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Story;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Tests.Play;

/// Lets the heroes fight one battle after another and checks that the screen agrees with the battle library, that no unit gets stuck, and
/// that the same battle without a scene ends in the same way.
sealed class Marathon(int seed)
{
    // In seconds of the game.
    const float longestPause = 10;
    const float step = 1 / 30f;

    /// <summary>
    /// Battles and heroes are sorted by id before drawing, so the same seed and content give the
    /// same battles. Another draw in between changes all that follow.
    /// </summary>
    readonly Random dice = new(seed);
    /// <summary>
    /// Grows over all battles. Run and Look notice new entries by comparing the count before and
    /// after, so nothing may be removed in between.
    /// </summary>
    readonly List<string> complaints = [];
    /// <summary>
    /// What units received or lost since the last comparison, as context for a complaint.
    /// </summary>
    readonly List<string> seen = [];
    /// <summary>
    /// One line for each turn and side of the current battle, matched by position with the lines of
    /// the unseen one.
    /// </summary>
    readonly List<string> shown = [];
    int actions;
    int turns;
    /// <summary>
    /// Game time at which something last happened; Fight gives up when it is longestPause old.
    /// </summary>
    double lastSign;
    bool unitsWereBusy;

    /// False if there was an error.
    public bool Run(int count)
    {
        var content = GameDataManager.Current!;
        // Battles without auto mode need a player.
        var battles = content
            .names.All<BattleData>()
            .Where(b =>
                b.GetEnemyList().Any(e => e.unitData != null)
                && !b.battleScripts.Any(s =>
                    s.actions.Any(a =>
                        a.actionType is BattleScriptActionType.PreventAutoModeForBattle or BattleScriptActionType.DisableAutomode
                    )
                )
            )
            .OrderBy(b => b.internalId)
            .ToList();
        var heroes = content.names.All<PlayableUnitData>().OrderBy(h => h.internalId).ToList();
        Log.Written += Listen;
        // Skips dialogs.
        DialogRunner.DefaultPlayMode = DialogPlayMode.SKIP;
        for (var i = 0; i < count; i++)
        {
            // Levels go from 10 to 159 and tokens from 1 to 999,999, as the upper bound of Next is
            // excluded.
            var (battle, level, token) = (battles[dice.Next(battles.Count)], 10 + dice.Next(150), dice.Next(1, 1_000_000));
            // Sorting by random keys shuffles the heroes, of which two to four are taken, none of
            // them twice.
            var chosen = heroes.OrderBy(_ => dice.Next()).Take(dice.Next(2, 5)).ToList();
            var before = complaints.Count;
            Fight(battle, chosen, level, token);
            if (complaints.Count == before)
                continue;
            // Names all that was drawn for this battle, so that it can be set up again without the
            // ones before it.
            Console.WriteLine($"        {i}: {battle.name} {string.Join(' ', chosen.Select(h => h.name))} {level}, token {token}");
            foreach (var line in complaints.Skip(before).Take(6))
                Console.WriteLine("            " + line);
        }
        DialogRunner.DefaultPlayMode = DialogPlayMode.DEFAULT;
        Log.Written -= Listen;
        Console.WriteLine($"        {count} battles with {actions} actions, {complaints.Count} complaints");
        return complaints.Count == 0;
    }

    void Listen(LogLevel level, string text)
    {
        // Warnings about hit points also get the recent events, since the text alone does not tell
        // which of them led there.
        if (level >= LogLevel.Warning && !text.Contains("has no implementation yet"))
            complaints.Add(text.Contains("hit points instead") ? $"{text} after {string.Join(", ", seen)}" : text);
    }

    /// <summary>
    /// Builds new configurations with each call, so the two fights do not share them. The stars
    /// follow the level by whole division: level 10 gives 1, level 45 gives 3, level 159 gives 8.
    /// </summary>
    static List<PlayableUnitConfig?> Team(List<PlayableUnitData> heroes, int level) =>
        [
            .. heroes.Select(h =>
            {
                var hero = new PlayableUnitConfig
                {
                    unitData = h,
                    level = level,
                    star = Math.Clamp(level / 20 + 1, 1, 10),
                };
                hero.Init();
                return hero;
            }),
        ];

    void Fight(BattleData battle, List<PlayableUnitData> heroes, int level, int token)
    {
        var (expected, hidden) = FightUnseen(battle, heroes, level, token);
        (turns, lastSign) = (0, Clock.Now);
        shown.Clear();
        // Stays null until one of the two events arrives, which ends the loop below.
        bool? won = null;
        var config = new BattleLaunchConfig(battle, Team(heroes, level), token, () => false) { offlineMode = true };
        config.onWin += () => won = true;
        config.onLoose += () => won = false;
        // The runner of the last battle may still be the instance for some frames, and must not be
        // taken for the new one.
        var previous = BattleRunner.Instance;
        SceneFieldManager.instance.StartBattle(config, true);
        BattleRunner? runner = null;
        while (won == null)
        {
            SlowFrames.Pass(step);
            Pace.Keep();
            if (runner == null)
            {
                // Until the new runner has its human controller, frames pass without a check for
                // the longest pause.
                if (BattleRunner.Instance is not { } found || found == previous || found.HumanController is not { } human)
                    continue;
                runner = found;
                // This block is passed once per battle. Watching twice would count each turn and
                // action double.
                human.ToggleAutoBattle();
                runner.SetBattleTimeScale(3);
                Watch(runner);
            }
            // Summoned units are still entering.
            if (!runner.GetPlayers().All(p => p.IsReady()))
                lastSign = Clock.Now;
            if (Clock.Now - lastSign < longestPause)
                continue;
            // A stuck battle has no result to compare, so the units still alive are described and
            // the fight is left as it is.
            var standing = runner.GetPlayers().SelectMany(p => p.GetUnitList()).Select(s => s.unitOnSpot).Where(u => u.IsAlive());
            complaints.Add($"Nothing happens in turn {turns}: {string.Join(", ", standing.Select(u => Tell(u!)))}");
            return;
        }
        // Counts the equal turns from the start. With 5 shown and 6 unseen lines, 5 equal ones are
        // enough, as only the shorter list must match; 4 equal ones give a complaint even if the
        // outcome is the same.
        var same = shown.Zip(hidden).TakeWhile(s => s.First == s.Second).Count();
        if (won == expected.victory && turns == expected.turnCount && same >= Math.Min(shown.Count, hidden.Count))
            return;
        static string Outcome(bool won, int turns) => $"{(won ? "won" : "lost")} after {turns} turns";
        complaints.Add(
            $"Shown it is {Outcome(won == true, turns)}, unseen {Outcome(expected.victory, expected.turnCount)}. The last turn that is the same:"
        );
        // If even the first turn differs, same is 0 and index -1 yields null, which prints as an
        // empty line.
        complaints.Add($"    {shown.ElementAtOrDefault(same - 1)}");
        complaints.Add(
            $"Then it is shown as\n    {shown.ElementAtOrDefault(same)}\nand unseen it is\n    {hidden.ElementAtOrDefault(same)}"
        );
    }

    /// Fights the same battle without a scene.
    static (BattleExecutionResult result, List<string> turns) FightUnseen(
        BattleData battle,
        List<PlayableUnitData> heroes,
        int level,
        int token
    )
    {
        var instant = new BattleRunnerInstant();
        instant.LoadBattle(
            new()
            {
                battle = battle,
                playerUnitList = Team(heroes, level),
                battleToken = token,
                hasAutoTarget = true,
            },
            GameDataManager.Current!.defaultBattleConfig!
        );
        var turns = new List<string>();
        // The handlers must be attached after loading, when there are sides, and before
        // ExecuteBattle, which plays the battle to its result.
        foreach (var side in instant.GetPlayers())
            side.OnUnitActionStartEvent += () => Note(turns, instant.Battle);
        instant.ExecuteBattle(out var result);
        return (result, turns);
    }

    void Watch(BattleRunner runner)
    {
        // The state is noted when an action starts, as in the unseen fight, so that both lists
        // have their lines at the same moments.
        foreach (var side in runner.GetPlayers())
            side.OnUnitActionStartEvent += () =>
            {
                Note(shown, runner.Battle);
                Look(runner);
            };
        runner.OnEndTurnEvent += _ => Look(runner);
        runner.OnNewTurnEvent += _ => (turns, lastSign) = (turns + 1, Clock.Now);
        runner.OnUnitActionFinishedEvent += _ => (actions, lastSign) = (actions + 1, Clock.Now);
        runner.OnUnitCreatedEvent += unit =>
        {
            // An attack with a helper and two counters takes longer than the longest pause.
            void Seen(Main.Battle.Unit who, string what)
            {
                // The number in brackets is what the unit shows at that moment, not what the
                // library holds.
                seen.Add($"{NameOf(who)} {what} ({who.GetVisibleHP()})");
                lastSign = Clock.Now;
            }
            unit.OnDamageReceivedEvent += (hit, info, _) => Seen(hit, $"-{info.damage} {info.skillEffectType}");
            unit.OnHealReceivedEvent += (healed, info) => Seen(healed, $"+{info.damage} {info.skillEffectType}");
            unit.OnSkillEffectReceivedEvent += (bearer, effect) => Seen(bearer, $"gets {effect?.skillEffectData?.type}");
            unit.OnSkillEffectEndEvent += (bearer, effect) => Seen(bearer, $"loses {effect?.skillEffectData?.type}");
        };
    }

    /// Records the state of all units when the first one of a turn acts.
    static void Note(List<string> turns, BattleLib.Battle battle)
    {
        // Later actions of the same turn and side find their beginning in the last line and add
        // nothing. The colon keeps side 1 from matching side 10.
        var turn = $"turn {battle.Turns} side {battle.currentPlayerTurnIndex}:";
        if (turns.LastOrDefault()?.StartsWith(turn) == true)
            return;
        var sides = battle.players.Select(p =>
            string.Join(" ", p.unitSlots.Select(s => s.unit is { } u ? $"{u.GetNameReference()} {u.currentHp}" : "-"))
        );
        turns.Add($"{turn} {string.Join(" | ", sides)}");
    }

    /// <summary>
    /// The index of the side is appended because the same unit may stand on both sides.
    /// </summary>
    static string NameOf(Main.Battle.Unit unit)
    {
        var side = unit.BattleLibUnit.player;
        return unit.UnitConfig.GetUnitData()!.name + side.battle.players.IndexOf(side);
    }

    static string Tell(Main.Battle.Unit unit)
    {
        (bool, string)[] states =
        [
            (unit.IsDead(), "dead"),
            (unit.IsIdle(), "idle"),
            (unit.HasPlayed(), "played"),
            (true, unit.Activity.ToString()),
            (unit.HasDelayedEffectsInQueue(), "effects"),
        ];
        return $"{NameOf(unit)} ({string.Join(' ', states.Where(s => s.Item1).Select(s => s.Item2))})";
    }

    /// Compares the units between two actions, when no animation is running.
    void Look(BattleRunner runner)
    {
        var busy =
            runner.IsShowingTurnResults
            || runner.GetPlayers().SelectMany(p => p.GetUnitList()).Any(s => s.unitOnSpot is { } unit && unit.IsAlive() && unit.IsBusy);
        // A state that was late is corrected with the next action.
        var wasBusy = unitsWereBusy;
        // Stored before the return, so that skipped looks count as well. After a busy look the
        // next quiet one is skipped too, and only the second quiet one compares.
        unitsWereBusy = busy;
        if (busy || wasBusy)
            return;
        var before = complaints.Count;
        Compare(runner);
        if (complaints.Count > before)
            complaints.Add($"Seen before: {string.Join(", ", seen)}");
        // Cleared only after a comparison, so the events of skipped looks are kept for the next
        // one.
        seen.Clear();
    }

    void Compare(BattleRunner runner)
    {
        var (hud, gauge) = (runner.HumanController!.Hud, runner.GetPlayerUltimateGauge(0));
        if (hud.IsUltimateGaugeActive() && MathF.Abs(hud.GetUltimateSkillEnergy() - gauge) > 0.01f)
            complaints.Add($"The gauge shows {hud.GetUltimateSkillEnergy()} instead of {gauge}");
        foreach (var slot in runner.GetPlayers().SelectMany(p => p.GetUnitList()))
        {
            // Units that are already gone from the screen are left out; the next check finds those
            // that only the library counts as dead.
            if (slot.unitOnSpot is not { } unit || !unit.IsAlive())
                continue;
            var own = unit.BattleLibUnit;
            var name = NameOf(unit);
            if (own.IsDead() && unit.CurrentState is not (Main.Battle.Unit.State.Dying or Main.Battle.Unit.State.Dead))
                complaints.Add($"{name} is dead and stands: {unit.CurrentState}");
            // Differences up to 1 are let through: 99.5 for 100 passes, 102 does not.
            if (MathF.Abs(unit.GetVisibleHP() - own.currentHp) > 1)
                complaints.Add($"{name} shows {unit.GetVisibleHP()} hit points instead of {own.currentHp}");
            var shield = own.attachedSkillEffects.OfType<BattleLib.SkillEffectShield>().Sum(s => s.GetRemainingStrength());
            if (MathF.Abs(unit.GetVisibleShield() - shield) > 1)
                complaints.Add($"{name} shows a shield of {unit.GetVisibleShield()} instead of {shield}");
            // Compared as sets, so neither order nor repetition matters, and the complaint can
            // name both what is too much and what is missing.
            var (shown, real) = (unit.GetShownEffects().ToHashSet(), own.attachedSkillEffects.ToHashSet());
            if (!shown.SetEquals(real))
                complaints.Add($"{name} shows too much: {Names(shown.Except(real))}; too little: {Names(real.Except(shown))}");
        }

        static string Names(IEnumerable<BattleLib.SkillEffect> effects) => string.Join(" ", effects.Select(e => e.skillEffectData?.type));
    }
}
