/*
 * Runs one battle step: it gathers the units, builds the launch configuration and opens the battle
 * scene. An offline battle starts at once, while others first ask the server for a battle token.
 * Winning ends the step; losing either ends it or goes through LaunchBattle again, depending on
 * the step's data.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Onboarding;

/// Starts the battles of the first steps. The first ones are played without the server. Lost battles are repeated.
sealed class FTUEBattleLauncher(FtueBattleStepData step) : FtueStepRunner
{
    /// The seed of battles without a server, which are the same for all players.
    const int offlineToken = 785691460;

    protected override bool NeedsScreen => false;

    protected override void OnScreenLoaded() => LaunchBattle(false);

    void LaunchBattle(bool tryAgain)
    {
        // Without a battle the step ends at once, so that the first steps go on instead of
        // standing still.
        if (step.battle is not { } battle)
        {
            Log.Error("A battle is missing");
            End();
            return;
        }
        TeamConfig? team = null;
        List<PlayableUnitConfig?> units = [.. step.units];
        if (step.usePlayerTeam)
        {
            team = PlayerTeam(step.units);
            units = [.. team.teamUnitIds.Select(id => UserInfo.Get().UnitManager.GetUnitConfig(id))];
        }
        // The offline token only fills the place here; a battle with the server gets its own token
        // before Start.
        var config = new BattleLaunchConfig(battle, units, offlineToken, () => false)
        {
            offlineMode = step.offlineBattle,
            onWin = End,
            onLoose = () =>
            {
                // Everything is built anew, so a battle with the server asks for a fresh token.
                if (step.restartOnLost)
                    LaunchBattle(true);
                else
                    End();
            },
        };
        if (step.offlineBattle)
        {
            Start(config, tryAgain);
            return;
        }
        // A missing unit is sent as 0 and keeps its place: units 12, none, 7 become 12, 0, 7.
        var request = new StartBattleRequest
        {
            battleId = battle.internalId,
            unitIds = units.ConvertAll(u => u?.unitData?.internalId ?? 0),
            teamConfig = team,
        };
        BattleNetworkHelper.StartBattle(request, battle, result =>
        {
            // The first steps may have been left meanwhile.
            if (State != FtueStepState.STARTED)
                return;
            if (result.Succeeded(out StartBattleResponse? answer))
            {
                config.battleToken = answer.battleToken;
                Start(config, tryAgain);
                return;
            }
            var popup = GenericErrorPopup.ShowError("ERROR_START_BATTLE_TITLE", result.Reason, false, null);
            if (result.error != ServerError.NO_CONNECTION_ERROR)
                popup?.AddCancelButton(_ => User.instance.RedirectToSplashScreen());
            popup?.AddRetryButton(_ => LaunchBattle(false));
            // Clicking it away would leave the step started, with no battle to end it.
            popup?.SetCanClickToClose(false);
        });
    }

    void Start(BattleLaunchConfig config, bool tryAgain)
    {
        if (step.usePlayerTeam)
            EditTeam.UpdateConfigs(config.playerUnitList.OfType<PlayableUnitConfig>());
        // A repeat after a loss skips this, or it would take one more entry off the history.
        if (step.requireNavigationPopBack && !tryAgain)
            Navigation.NavigationPopBack();
        SceneFieldManager.instance.StartBattle(config, !config.offlineMode);
    }

    /// The player's own team. If its size is not as wanted, it is replaced by the wanted heroes that the player has.
    static TeamConfig PlayerTeam(PlayableUnitConfig?[] wanted)
    {
        var info = UserInfo.Get();
        var team = info.TeamManager.GetDefaultActiveTeam() ?? info.TeamManager.CreateTeamConfig(TeamType.DEFAULT);
        List<PlayableUnitConfig> heroes =
        [
            .. wanted.Select(u => u?.unitData is { } hero ? info.UnitManager.GetUnitConfig(hero) : null).OfType<PlayableUnitConfig>(),
        ];
        // Only the sizes are compared: with three wanted, a team of three other heroes stays,
        // while a team of two is replaced by those of the three the player has. If the player has
        // none, the team stays.
        if (heroes.Count > 0 && wanted.Length != team.teamUnitIds.Count)
        {
            // Sorted before the ids are taken, because their order becomes the order of units in
            // the battle.
            heroes.Sort(TeamHandler.CompareByPositionPriority);
            team.teamUnitIds = heroes.ConvertAll(u => u.unitData!.internalId);
        }
        info.TeamManager.UpdateTeam(team);
        return team;
    }
}
