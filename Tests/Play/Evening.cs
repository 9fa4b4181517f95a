using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Home.Map;
using Tarnwick.Main.Menus.Minigames;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.Onboarding;
using Tarnwick.Main.Story;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using static Tarnwick.Records.Core.TextProvider;

namespace Tarnwick.Tests.Play;

/// Plays the story like a new player: collects rewards, upgrades heroes, fights, and repeats lost battles. Only uses taps.
sealed class Evening(Robot robot)
{
    const int mostBattles = 40;
    const int mostTries = 300;

    /// Battles that have no dice of their own.
    readonly HashSet<BattleData> diced = [];

    /// Called with the number of each battle during the battle.
    public Action<int>? Fighting { get; init; }

    static BattleHistoryManager History => UserInfo.Get().BattleHistoryManager;
    static BaseMenu? Menu => Navigation.CurrentMenu;
    static bool IsTaught => TutorialManager.instance.IsRunning;
    static bool IsQuiet =>
        Screens.IsOpen
        && !Screens.IsDialogRunning
        && !IsTaught
        && !NetworkHelper.instance.IsLoadingOverlayActive()
        && !Navigation.IsPopupActive
        && Navigation.CurrentMenu is { AreActionsLocked: false };

    /// Plays until a battle is won and the map has shown what follows.
    public void PlayUntil(string name)
    {
        var goal = Screens.Find<BattleData>(name);
        var fought = 0;
        for (ComeHome(); !History.IsBattleFinished(goal); ComeHome())
        {
            if (++fought > mostBattles)
                throw new InvalidOperationException($"{mostBattles} battles did not lead to \"{name}\"");
            LetGrow();
            Fight(goal, fought);
        }
        Console.WriteLine(
            $"        {fought} battles, player level {UserInfo.Get().Level}, heroes {string.Join(", ", Team.Select(h => $"{h.unitData!.name} {h.level}"))}"
        );
    }

    static List<PlayableUnitConfig> Team =>
        [.. UserInfo.Get().UnitManager.GetUnitListCopy().OrderByDescending(h => h.GetPower()).Take(GameConstants.maxUnitsPerTeam)];

    /// Collects and closes everything that opens at home.
    public void ComeHome()
    {
        var tries = 0;
        for (var quiet = 0f; quiet < 1; quiet += 0.2f)
        {
            if (++tries > mostTries)
                throw new InvalidOperationException($"There is no way home. On the screen: {string.Join(" | ", robot.Texts)}");
            robot.Wait(0.2f);
            if (Menu is Homepage && IsQuiet)
                continue;
            quiet = 0;
            // Popups that a lesson opens and leaves to the player.
            robot.Listen(
                () => IsQuiet || Navigation.IsPopupActive && (!IsTaught || Navigation.ActivePopup is RatingPopup or UnlockPopup),
                60
            );
            // Some lessons lead to other screens.
            if (IsQuiet && Menu is not Homepage)
                robot.Press(Key.Escape).Wait(0.5f);
            if (Navigation.ActivePopup is IdlePopup or PopupPromo or GenericErrorPopup)
                robot.Press(Key.Escape);
            else if (Navigation.ActivePopup is { } popup)
                PressOrClose(
                    GetText(
                        popup is DailyLoginPopup ? "BUTTON_COLLECT"
                        : popup is EndStoryPopup or MinigamePopup or UnlockPopup or PopupResultRewards and not PopupLevelUp ? "BUTTON_OK"
                        : popup is RatingPopup ? "RATING_POPUP_LATER"
                        : "BUTTON_CONTINUE"
                    )
                );
        }
    }

    void PressOrClose(string words)
    {
        // A button behind a curtain that is just falling is tried again by the caller.
        if (!robot.Sees(words))
            robot.Press(Key.Escape);
        else if (robot.Reaches(words))
            robot.Press(words);
    }

    /// Spends all resources. The weakest heroes are upgraded first, to the level of the others and one more.
    void LetGrow()
    {
        robot.Press(GetText("HEADER_HEROES")).WaitUntil(() => Menu is UnitList && IsQuiet);
        while (Team.MinBy(h => h.level) is { } hero && hero.CanIncreaseLevelWithCurrentResources())
        {
            var goal = (int)Team.Average(h => h.level) + 1;
            robot.Wait(1).Press(hero.unitData!.GetNameLoca());
            // The lesson about gear leads on from the hero's page.
            robot.Listen(() => Menu is not UnitList && IsQuiet, 30).Wait(Button.NoticeSeconds);
            for (var level = 0; hero.level < goal && hero.level != level && Menu is UnitDetail && IsQuiet; )
            {
                level = hero.level;
                robot.Press(GetText("UNIT_LEVEL_UP")).Wait(0.3f);
            }
            while (Menu is not UnitList)
                robot.Press(Key.Escape).Wait(0.5f).WaitUntil(() => Screens.IsOpen);
        }
        robot.Press(Key.Escape).Wait(0.5f);
        ComeHome();
    }

    /// Selects the next battle on the way to the goal on the map. If only stars are missing, it is the battle of that region with the
    /// fewest.
    static BattleData? FindTheWay(BattleData goal)
    {
        static int Stars(BattleData battle) => History.GetBattleHistorySummary(battle)?.GetBestBattleStarCount() ?? 0;
        var way = GameDataManager
            .Current!.GetRegionList(BattleModeEnum.NORMAL)!
            .regionList.SelectMany(r => r.GetBattleDatas())
            .Where(b => b.nodeType != BattleNodeEnum.Type.SPOT_STAR && History.IsUnlocked(b));
        var next =
            History.IsUnlocked(goal) ? goal
            : goal.unlockConditions.TrueForAll(History.IsUnlockConditionMet)
                ? way.Where(b => b.regionDataId == goal.regionDataId).MinBy(Stars)
            : way.FirstOrDefault(b => !History.IsBattleFinished(b));
        if (World.All<BattleNode>().FirstOrDefault(n => n.BattleData == next) is { } node)
            World.First<MapUi>()!.SelectBattleNode(node);
        return next;
    }

    void Fight(BattleData goal, int number)
    {
        // The same dice in each run of a script, but others for each attempt.
        if (FindTheWay(goal) is { } battle && (battle.fixedRandomSeedValue == 0 ? diced.Add(battle) : diced.Contains(battle)))
            battle.fixedRandomSeedValue = number;
        robot.Press(GetText("BUTTON_BATTLE"));
        FightWithTheBest(number);
        robot.Listen(() => Menu is Homepage && Screens.IsOpen, 60);
    }

    /// From the choice of the team until the battle has been left.
    public void FightWithTheBest(int number = 0)
    {
        robot.Listen(() => Menu is EditTeam && IsQuiet, 30).Wait(1);
        var editor = (EditTeam)Menu!;
        var chosen = editor.teamViewer;
        // Events have configs of their own.
        var best = Team.ConvertAll(h => h.unitData);
        foreach (
            var card in World
                .All<UnitMiniItem>()
                .Where(c => best.Contains(c.UnitConfig!.unitData) && !chosen.TeamContains(c.UnitConfig))
                .ToList()
        )
            robot.Press(card.owner);
        robot
            .Wait(Button.NoticeSeconds)
            .Press(editor.fightButton.owner)
            .Listen(() => BattleRunner.Instance?.HumanController?.SelectedUnit?.IsAlive() == true, 60);
        robot.Wait(0.5f).Listen(() => BattleRunner.Instance?.IsScriptRunning != true, 60);
        var hud = World.All<Hud>().First();
        if (hud.speedButton.HudSystemButtonMode == HudSystemButtonMode.Fast_1)
            robot.Press(hud.speedButton.owner).Wait(0.1f).Press(hud.speedButton.owner);
        if (hud.autoButton.HudSystemButtonMode == HudSystemButtonMode.Auto_Off)
            robot.Press(hud.autoButton.owner);
        robot.Wait(2);
        Fighting?.Invoke(number);
        robot.Listen(() => robot.Sees(GetText("BATTLE_CONTINUE")) || robot.Sees(GetText("BATTLE_TO_MAP")), 600).Wait(5);
        var won = robot.Sees(GetText("BATTLE_CONTINUE"));
        Console.WriteLine(
            $"        {(won ? "won" : "lost")} with {string.Join(", ", chosen.GetTeamUnitConfigs().Select(h => $"{h.unitData!.name} {h.level}"))}"
        );
        robot
            .Press(GetText(won ? "BATTLE_CONTINUE" : "BATTLE_TO_MAP"))
            .WaitUntil(() => BattleRunner.Instance == null && Screens.IsOpen, 60);
    }
}
