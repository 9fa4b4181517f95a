/*
 * Carries a battle from its last moment to the result screen, a restart or the way out.
 * OnPlayerWin, OnPlayerLose, RetryBattle and ForceLoose all pass through RegisterEnd, whose flag
 * battleEndRegistered lets just one of them go on. The result screen of a victory waits for the
 * server's answer, while a defeat or forfeit is shown without waiting. Castle battles use their
 * own request and network helper, and offline battles report nothing. A restart goes through
 * StartBattle, which stops the running routines before it resets the battle.
 */
using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;
using Flag = Tarnwick.Records.BattleScriptRunner.Flag;

namespace Tarnwick.Main.Battle;

/// The end of a battle: victory, defeat, giving up or restart. It is reported to the server once.
public partial class BattleRunner
{
    const string endTitle = "ERROR_END_BATTLE_TITLE";
    bool battleEndRegistered;
    BasePopup? resultPopup;
    /// <summary>
    /// Count taken just before a victory is sent, so that LeaveWithWord can tell from a higher
    /// count that the server took it.
    /// </summary>
    int victoriesBefore;

    /// How often the player has won this battle, or any in this castle.
    int Victories =>
        Data.mode == BattleModeEnum.CASTLE
            ? UserInfo.Get().CastleHistoryManager is var castles && castles.GetAccountCastle(castles.currentCastleId) is { } run
                ? run.victoryCount
                : 0
            : UserInfo.Get().BattleHistoryManager.GetBattleHistorySummary(Data)?.count ?? 0;

    public bool IsEndRegistered() => battleEndRegistered;

    /// The tutorial of a new player continues by itself.
    static bool IsFirstLesson => UserInfo.Get().Guidance is { AreFirstStepsDone: false, CurrentFtueStepDataType: FtueStepDataType.BATTLE };

    bool IsOffline => LaunchConfig.offlineMode;

    /// Returns false if the battle has already ended.
    bool RegisterEnd(MISSION_STATUS status)
    {
        if (battleEndRegistered)
            return false;
        battleEndRegistered = true;
        Log.Info(
            $"Battle {Data.name} ended in turn {Battle.Turns}: {status}, "
                + $"{string.Join(" against ", playerControllers.Select(p => p.GetAliveUnitsCount()))} standing"
        );
        ClosePauseMenu();
        if (!IsOffline)
            TrackingManager.TrackBattleStatus(status, Data, LaunchConfig.eventData, LaunchConfig.playerUnitList);
        // Must follow ClosePauseMenu: closing the menu restores globalTimeScale, and the clock
        // runs at the product of both factors. With the pause still in force it would be 0 * 1 =
        // 0.
        SetBattleTimeScale(1);
        return true;
    }

    IEnumerator PlayLastScripts(Flag result)
    {
        // Both flags are set before the check, so a script that depends on the end and on its
        // result can start at once.
        battleScriptRunner!.SetFlagValue(Flag.EndBattle, 1);
        battleScriptRunner.SetFlagValue(result, 1);
        battleScriptRunner.CheckForScriptToStart();
        while (battleScriptRunner.IsScriptRunning())
            yield return null;
    }

    public virtual IEnumerator OnPlayerWin()
    {
        if (!RegisterEnd(MISSION_STATUS.COMPLETED))
            yield break;
        battleRecorder?.SetVictory();
        // IsAlive tells whether the unit object still exists, IsDead whether the hero has fallen,
        // so both are asked before a hero cheers.
        foreach (var place in playerControllers[0].GetUnitList())
            if (place.unitOnSpot is { } hero && hero.IsAlive() && !hero.IsDead())
                hero.Rejoice();
        if (IsOffline)
        {
            // Without a result screen the jingle must be played here.
            SoundManager.instance.PlayJingle(BattleSounds.Of("jingle-victory"));
            yield return PlayLastScripts(Flag.EndBattleVictory);
            LaunchConfig.onWin?.Invoke();
            yield break;
        }
        victoriesBefore = Victories;
        UserHelper.SetUntoldBattle(victoriesBefore == 0 ? Data.internalId : 0);
        if (Data.mode == BattleModeEnum.CASTLE)
        {
            var ofCastle = CastleRequest(true);
            var isEvent = UserInfo.Get().CastleHistoryManager.currentCastleType == CastleType.EVENT;
            if (isEvent)
                ofCastle.turns = Battle.Turns;
            // ComputeScore also writes enemyPower into the request, so it has to run before the
            // request is sent. Castles outside an event have no score and leave turns and
            // enemyPower as they are.
            var castleScore = isEvent ? ComputeScore(ofCastle) : null;
            CastleNetworkHelper.EndCastleBattle(
                ofCastle,
                Data,
                result => EndBattleResponse(result, ofCastle, castleScore),
                LaunchConfig.eventData
            );
            yield break;
        }
        var request = Request(true);
        request.star = CalculateStar(request.unitIds.Count, request.aliveUnitIds.Count);
        var score = Data.mode == BattleModeEnum.SPECIAL ? ComputeScore(request) : null;
        BattleNetworkHelper.EndBattle(request, Data, result => EndBattleResponse(result, request, score), LaunchConfig.eventData);
    }

    /// Without an answer the account tells whether the victory counts. Until it can be read the player waits at the title.
    void EndBattleResponse<T>(NetworkResult<T> result, EndBattleRequest request, BattleResultData.Score? score)
        where T : EndBattleResponse
    {
        // The order of the cases matters: a readable account settles the question even if the
        // answer failed, so it is asked before the kind of error. The remaining errors are told
        // apart by how much is known: without a connection the victory may count, after a
        // cancelled request it does not, and otherwise the server's own reason is shown.
        if (result.Succeeded(out var answer))
            OnPlayerWinRequestCallback(request, answer, score);
        else if (result.isAccountRead)
            StartRoutine(LeaveWithWord());
        else if (result.error == ServerError.NO_CONNECTION_ERROR)
            Screens.Tell("GENERIC_NETWORK_ERROR_TITLE", "BATTLE_MAY_COUNT", User.instance.RedirectToSplashScreen);
        else if (result.isCancelled)
            // That the server fails is known, but not what follows.
            Screens.Tell(endTitle, "BATTLE_DOES_NOT_COUNT", User.instance.RedirectToSplashScreen);
        else
            LeaveUncounted(result);
    }

    /// The answer got lost, but the account tells whether the victory counts.
    IEnumerator LeaveWithWord()
    {
        // Victories now reads the refreshed account. With 2 victories before, 3 now means the
        // victory was stored, while 2 means it was lost.
        var counts = Victories > victoriesBefore;
        if (counts)
        {
            NotificationManager.Post(new BattleCompletedNotification(Data.internalId, Victories), true);
            yield return PlayLastScripts(Flag.EndBattleVictory);
        }
        var (title, text) = counts ? ("GENERIC_NETWORK_ERROR_TITLE", "BATTLE_COUNTS") : (endTitle, "BATTLE_DOES_NOT_COUNT");
        // If Ask returns false, Leave is called directly, so leaving does not hang on the player's
        // answer.
        if (!Screens.Current.Ask(new(title, text) { Ok = Leave }))
            Leave();

        void Leave()
        {
            Navigation.NavigationGoBack();
            if (counts)
                LaunchConfig.onWin?.Invoke();
        }
    }

    /// The server rejected the battle. The player reads the reason and returns to the title.
    static void LeaveUncounted(NetworkResult result) => result.TellNews(endTitle, User.instance.RedirectToSplashScreen);

    void OnPlayerWinRequestCallback(EndBattleRequest request, EndBattleResponse answer, BattleResultData.Score? score)
    {
        var history = UserInfo.Get().BattleHistoryManager;
        // The server's summary is used when it is sent; otherwise the victory is entered here from
        // the stars and heroes of the request.
        if (answer.battleHistorySummary != null)
            history.UpdateBattleHistorySummary(answer.battleHistorySummary, Data, true);
        else
            history.FinishBattle(Data, new() { isVictory = true, star = request.star }, request.unitIds);
        UserGeneratedContentHelper.SetDirty(UGCDataDirty.Progress);
        var count = history.GetBattleHistorySummary(Data)?.count ?? 0;
        if (count == 1)
            TrackingManager.TrackFirstVictory(Data.internalId);
        NotificationManager.Post(new BattleCompletedNotification(Data.internalId, count), true);
        // The answer may arrive after the player has left the battle. History and notification are
        // still updated then, but a runner that is gone must not start the routine for the screen.
        if (this.IsAlive())
            StartRoutine(DisplayResultScreen(new(this, BattleResultData.Result.VICTORY, request.star, answer.loots ?? [], score)));
    }

    public virtual IEnumerator OnPlayerLose()
    {
        if (!RegisterEnd(MISSION_STATUS.FAILED))
            yield break;
        battleRecorder?.SetDefeat();
        yield return PlayLastScripts(Flag.EndBattleDefeat);
        LaunchConfig.onLoose?.Invoke();
        if (IsFirstLesson || IsOffline)
            yield break;
        if (Data.mode == BattleModeEnum.CASTLE)
            CastleNetworkHelper.EndCastleBattle(CastleRequest(false), Data, OnLossTold);
        else
            BattleNetworkHelper.EndBattle(Request(false), Data, OnLossTold);
        // Opens without waiting for the server. If the report fails and the account cannot be
        // read, OnLossTold still takes the player to the title.
        OpenResult(new(this, BattleResultData.Result.DEFEAT, 0, [], null));
    }

    static void OnLossTold(NetworkResult result)
    {
        if (result is { error: not null, isAccountRead: false })
            LeaveUncounted(result);
    }

    /// The player gives up.
    bool EndBlock()
    {
        foreach (var side in playerControllers)
            side.isMyTurn = false;
        if (!RegisterEnd(MISSION_STATUS.ABANDONED))
            return false;
        LaunchConfig.onLoose?.Invoke();
        return true;
    }

    public void RetryBattle()
    {
        if (battleEndRegistered)
            return;
        KeepScreenAwake(true);
        // The order matters: EndBlock registers the end even in the first lesson, and only then
        // does the lesson stop the restart.
        if (!EndBlock() || IsFirstLesson)
            return;
        // Offline and castle battles restart without a report of the defeat; all others wait for
        // the answer, so the new attempt is not asked for before the old one is closed.
        if (IsOffline || Data.mode == BattleModeEnum.CASTLE)
            StartBattle(OpenForfeit);
        else
            BattleNetworkHelper.EndBattle(Request(false), Data, result =>
            {
                if (result is { error: not null, isAccountRead: false })
                    LeaveUncounted(result);
                else
                    StartBattle(OpenForfeit);
            });
    }

    /// Asks the server for a retry and restarts the battle.
    public void StartBattle(Action failed) =>
        LaunchConfig.StartBattle(error =>
        {
            if (!this.IsAlive())
                return;
            if (error != null)
            {
                // Comes before the error popup, so the caller's screen, such as the forfeit
                // result, is opened first and the error after it.
                failed();
                GenericErrorPopup
                    .ShowError("ERROR_START_BATTLE_TITLE", error, true, _ =>
                    {
                        if (Data.costs.Count > 0)
                            User.instance.RedirectToSplashScreen();
                    })
                    ?.SetCanClickToClose(false);
                return;
            }
            SceneFieldManager.instance.GetFadingTransition()?.Transition(false, false);
            if (resultPopup.IsAlive())
                resultPopup.Close();
            // A running change of turns must not continue in the new attempt.
            StopRoutines();
            // Started only after StopRoutines, which would otherwise stop the reset as well.
            StartRoutine(ResetBattle());
        });

    public virtual void ForfeitBattle()
    {
        if (ForceLoose())
            OpenForfeit();
    }

    /// Whether to show the result screen.
    public bool ForceLoose()
    {
        // Gives false if the battle had already ended or in the first lesson; in the lesson the
        // end is registered all the same.
        if (battleEndRegistered || !EndBlock() || IsFirstLesson)
            return false;
        if (!IsOffline && Data.mode != BattleModeEnum.CASTLE)
            BattleNetworkHelper.EndBattle(Request(false), Data, OnLossTold);
        return true;
    }

    public void OpenForfeit() => OpenResult(new(this, BattleResultData.Result.FORFEIT, 0, [], null));

    /// The last words come after the report: whoever closes the game during them keeps the victory.
    IEnumerator DisplayResultScreen(BattleResultData data)
    {
        yield return PlayLastScripts(Flag.EndBattleVictory);
        if (HumanController?.Hud is { } hud)
        {
            hud.EnablePauseButton(false);
            hud.EnableSpeedButton(false);
            hud.EnableAutoButton(false);
        }
        yield return Wait.Seconds(delayAfterBattle);
        OpenResult(data);
    }

    void OpenResult(BattleResultData data)
    {
        KeepScreenAwake(false);
        HumanController?.Hud?.Hide();
        // The field is cleared when the popup closes, so StartBattle closes only a popup that is
        // still open.
        resultPopup = Navigation.OpenPopup(data, null, popup => popup.AddOnCloseCallback(() => resultPopup = null));
    }
}
