/*
 * Plays battles to check who acts, who dies, how energy grows and who wins. Tests with a scene
 * call Begin, give orders through the bench, its runner or the human controller, and let time run
 * with Bench.Until, Pass or Watch before they compare. Tests without a scene load a config into
 * BattleRunnerInstant and then execute the whole battle, start a script action or change a unit's
 * health. A unit of the field and its counterpart in the simulation hold their own state, so
 * several tests change one side and check that the other follows. The clock, BattleRunner.Instance
 * and GameDataManager.Current are static, so the order of calls matters where a test reads them.
 */
using System.Numerics;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Records;
using Xunit;
using Icon = Tarnwick.Main.Battle.HudActionIcon.ActionIcon;

namespace Tarnwick.Tests.Main.Fights;

/// The course of a battle: turns, speed, auto mode, targets and the end.
public sealed class FlowTests : Field
{
    /// <summary>
    /// Gives the unit of the simulation behind a unit of the field, so that a test can set its
    /// health without an action being played.
    /// </summary>
    static BattleLib.Unit Sim(Tarnwick.Main.Battle.Unit unit) => unit.BattleLibUnit;

    /// The health of all units.
    static string Standing(BattleLib.Battle battle) =>
        string.Join(" ", battle.players.SelectMany(p => p.unitSlots).Select(s => s.unit?.currentHp.ToString("0") ?? "-"));

    /// <summary>
    /// The first skill does the given damage and poisons for 2 turns, the second does half of it to
    /// a random living enemy. That random choice makes a comparison of two runs sensitive to every
    /// random draw, not only to the damage.
    /// </summary>
    static PlayableUnitData Brawler(float strength) =>
        Fighter(
            Skill([Effect(SkillEffectType.Damage, strength), Effect(SkillEffectType.Poison, 20, 2)], melee: true),
            Skill([Effect(SkillEffectType.Damage, strength / 2, target: SkillEffectTarget.RandomAliveEnnemy)])
        );

    /// Calls guests who are strong by a passive.
    static PlayableUnitData Host()
    {
        // The passive belongs to the guest and not to the host, so it has to take effect when the
        // guest is summoned in the middle of the battle.
        var pride = Effect(SkillEffectType.AttackModifier, 300, 99, SkillEffectTarget.Self);
        // The blow has no fixed damage and takes one times the attack instead. A guest whose
        // passive was forgotten would strike 300 weaker, and the recorded health would differ.
        var blow = Effect(SkillEffectType.Damage, 0);
        (blow.dynamicValue, blow.dynamicStat) = (1, Stats.Attack);
        return Fighter(Summons(Fighter(Skill([blow]), passive: Skill([pride]))));
    }

    /// <summary>
    /// Plays a battle in auto mode to its end and returns the health of all units at the start and
    /// at each new turn. Text makes two runs comparable entry by entry.
    /// </summary>
    static List<string> PlayShown(float speed, bool hasMark, bool hasGuests, out bool won)
    {
        var bench = Begin([Brawler(180), hasGuests ? Host() : Brawler(120)], [Brawler(150), Brawler(90), Brawler(60)]);
        // Stays null until one of the two callbacks has run, which tells an undecided battle from
        // a lost one.
        bool? victory = null;
        // The state before the first event is an entry of its own, so the list is one longer than
        // the number of events.
        List<string> turns = [Standing(bench.runner.Battle)];
        bench.runner.LaunchConfig.onWin += () => victory = true;
        bench.runner.LaunchConfig.onLoose += () => victory = false;
        bench.runner.OnNewTurnEvent += _ => turns.Add(Standing(bench.runner.Battle));
        bench.runner.HumanController!.ToggleAutoBattle();
        // Has to come after the toggle, because switching the auto mode on marks an enemy by
        // itself.
        if (!hasMark)
            bench.runner.HumanController!.SetAutoBattleSelectedUnit(null);
        bench.runner.SetBattleTimeScale(speed);
        Bench.Until(() => victory != null, 600);
        won = victory!.Value;
        return turns;
    }

    /// <summary>
    /// The third case adds a host to the team, so that summoned units with a passive are compared
    /// as well.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    [InlineData(true, true)]
    public void A_battle_ends_the_same_at_any_speed_and_without_a_scene(bool hasMark, bool hasGuests = false)
    {
        var slow = PlayShown(1, hasMark, hasGuests, out var won);
        Assert.Equal(slow, PlayShown(3, hasMark, hasGuests, out _));

        // Instance is the runner of the battle begun last, here the one at speed 3. Its config
        // brings the same teams and the same token to the run without a scene.
        var config = BattleRunner.Instance!.LaunchConfig;
        var hidden = new BattleRunnerInstant();
        hidden.LoadBattle(
            new()
            {
                battle = config.battle,
                playerUnitList = config.playerUnitList,
                battleToken = config.battleToken,
                hasAutoTarget = hasMark,
            },
            GameDataManager.Current!.defaultBattleConfig!
        );
        hidden.ExecuteBattle(out var result);
        // The number of recorded entries has to equal the turn count of the hidden run, as the
        // entry from before the first event is counted too.
        Assert.Equal((won, slow.Count), (result.victory, result.turnCount));
    }

    /// <summary>
    /// Both skills of both sides only heal their user, so nobody loses health and the battle can
    /// end by the limit alone.
    /// </summary>
    [Fact]
    public void A_battle_that_nobody_can_finish_is_lost_after_500_turns()
    {
        var peaceful = Fighter(
            Skill([Effect(SkillEffectType.Heal, 1, target: SkillEffectTarget.Self)]),
            Skill([Effect(SkillEffectType.Heal, 1, target: SkillEffectTarget.Self)])
        );
        var hero = new PlayableUnitConfig();
        hero.Init(peaceful, 1, 10, 0, [], 0);
        var hidden = new BattleRunnerInstant();
        hidden.LoadBattle(
            new()
            {
                battle = new()
                {
                    enemy1 = new()
                    {
                        unitData = peaceful,
                        unitDataType = UnitDataType.PLAYABLE,
                        level = 10,
                        starLevel = 1,
                    },
                },
                playerUnitList = [hero],
            },
            GameDataManager.Current!.defaultBattleConfig!
        );
        hidden.ExecuteBattle(out var result);
        // The result is compared as a whole: no victory, and exactly as many turns as the constant
        // of the runner allows.
        Assert.Equal(new(false, BattleRunnerInstant.MostTurns), result);
    }

    /// <summary>
    /// Brawlers of strength 1 do so little damage that all three are still standing after eight
    /// actions.
    /// </summary>
    [Fact]
    public void The_left_side_acts_first_and_by_position_unless_a_script_changes_one_turn()
    {
        var bench = Begin([Brawler(1), Brawler(1)], [Brawler(1)]);
        bench.runner.SetBattleTimeScale(3);
        bench.runner.HumanController!.ToggleAutoBattle();
        // Waits for the end of the first round, so that the skip falls into the second one.
        Bench.Until(() => bench.finished.Count == 3);
        bench.runner.SkipCurrentUnit(0);
        Bench.Until(() => bench.finished.Count >= 8, 60);
        var (first, second, foe) = (bench.Hero(0), bench.Hero(1), bench.Foe(0));
        // The skipped hero does not lose his action but comes after the second: the rounds are
        // first, second, foe, then second, first, foe, and the third begins in the usual order
        // again. Take is needed because the battle may have gone on.
        Assert.Equal([first, second, foe, second, first, foe, first, second], bench.finished.Take(8));
    }

    [Fact]
    public void Each_hit_shakes_the_view_for_a_moment()
    {
        var bench = Begin([Brawler(1)], [Brawler(1)]);
        var camera = bench.runner.HumanController!.GetPlayerCamera().Camera;
        // Goes through the whole enum, so a strength added later is tested without a change here.
        foreach (var strength in Enum.GetValues<UnitDamageInfo.DamageStrength>())
        {
            bench.Foe().AddDamage(new(SkillEffectType.Damage, 10, strength, SkillEffectFlags.None, true));
            // The shake has to be visible 0.1 seconds after the hit and over 0.6 seconds after it.
            // Being back at zero also keeps one strength from hiding the lack of a shake for the
            // next.
            Pass(0.1f);
            Assert.NotEqual(default, camera.shake);
            Pass(0.5f);
            Assert.Equal(default, camera.shake);
        }
    }

    [Fact]
    public void The_gauge_shows_what_the_simulation_has_also_after_deaths_on_both_sides()
    {
        // One blow of 5000 is more than the health of any unit here, so each of the two actions is
        // also a death.
        var deadly = Fighter(Skill([Effect(SkillEffectType.Damage, 5000)]));
        var bench = Begin([deadly, deadly], [deadly, deadly]);
        var human = bench.runner.HumanController!;
        List<float> seen = [];
        // Watch looks again and again while an action runs, and the set counts a spark once
        // however often it is seen.
        HashSet<HudUltimateBarFillFx> sparks = [];
        // First a hero kills a foe, then the other foe kills the other hero. One unit is left on
        // each side, so the battle does not end in between.
        foreach (var (who, at) in new[] { (bench.Hero(), bench.Foe()), (bench.Foe(1), bench.Hero(1)) })
        {
            bench.Act(who, SkillType.ActionA, at);
            Watch(bench, _ => sparks.UnionWith(World.All<HudUltimateBarFillFx>()));
            // The shown value may lag during the action but must have caught up when Watch
            // returns.
            Assert.Equal(human.GetBattleLibPlayer().ultimateSkillEnergy, human.Hud.GetUltimateSkillEnergy());
            seen.Add(human.Hud.GetUltimateSkillEnergy());
        }
        // One for the action of the hero, and one for each death.
        Assert.Equal([2, 3], seen);
        // There is one spark for each point: two from the first action and one from the second.
        Assert.Equal(3, sparks.Count);
        // A full gauge may have taken its last changes in another order than they were shown.
        human.GetBattleLibPlayer().AddUltimateSkillEnergy(99);
        // The 99 went into the simulation alone. Meeting the library brings the display to its
        // value, and 3 + 99 is cut to the full gauge of 10.
        bench.runner.MeetLibrary();
        Assert.Equal(10, human.Hud.GetUltimateSkillEnergy());
    }

    [Fact]
    public void Heroes_celebrate_a_victory()
    {
        // The only foe falls at the first blow, so the victory follows from a single order.
        var bench = Begin([Fighter(Skill([Effect(SkillEffectType.Damage, 5000)]))], [Brawler(1)]);
        var won = false;
        bench.runner.LaunchConfig.onWin += () => won = true;
        bench.Act(bench.Hero(), SkillType.ActionA, bench.Foe());
        Bench.Until(() => won);
        Pass(0.1f);
        Assert.True(bench.Hero().currentUnitVisual!.animator.State.IsName("Flourish"));
    }

    /// <summary>
    /// The health is set to zero in the simulation, without damage or a death on the field, so that
    /// ending the turn alone has to find the winner.
    /// </summary>
    [Theory]
    [InlineData(true, true)] // both die together: the player wins
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void The_side_with_living_units_at_the_end_of_a_turn_has_won(bool heroFalls, bool foeFalls)
    {
        var bench = Begin([Brawler(1)], [Brawler(1)]);
        bool? won = null;
        bench.runner.LaunchConfig.onWin += () => won = true;
        bench.runner.LaunchConfig.onLoose += () => won = false;
        if (heroFalls)
            Sim(bench.Hero()).currentHp = 0;
        if (foeFalls)
            Sim(bench.Foe()).currentHp = 0;
        // A raised speed is needed for the last check, which would otherwise find a scale of 1
        // that nobody had restored.
        bench.runner.SetBattleTimeScale(3);
        bench.runner.StartRoutine(bench.runner.EndTurn(bench.runner.GetPlayers()[0]));
        Bench.Until(() => won != null);
        // The result depends on the foe alone: with both fallen it is true, with only the hero
        // fallen it is false.
        Assert.Equal((foeFalls, 1), (won, Clock.Scale));
    }

    /// <summary>
    /// Resets a battle twice and checks that neither old routines nor changed settings reach into
    /// the last attempt.
    /// </summary>
    [Fact]
    public void A_new_attempt_opens_like_the_first()
    {
        var runner = Begin([Brawler(1), Brawler(1)], [Brawler(1)]).runner;
        var begun = 0.0;
        List<double> turns = [];
        runner.OnBattleStartEvent += () => begun = Clock.Now;
        // Measures each turn from the latest start. A turn left over from an interrupted opening
        // would be measured from a later start than its own and come out at least a second too
        // short.
        runner.OnNewTurnEvent += _ => turns.Add(Clock.Now - begun);
        // These three settings differ from those of a new battle, so that the checks at the end
        // can show that the reset has undone them.
        runner.PreventAutoModeForBattle();
        runner.SetAutoUltimateVisible(false, false);
        runner.EnableUnitSwapButton(false);
        // The player gives up at the end of a turn, and again during the opening.
        for (var attempt = 0; attempt < 2; attempt++)
        {
            runner.ForceLoose();
            runner.StartRoutine(runner.EndTurn(runner.GetPlayers()[0]));
            runner.StartRoutine(runner.ResetBattle());
            var before = begun;
            // Waiting for one second after the new start puts the second reset into the middle of
            // an opening, before its first turn.
            Bench.Until(() => begun > before && Clock.Now > begun + 1);
        }
        Bench.Until(() => turns.Count > 0);
        Assert.True(turns[0] > 2, $"The first turn came after {turns[0]} seconds");
        var hud = runner.HumanController!.Hud;
        Assert.Equal((false, true), (hud.PreventAutoButtonPressForBattle(), hud.autoUltimateControllerVisible));
        // The button comes back with the opening, so it is waited for and not read at once.
        Bench.Until(() => hud.SwapButton.owner.Need<Appearing>().IsShown);
        // Three units, three bars. Inactive ones are counted too, because bars of earlier attempts
        // might be hidden and not removed.
        Assert.Equal(3, World.All<HudLifeBar>(inactive: true).Count);
    }

    [Fact]
    public void Auto_mode_waits_during_a_pause()
    {
        var bench = Begin([Brawler(1)], [Brawler(1)]);
        Bench.Until(() => bench.WaitsForOrder);
        // The pause comes before the toggle, so the auto mode begins while time stands still.
        bench.runner.SetTimeScale(0);
        bench.runner.HumanController!.ToggleAutoBattle();
        var frames = 0;
        // Counts how often the condition is asked, since waiting for game time makes no sense at a
        // scale of zero.
        Bench.Until(() => ++frames > 10);
        Assert.True(bench.WaitsForOrder);
        bench.runner.SetTimeScale(1);
        Bench.Until(() => !bench.WaitsForOrder);
    }

    [Fact]
    public void Marks_show_which_targets_are_weak_or_strong()
    {
        // Nine factors for three classes: 1 against the own class, and 1.3 against one of the
        // others and 0.7 against the other. The values are set before the battle begins.
        GameDataManager.Current!.defaultBattleConfig!.elementalModifiersAsSingleArray = [1, 1.3f, 0.7f, 0.7f, 1, 1.3f, 1.3f, 0.7f, 1];
        PlayableUnitData Of(ClassEnum kind)
        {
            var fighter = Brawler(1);
            fighter.classMask = kind;
            var curse = Skill([Effect(SkillEffectType.AttackModifier, 5, 2)]);
            curse.targetSide = UnitActionTargetSide.Opponent;
            // Replaces the second action skill by one that lowers or raises the attack but does no
            // damage, for the last check.
            fighter.skills.actionSkills![1] = new([curse]);
            return fighter;
        }
        var bench = Begin([Of(ClassEnum.Attacker)], [Of(ClassEnum.Attacker), Of(ClassEnum.Defender), Of(ClassEnum.Support)]);
        var marks = bench.runner.HumanController!.Hud.ActionIcons;
        Icon? On(Tarnwick.Main.Battle.Unit unit) => marks[unit.SlotSelecter].Shown;
        Assert.Equal([Icon.Neutral, Icon.Disavantage, Icon.Advantage], new[] { On(bench.Foe(0)), On(bench.Foe(1)), On(bench.Foe(2)) });
        // The chosen skill strikes enemies, so the hero himself carries no mark at all, which is
        // not the same as a neutral one.
        Assert.Null(On(bench.Hero()));
        // Classes only matter for damage.
        bench.runner.HumanController.SelectButton(SkillType.ActionB);
        Assert.Equal([Icon.Neutral, Icon.Neutral, Icon.Neutral], new[] { On(bench.Foe(0)), On(bench.Foe(1)), On(bench.Foe(2)) });
    }

    /// <summary>
    /// No line stands at the very end of a bar: 1000 has none, while 4500 has four, at 1000, 2000,
    /// 3000 and 4000. At 12000 there are nine and not eleven.
    /// </summary>
    [Theory]
    [InlineData(900, 0)]
    [InlineData(1000, 0)]
    [InlineData(4500, 4)]
    [InlineData(12000, 9)]
    public void Health_bars_have_a_line_for_each_thousand(int health, int lines)
    {
        var big = Brawler(1);
        // Whichever of the ten segments applies, it gives the same health, so the level of the
        // unit does not matter.
        big.segments.healthSegments = [.. Enumerable.Repeat((health, health), 10)];
        var bench = Begin([big], [Brawler(1)]);
        Assert.Equal(lines, bench.runner.HumanController!.Hud.LifeBars[bench.Hero()].delimiterNode.Children.Count);
    }

    /// Effects that can change the maximum health.
    [Theory]
    [InlineData(SkillEffectType.HpBuff)]
    [InlineData(SkillEffectType.SteppedPassive)]
    [InlineData(SkillEffectType.Polymorph)]
    public void Health_bars_follow_the_maximum_health(SkillEffectType type)
    {
        var bench = Begin([Brawler(1)], [Brawler(1)]);
        var (unit, slot) = (bench.Hero(), bench.Hero().BattleLibUnit.unitSlot);
        var bar = bench.runner.HumanController!.Hud.LifeBars[unit];
        Assert.Empty(bar.delimiterNode.Children);
        // The maximum grows in the simulation without a word to the field, and the next line has
        // it computed anew. The effect added below is what makes the bar look again.
        unit.BattleLibUnit.unitConfig.baseStats.hp += 3000;
        unit.BattleLibUnit.SetAdditionalStatsUpdated();
        // The effect has the value 0, so the whole change comes from the 3000 above and is the
        // same for the three types.
        var data = new BattleLib.SkillEffectData(SkillEffectCategory.Buff, SkillEffectTarget.Self, type, 0, duration: 3);
        unit.AddEffect(new() { source = SkillEffectBuilder.Build(data, slot, slot) });
        // 1000 of 4000 are left, which fills a quarter, and the new maximum has lines at 1000,
        // 2000 and 3000.
        Assert.Equal((3, 0.25f), (bar.delimiterNode.Children.Count, bar.hardMask.fillAmount));
    }

    [Fact]
    public void The_gauge_lights_up_while_it_is_full()
    {
        var bench = Begin([Brawler(1)], [Brawler(1)]);
        var bar = bench.runner.HumanController!.Hud.ultimateSkillBar;
        // The steps lead to 10, 9 and 10: the first is cut at the full gauge, the second must put
        // the light out, the third must bring it back.
        foreach (var (change, isFull) in new[] { (100, true), (-1, false), (1, true) })
        {
            bench.runner.AddCustomSkillEnergy(change, null);
            Assert.Equal(isFull, bar.fullGaugeElements.Active);
        }
    }

    /// <summary>
    /// By position the first hero would begin. Being chosen for the ultimate, with a full gauge,
    /// moves the second one ahead of him.
    /// </summary>
    [Fact]
    public void The_hero_chosen_for_the_ultimate_acts_first()
    {
        var bench = Begin([Brawler(1), Brawler(1)], [Brawler(1)]);
        var human = bench.runner.HumanController!;
        human.Hud.autoUltimateController.SetUnitAllowedToLaunchUltimate(bench.Hero(1));
        bench.runner.AddCustomSkillEnergy(100, null);
        human.ToggleAutoBattle();
        Bench.Until(() => bench.finished.Count >= 2);
        Assert.Equal([bench.Hero(1), bench.Hero(0)], bench.finished);
    }

    [Fact]
    public void Three_presses_lead_through_all_speeds_which_the_next_battle_keeps()
    {
        // Each press happens in a new battle, so the row 2, 3, 1 needs the speed to be carried
        // over. If every battle began at 1, it would be 2, 2, 2.
        List<float> speeds = [];
        for (var i = 0; i < 3; i++)
        {
            Begin([Brawler(1)], [Brawler(1)]).runner.HumanController!.Hud.OnSpeedButton();
            speeds.Add(Clock.Scale);
        }
        Assert.Equal([2, 3, 1], speeds);
    }

    /// <summary>
    /// The lesson ends either by a press on its button or, without a single button, once its
    /// condition holds.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_lesson_waits_for_one_action(bool forButton)
    {
        var bench = Begin([Brawler(1)], [Brawler(1)]);
        var hud = bench.runner.HumanController!.Hud;
        var (wait, done, holds) = (new HudForceAction(bench.runner), 0, false);
        // The component is attached to the runner's object before Init, and the callback is set
        // before anything can complete it.
        bench.runner.owner.Add(wait);
        wait.onActionComplete += () => done++;
        wait.Init(
            new(
                new()
                {
                    displayDelayInSeconds = 0.5f,
                    showCharacter = true,
                    additionnalHighlights = ["ActionB", "nothing"],
                },
                null,
                null
            )
            {
                isSingleActionButton = forButton,
                buttons = () => [hud.pauseButton],
                validated = () => holds,
            }
        );
        // The two waits lie on either side of the delay: 0.4 seconds are too few for 0.5, and 0.7
        // are enough.
        Pass(0.4f);
        Assert.False(wait.IsDisplayed);
        Pass(0.3f);
        Assert.True(wait.IsDisplayed);
        // The button gets a canvas of its own with its own sorting, which lifts it over the rest
        // of the HUD without moving it in the tree.
        var lifted = hud.pauseButton.owner.Get<Canvas>();
        Assert.Equal((true, SortingLayer.AboveAll, 1), (lifted!.overrideSorting, lifted.sortingLayer, lifted.sortingOrder));
        // The guide stands in front of the gauge.
        var gauge = hud.ultimateSkillBar.owner.Need<CanvasGroup>();
        Assert.Equal(0, gauge.alpha);
        Assert.NotNull(World.Find("ActionB")!.Get<Canvas>());
        if (forButton)
            hud.pauseButton.onClick.Invoke();
        else
            holds = true;
        Pass(0.1f);
        // The callback has run exactly once. Whatever the lesson put over the HUD has to go with
        // it: the gauge is visible again, and the canvases and the layer are removed.
        Assert.Equal((1, false, 1), (done, wait.IsDisplayed, gauge.alpha));
        Assert.Null(hud.pauseButton.owner.Get<Canvas>());
        Assert.Null(World.Find("ActionB")!.Get<Canvas>());
        Assert.Null(World.First<HudForceActionLayer>());
    }

    [Fact]
    public void The_log_holds_every_turn_with_its_choices()
    {
        var recorder = new BattleRecorder();
        var bench = Begin([Brawler(1)], [Brawler(1)]);
        recorder.AddHumanPlayer(bench.runner.GetPlayers()[0], bench.runner.LaunchConfig.playerUnitList);
        recorder.AddBotPlayer(bench.runner.GetPlayers()[1], [], false);
        for (var i = 0; i < 3; i++)
        {
            // The turns belong to the players 0, 1 and 0. Starting a turn closes the one before.
            recorder.StartTurn(i % 2);
            recorder.AddAction(bench.Hero().SlotSelecter, BattleTurnAction.SPECIAL_ACION_CODE_USE_AI, null);
        }
        var record = recorder.Record;
        // The health of both units is noted for the two closed turns, while the third is still
        // open and has none.
        Assert.Equal([2, 2, 0], record.turnInfoList.Select(t => t.unitHpAtEndTurn.Count));
        // A choice left to the AI is stored as action -1, and a missing target as 0.
        Assert.All(record.actionList, t => Assert.Equal((-1, 0), (t.actionList.Single().action, t.actionList.Single().target)));
        Assert.Equal((true, false), (record.players[0].humanPlayerTeam != null, record.players[1].humanPlayerTeam != null));
        Assert.Contains("\"battleStatus\":0", record.ToJson(true));
    }

    /// <summary>
    /// The scale runs from 0.5 at height 2 to 1 at height -2 and is not carried beyond these
    /// points.
    /// </summary>
    [Fact]
    public void Lower_units_are_larger_and_the_camera_returns_after_a_close_up()
    {
        var scaler = new BattleUnitScaler
        {
            farPoint = new("Far") { position = new(0, 2, 0), localScale = new(0.5f) },
            nearPoint = new("Near") { position = new(0, -2, 0), localScale = new(1) },
        };
        SceneObject high = new("High") { position = new(0, 3, 0) },
            middle = new("Middle") { localScale = new(2) };
        scaler.AddElement(high);
        scaler.AddElement(middle);
        scaler.ApplyScales();
        // The second call must change nothing. Scaling what is already scaled would turn 1.5 into
        // 1.125.
        scaler.ApplyScales();
        // The high one lies above the far point and stays at 0.5. The middle one is halfway, at
        // 0.75, times its own scale of 2.
        Assert.Equal((new Vector2(0.5f), new Vector2(1.5f)), (high.localScale, middle.localScale));

        var bench = Begin([Brawler(1)], [Brawler(1)]);
        var look = bench.runner.HumanController!.GetPlayerCamera();
        var (place, size) = (look.owner.position, look.Camera.size);
        look.StartFocus(new Vector3(2, 1, 0), 2, 0.2f);
        Pass(0.5f);
        // A zoom of 2 shows half the size.
        Assert.Equal((new(2, 1, 0), size / 2), (look.owner.position, look.Camera.size));
        // A second close-up does not change where it returns to.
        look.StartFocus(new Vector3(-1, 1, 0), 3, 0.2f);
        Pass(0.5f);
        look.EndFocus(0.2f);
        Pass(0.5f);
        // The size must be that from before both close-ups, not the halved one from which the
        // second began.
        Assert.Equal(size, look.Camera.size);
        Assert.Equal(place.X, look.owner.position.X, 0.1f);
    }

    /// A castle remembers which heroes have died.
    [Fact]
    public void A_summon_in_the_place_of_a_dead_hero_does_not_count_as_the_hero()
    {
        var bench = Begin([Fighter(Summons(Fighter())), Fighter(), Fighter(), Fighter()], [Fighter()]);
        // The hero dies in the simulation alone, which frees his place for the guest.
        Sim(bench.Hero(1)).AddHp(-10_000);
        bench.Act(bench.Hero(), SkillType.ActionA, bench.Hero());
        Bench.Until(() => bench.Hero(1).IsAlive() && Sim(bench.Hero(1)).IsSummon() && bench.IsStill);
        // The second entry stays 0 although a guest with full health stands there now. The values
        // are shares of a hundred, not points.
        Assert.Equal([100, 0, 100, 100], bench.runner.GetBattlePlayerUnitHps(0).Select(u => u.hp));
    }

    /// The simulation is ahead of the field: who has fallen there may still be on the way home here.
    [Theory]
    [InlineData(0.5f)]
    [InlineData(1.5f)]
    [InlineData(2.5f)]
    public void A_guest_may_take_the_place_of_somebody_who_is_still_moving(float after)
    {
        var strike = Skill([Effect(SkillEffectType.Damage, 1)], melee: true);
        var bench = Begin([Fighter(strike), Fighter(Summons(Fighter())), Fighter(), Fighter()], [Fighter()]);
        bench.Act(bench.Hero(), SkillType.ActionA, bench.Foe());
        Pass(after);
        Sim(bench.Hero()).AddHp(-10_000);
        // The second hero calls the guest while the first may still be on his way, so the place is
        // taken in the simulation before the field has let it go.
        bench.Act(bench.Hero(1), SkillType.ActionA, bench.Hero(1));
        Bench.Until(() => Sim(bench.Hero()).IsSummon() && bench.IsStill);
        // The battle must go on to the next order and not wait for the interrupted action, which
        // has to count as finished.
        Bench.Until(() => bench.WaitsForOrder);
        Assert.Contains(bench.Hero(), bench.finished);
    }

    /// Also when the script aims at an empty place.
    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    public void A_script_strikes_somebody_in_a_battle_without_a_scene(int place)
    {
        var hero = Trained(Fighter());
        var strike = new BattleScriptActionData
        {
            actionType = BattleScriptActionType.LaunchSkill,
            skill = Skill([Effect(SkillEffectType.Damage, 30)]),
            skillType = SkillType.ActionA,
            targetPlayer = 1,
            targetUnit = place,
        };
        var foe = new BattleData.Enemy
        {
            unitData = Fighter(),
            unitDataType = UnitDataType.PLAYABLE,
            level = 50,
            starLevel = 3,
        };
        var hidden = new BattleRunnerInstant();
        hidden.LoadBattle(
            new()
            {
                battle = new() { enemy1 = foe },
                playerUnitList = [hero],
            },
            GameDataManager.Current!.defaultBattleConfig!
        );
        // Without a scene the action takes effect within Start, and the result can be read at
        // once.
        new InstantBattleScriptFactory(hidden).CreateBattleScriptAction(strike)!.Start();
        var struck = hidden.Battle.players[1].unitSlots[0].unit!;
        // The same foe loses 30 in both cases: an empty place leads the strike to somebody who is
        // there.
        Assert.Equal(30, struck.GetTotalStats().hp - struck.currentHp);
    }

    /// The third place is the first empty one.
    [Fact]
    public void A_script_brings_a_guest_and_energy_to_a_battle_without_a_scene()
    {
        var hero = Trained(Fighter());
        var guest = Trained(Fighter(passive: Skill([Effect(SkillEffectType.AttackModifier, 7, 99, SkillEffectTarget.Self)])));
        var hidden = new BattleRunnerInstant();
        hidden.LoadBattle(
            new() { battle = new(), playerUnitList = [hero, hero, null, hero] },
            GameDataManager.Current!.defaultBattleConfig!
        );
        var scripts = new InstantBattleScriptFactory(hidden);
        // No place is given, so the guest goes to the first empty one.
        scripts.CreateBattleScriptAction(new() { actionType = BattleScriptActionType.AddUnit, unitConfig = guest })!.Start();
        scripts.CreateBattleScriptAction(new() { actionType = BattleScriptActionType.FillUltimateGauge, valueGaugeAdd = 4 })!.Start();
        var team = hidden.GetPlayers()[0];
        // Only the guest has a passive. The 7 therefore shows where he went and also that his
        // passive was applied on arrival.
        Assert.Equal([0, 0, 7, 0], team.GetUnitSlotList().Select(place => place.unit!.GetAdditionalStats().attack));
        Assert.Equal(4, team.BattleLibPlayer.ultimateSkillEnergy);
    }

    [Fact]
    public void A_battle_knows_every_kind_of_script()
    {
        var scripts = new BattleScriptFactory(Begin([Fighter()], [Fighter()]).runner);
        // The keys are sorted to match the order of the enum. A new kind that is not registered
        // makes the test fail.
        Assert.Equal(Enum.GetValues<BattleScriptConditionType>(), scripts.supportedScriptConditionType.Keys.Order());
        Assert.Equal(Enum.GetValues<BattleScriptActionType>(), scripts.supportedScriptActionType.Keys.Order());
    }

    [Fact]
    public void A_death_in_a_battle_without_a_scene_fills_both_gauges()
    {
        var hero = Trained(Fighter());
        var hidden = new BattleRunnerInstant();
        hidden.LoadBattle(new() { battle = new(), playerUnitList = [hero] }, GameDataManager.Current!.defaultBattleConfig!);
        // Nobody acts here, so the point on each side can come from the death alone.
        hidden.Battle.players[0].unitSlots[0].unit!.AddHp(-10_000);
        Assert.All(hidden.Battle.players, side => Assert.Equal(1, side.ultimateSkillEnergy));
    }
}
