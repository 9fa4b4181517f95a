/*
 * Leads a robot from the home page into the castle and on from room to room. Play looks at the
 * screen anew on each pass of its loop: popups and stairs come first, then a marked room goes to
 * Enter, which hands battles to Fight. Nothing is remembered between passes, as health, gauge and
 * position are read through Run from the player's castle record. Fight notes the expected values
 * before a battle, compares them with those at its start and throws if they do not fit.
 */
using System.Numerics;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Menus.Castle;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.Onboarding;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using static Tarnwick.Records.Core.TextProvider;

namespace Tarnwick.Tests.Play;

/// Climbs the castle like a careful player, who takes the easy way, drinks tea in time and never gives up. Checks that each battle begins
/// with the health and the gauge that the one before has left.
sealed class Climb(Robot robot)
{
    /// <summary>
    /// Counts passes of the loop in Play, not rooms: popups, stairs and lost battles use them up
    /// too.
    /// </summary>
    const int mostSteps = 120;

    /// With less health, in percent, the four strongest heroes drink tea.
    const float thirsty = 50;

    static CastleHistoryManager History => UserInfo.Get().CastleHistoryManager;
    static AccountCastle Run => History.GetAccountCastle(History.currentCastleId)!;
    static BaseMenu? Menu => Navigation.CurrentMenu;
    static bool IsQuiet => Screens.IsOpen && !Navigation.IsPopupActive;
    static bool IsTaught => TutorialManager.instance.IsRunning || Screens.IsDialogRunning;
    /// <summary>
    /// An open popup does not make this false, so Play can get past its waits and then deal with
    /// the popup. Steps that need it closed also ask for IsQuiet.
    /// </summary>
    static bool IsInCastle => Menu is MenuCastle { CanInteract: true } && Screens.IsOpen;

    /// <summary>
    /// Wounds do not count here, so fallen heroes stay in and pull down the average that decides
    /// about tea.
    /// </summary>
    static IEnumerable<PlayableUnitConfig> Strongest =>
        UserInfo.Get().UnitManager.GetUnitListCopy().OrderByDescending(h => h.GetPower()).Take(GameConstants.maxUnitsPerTeam);

    /// <summary>
    /// Fallen heroes are left out, and wounds lower the rank: power counts 1.4 times at full health
    /// and about 0.4 times near zero. A hero of power 1000 who can hardly stand counts about 400
    /// and comes after an unhurt one of 300, who counts 420.
    /// </summary>
    static List<PlayableUnitConfig> Team =>
        [
            .. UserInfo
                .Get()
                .UnitManager.GetUnitListCopy()
                .Where(h => Run.GetUnitHp(h.unitData!.internalId) > 0)
                .OrderByDescending(h => h.GetPower() * (0.4f + Run.GetUnitHp(h.unitData!.internalId) / 100))
                .Take(GameConstants.maxUnitsPerTeam),
        ];

    /// Plays so many rooms, or up to the roof.
    public void Play(int rooms)
    {
        if (Menu is Homepage)
            robot.WaitUntil(() => robot.Reaches(GetText("GAMEMODE_CASTLE"))).Press(GetText("GAMEMODE_CASTLE"));
        robot.WaitUntil(() => IsInCastle, 60).Wait(1);
        Console.WriteLine($"        {Where}");
        for (var steps = 0; rooms > 0; steps++)
        {
            if (steps == mostSteps)
                throw new InvalidOperationException($"{mostSteps} steps did not lead to the roof");
            robot.WaitUntil(() => IsInCastle, 60).Wait(1.2f).Listen(() => IsInCastle && !IsTaught, 60);
            // A lesson ends with the pot of tea.
            if (Navigation.ActivePopup is CastlePotionPopup)
            {
                // Closes the pot without drinking; Drink opens it again when tea is needed.
                robot.Wait(1).Press(Key.Escape).WaitUntil(() => IsInCastle && IsQuiet);
                continue;
            }
            if (Navigation.ActivePopup is CastleBlessingChoosePopup { skillCards: var offered })
            {
                // Takes the second card, whatever it offers, so at least two must be on offer.
                robot.Press(offered[1].owner).Press(GetText("CASTLE_CHOOSE")).WaitUntil(() => IsInCastle && IsQuiet).Wait(2);
                continue;
            }
            if (World.First<CastleCellStairs>() is { } stairs)
            {
                Tap(stairs.owner, 1.2f);
                // The castle may still count as open just after the tap; only when the old stairs
                // are gone does the second wait speak of the new floor.
                robot.WaitUntil(() => !stairs.IsAlive(), 20).WaitUntil(() => IsInCastle, 60);
                Console.WriteLine($"        {Where}");
                continue;
            }
            // Rooms without a battle come first.
            if (World.All<CastleCellView>().Where(c => c.handPointer.Active).MinBy(c => (int?)c.cellType.Room.Battle ?? -1) is not { } next)
            {
                // With no popup, no stairs and no cell under a hand pointer, MinBy finds nothing
                // and returns null.
                Console.WriteLine("        That is the roof");
                return;
            }
            if (next.IsBattle && Strongest.Average(Health) < thirsty)
                Drink();
            // Team is worked out again here, so it already includes whoever the tea has put back
            // on their feet.
            if (Team.Count == 0)
            {
                Console.WriteLine("        Nobody stands, and the pot is empty");
                return;
            }
            // A lost battle leaves the number of rooms as it is, and the next pass chooses again
            // with the heroes still standing.
            if (Enter(next))
                rooms--;
        }
    }

    static float Health(PlayableUnitConfig hero) => Run.GetUnitHp(hero.unitData!.internalId);

    static string Where =>
        $"floor {Run.currentPosition.floor}, column {Run.currentPosition.line}, room {Run.currentPosition.cell}; {Run.blessingList.Count} blessings, gauge {Run.lastCastleBattle.ultimate}; "
        + string.Join(", ", Run.unitList.Where(u => u.currentHp < 100).Select(u => $"{u.id}: {u.currentHp:0}%"));

    /// <summary>
    /// Turns a place in the world into a point on the screen, a little above the foot of the thing.
    /// The castle must be the current menu, or the cast fails.
    /// </summary>
    void Tap(SceneObject thing, float height)
    {
        var camera = ((MenuCastle)Menu!).mapUi.MapCamera.MyCamera;
        robot.Press(camera.WorldToScreen(new Vector2(thing.position.X, thing.position.Y + height)));
    }

    void Drink()
    {
        robot
            .Press(GetText("ITEM_MOON_TEA"))
            .WaitUntil(() => Navigation.ActivePopup is CastlePotionPopup)
            .Wait(0.5f)
            .Press(GetText("CASTLE_DRINK"))
            .Wait(3);
        // The popup may still be open after the button was pressed, and it would keep the wait
        // below from ending.
        if (Navigation.IsPopupActive)
            robot.Press(Key.Escape);
        robot.WaitUntil(() => IsInCastle && IsQuiet).Wait(0.5f);
        Console.WriteLine($"        tea; {Where}");
    }

    /// False if the room still has to be won.
    bool Enter(CastleCellView cell)
    {
        Tap(cell.owner, 0.2f);
        robot.WaitUntil(() => Navigation.IsPopupActive, 10).Wait(0.5f);
        if (cell.IsBattle)
            return Fight(cell);
        var kind = cell.cellType;
        robot.Press(GetText("CASTLE_GO")).Wait(0.5f).WaitUntil(() => Screens.IsOpen);
        // Popups with rewards, and at the top of a tower the one for its end.
        while (robot.Wait(2).Sees(GetText("BUTTON_OK")))
            robot.Press(GetText("BUTTON_OK"));
        robot.WaitUntil(() => IsInCastle && IsQuiet, 20);
        Console.WriteLine($"        {kind}; {Where}");
        return true;
    }

    bool Fight(CastleCellView cell)
    {
        // Noted now for the report, which is written after the battle has been left.
        var (kind, power) = (cell.cellType, cell.battlePower);
        robot.Press(GetText("EDIT_TEAM_FIGHT")).WaitUntil(() => Menu is EditTeam && IsQuiet, 30).Wait(1);
        // Team is computed at each access, so one list is kept for both the choice and the
        // comparison.
        var (wanted, editor) = (Team, (EditTeam)Menu!);
        // The cards hold the heroes as they are in the castle, with their wounds.
        foreach (var hero in editor.teamViewer.GetTeamUnitConfigs().Select(h => h.unitData).ToList())
            editor.GetUnitButton(hero!)!.Click();
        foreach (var hero in wanted)
            editor.GetUnitButton(hero.unitData!)!.Click();
        // Must be read before the battle starts. After a potion a full gauge is expected,
        // otherwise what the last battle left.
        var (gauge, health) = (
            Run.potionUsed ? GameConstants.ultimateSkillGaugeSize : Run.lastCastleBattle.ultimate,
            wanted.ToDictionary(h => h.unitData!.internalId, Health)
        );
        robot.Wait(Button.NoticeSeconds).Press(editor.fightButton.owner).WaitUntil(() => BattleRunner.Instance != null, 60);
        var runner = BattleRunner.Instance!;
        // The enemies may act before the player's first turn.
        List<BattleEndUnitState> beginning = [];
        // Has to be attached as soon as the runner exists, since the list is only filled when the
        // start event is raised.
        runner.OnBattleStartEvent += () => beginning = runner.GetBattlePlayerUnitHps(0);
        robot.WaitFor(GetText("BATTLE_YOUR_TURN"), 60);
        // Some blessings increase it.
        if (runner.GetPlayerUltimateGauge(0) < gauge)
            throw new InvalidOperationException($"The gauge ended at {gauge} and begins with {runner.GetPlayerUltimateGauge(0)}");
        // Three points of tolerance: a hero who had 62% may begin with 59 to 65. Once there is a
        // blessing, only the lower limit holds.
        foreach (var unit in beginning)
            // A higher maximum also increases the current health.
            if (unit.hp < health[unit.id] - 3 || Run.blessingList.Count == 0 && unit.hp > health[unit.id] + 3)
                throw new InvalidOperationException($"{unit.unit.GetUnitData()!.name} had {health[unit.id]}% and begins with {unit.hp}%");
        var hud = World.All<Hud>().First();
        if (hud.speedButton.HudSystemButtonMode == HudSystemButtonMode.Fast_1)
            robot.Press(hud.speedButton.owner).Wait(0.1f).Press(hud.speedButton.owner);
        if (hud.autoButton.HudSystemButtonMode == HudSystemButtonMode.Auto_Off)
            robot.Press(hud.autoButton.owner);
        robot.WaitUntil(() => robot.Sees(GetText("BATTLE_CONTINUE")) || robot.Sees(GetText("BATTLE_TO_MAP")), 900).Wait(5);
        // Read before the press below, which leaves the screen with the button that tells a
        // victory from a defeat.
        var won = robot.Sees(GetText("BATTLE_CONTINUE"));
        robot.Press(GetText(won ? "BATTLE_CONTINUE" : "BATTLE_TO_MAP")).WaitUntil(() => Menu is MenuCastle && Screens.IsOpen, 60);
        Console.WriteLine($"        {kind} {power} {(won ? "won" : "lost")}; {Where}");
        return won;
    }
}
