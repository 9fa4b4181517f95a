/*
 * Takes the team from the editor into a battle, either an ordinary one or one in a castle.
 * OnStartButton picks the route. Each route builds a request, sends it through its network helper
 * and on success passes the token to Launch, which leaves the editor and starts the battle scene.
 * Each also gives Launch a local function Again, which the battle config keeps to send the same
 * request for another try. If the server refuses, a popup shows the error and the editor stays
 * open.
 */
using Tarnwick.Client;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Units;

/// Starts the battle: saves the team, gets a token from the server and changes the scene.
public sealed partial class EditTeam
{
    public void OnStartButton()
    {
        if (isCastleBattle)
            StartCastleBattle();
        else
            StartBattle();
    }

    public void StartBattle()
    {
        var battle = editData.battleData;
        // Null stands for an unchanged team: nothing is saved, and the request carries no team. An
        // edited team is saved before the check of the first steps, so it is kept even when that
        // check ends the method.
        var edited = teamViewer.IsTeamEdited() ? teamViewer.CreateTeamConfig() : null;
        if (edited != null)
            UserInfo.Get().TeamManager.UpdateTeam(edited);
        // The first steps start their battles themselves.
        if (!UserInfo.Get().Guidance.AreFirstStepsDone)
            return;
        // Again captures this object, so another try sends the same units and team. The retry
        // button of the popup calls StartBattle instead, which builds a new request.
        var request = new StartBattleRequest
        {
            battleId = battle.internalId,
            unitIds = teamViewer.GetUnitIds(),
            teamConfig = edited,
        };
        var eventData = battle.IsEventMode() ? CurrentEvent : null;
        // Only a missing connection offers a retry, and that popup cannot be clicked away, so the
        // player has to choose a button. Other errors are just shown.
        BattleNetworkHelper.StartBattle(
            request,
            battle,
            result =>
            {
                if (result.Succeeded(out StartBattleResponse? answer))
                    Launch(answer.battleToken, -1, eventData, () => CanFightAgain(eventData), Again);
                else if (result.error != ServerError.NO_CONNECTION_ERROR)
                    GenericErrorPopup.ShowError("ERROR_START_BATTLE_TITLE", ErrorOf(result), true, null);
                else
                    GenericErrorPopup
                        .ShowError("ERROR_START_BATTLE_TITLE", ErrorOf(result), false, null)
                        ?.AddCancelButton(null)
                        .AddRetryButton(_ => StartBattle())
                        .SetCanClickToClose(false);
            },
            eventData
        );

        // Reports through done: null means success, and a text is the error. The battle is counted
        // and the new token stored before that call, so the config is up to date when the caller
        // goes on.
        void Again(BattleLaunchConfig config, Action<string?> done) => BattleNetworkHelper.StartBattle(request, battle, result =>
            {
                if (result.Succeeded(out StartBattleResponse? answer))
                {
                    UpdateConfigs(config.playerUnitList.OfType<PlayableUnitConfig>());
                    config.battleToken = answer.battleToken;
                }
                done(answer == null ? ErrorOf(result) : null);
            });
    }

    public void StartCastleBattle()
    {
        // The callbacks below run later, so they use this copy and keep asking about the castle
        // the battle was meant for, even if currentCastleId has changed.
        var castleId = currentCastleId;
        // Hit points come from Run and not from the unit's config, and the castle request sends
        // them along with each unit.
        List<UnitBattleData> health =
        [
            .. teamViewer
                .GetTeamUnitConfigs()
                .Select(u => new UnitBattleData
                {
                    id = u.unitData!.internalId,
                    currentHp = Run.GetUnitHp(u.unitData.internalId),
                    unitType = u.castleUnitType,
                }),
        ];
        // The next choice begins with this team, also if the battle cannot start.
        Run.team = health.ConvertAll(u => Run.GetPlayerUnit(u.id, u.unitType));
        // Only a hero event sends its own difficulty, and a negative one is raised to 0: -1
        // becomes 0 and 2 stays 2.
        var request = new CastleStartBattleRequest
        {
            castleId = castleId,
            listUnitHp = health,
            difficulty = IsHeroEventEditTeam() ? Math.Max(0, Run.difficulty) : 0,
        };
        CastleNetworkHelper.StartCastleBattle(request, result =>
        {
            if (result.Succeeded(out StartBattleResponse? answer))
            {
                // A used potion starts the battle with the full gauge size. Otherwise the gauge
                // goes on from the value kept of the last castle battle.
                var gauge = Run.potionUsed ? GameConstants.ultimateSkillGaugeSize : Run.lastCastleBattle.ultimate;
                Launch(answer.battleToken, gauge, IsHeroEventEditTeam() ? CurrentEvent : null, () => IsOpen(castleId), Again);
            }
            else if (GenericErrorPopup.ShowError("ERROR_START_BATTLE_TITLE", ErrorOf(result), false, null) is { } popup)
            {
                // The castle may have closed while the request was under way. A retry would then
                // be pointless, so the popup gets only an OK button.
                if (IsOpen(castleId))
                    popup.AddCancelButton(null).AddRetryButton(_ => StartCastleBattle());
                else
                    popup.AddOkButton(null);
            }
        });

        void Again(BattleLaunchConfig config, Action<string?> done) => CastleNetworkHelper.StartCastleBattle(request, result =>
            {
                if (result.Succeeded(out StartBattleResponse? _))
                {
                    UpdateConfigs(config.playerUnitList.OfType<PlayableUnitConfig>());
                    done(null);
                }
                else
                    // The result of the battle would cover the message.
                    GenericErrorPopup
                        .ShowError("ERROR_START_BATTLE_TITLE", ErrorOf(result), true, _ => done(ErrorOf(result)))
                        ?.SetCanClickToClose(false);
            });
    }

    /// The event may have ended or restarted during the battle.
    static bool CanFightAgain(EventData? record) => record == null || !UserInfo.Get().EventHistoryManager.DoesEventNeedStartRequest(record);

    /// <summary>
    /// An unknown castle id gives null, which is not equal to true, so it counts as closed.
    /// </summary>
    static bool IsOpen(int castleId) => Castles.castles.GetValueOrDefault(castleId)?.IsActiveAndRunning() == true;

    static string ErrorOf(NetworkResult result) => result.error ?? result.Reason;

    void Launch(
        int token,
        float gauge,
        EventData? eventData,
        BattleLaunchConfig.Available canRetry,
        Action<BattleLaunchConfig, Action<string?>> again
    )
    {
        // The units are copied into a list before the editor is left, and the same list serves the
        // counting, the config and the event's boost.
        List<PlayableUnitConfig> units = [.. teamViewer.GetTeamUnitConfigs()];
        UpdateConfigs(units);
        Navigation.NavigationPopBack();
        // Null stays null. Otherwise entries without a skill are dropped and the rest become the
        // only inner list, so two filled entries out of three give one list of two.
        List<List<BlessingData>>? blessings = editData.blessings == null ? null : [editData.blessings.FindAll(b => b.skillData != null)];
        var mode = editData.battleData.mode;
        // The retry delegate in the constructor call refers to this variable, and C# demands that
        // it be assigned before a lambda captures it. When the delegate runs after that, it sees
        // the finished config.
        BattleLaunchConfig config = null!;
        config = new(
            editData.battleData,
            units,
            token,
            canRetry,
            done => again(config, done),
            blessings,
            gauge,
            eventData?.GetBoostBlessingStr(units)
        )
        {
            eventData = eventData,
            onWin = () => PromoPopupManager.instance.OnBattleResult(mode, true),
            onLoose = () => PromoPopupManager.instance.OnBattleResult(mode, false),
        };
        SceneFieldManager.instance.StartBattle(config, false);
    }

    /// Counts the battle for each unit, which the player's profile shows.
    public static void UpdateConfigs(IEnumerable<PlayableUnitConfig> units)
    {
        // Units are looked up again through Heroes, and one without a config there is passed over.
        foreach (var unit in units)
            Heroes.GetUnitConfig(unit.unitData!)?.BattleStarted();
        UserGeneratedContentHelper.SetDirty(UGCDataDirty.UnitList);
    }
}
