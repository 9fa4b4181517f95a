/*
 * Queues games that a won battle, a unit or an item has opened, and announces them one at a time.
 * Opened adds the matching games and SetIsWaiting posts an interruption for them. Run then takes
 * one game from the queue and opens its popup, and OnClosed asks for another turn while games are
 * left.
 */
using Tarnwick.Client;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Minigames;

/// Opens a popup for each newly unlocked game.
public sealed class MinigamePopupManager : ScreenInterruption<MinigamePopupManager>
{
    /// <summary>
    /// Games still to be announced, oldest first. Run takes them from the front.
    /// </summary>
    readonly List<MinigameData> minigameDatas = [];

    protected override void OnStart() => this.ListenFromLast(OnBattleCompleted, Notification.Type.BATTLE_COMPLETED);

    void OnBattleCompleted(Notification notification)
    {
        if (notification is BattleCompletedNotification battle)
            Opened(GlobalUnlockType.BattleUnlock, battle.battleDataId);
    }

    public void UnitUnlock(int unitId) => Opened(GlobalUnlockType.UnitUnlock, unitId);

    public void ItemUnlock(int itemId) => Opened(GlobalUnlockType.ItemUnlock, itemId);

    void Opened(GlobalUnlockType by, int id)
    {
        // Compared with the count after the loop, so that a call that adds nothing posts nothing.
        var known = minigameDatas.Count;
        // Type and id must both match: battle 7 does not announce a game that waits for unit 7.
        // The stored status must still be LOCKED, so this has to run before that status changes.
        foreach (var minigame in GameDataManager.Current?.GetMinigameDataList().Values ?? [])
            if (
                minigame.minigameUnlockCondition is { } condition
                && condition.unlockType == by
                && condition.GetRegistryDataObject()?.internalId == id
                && StatusOf(minigame) == MinigameStatuses.LOCKED
            )
                minigameDatas.Add(minigame);
        if (minigameDatas.Count > known)
            SetIsWaiting();
    }

    static MinigameStatuses StatusOf(MinigameData minigame) =>
        UserInfo.Get().MinigameStatusManager.GetMinigameStatuses(minigame.internalId);

    void SetIsWaiting()
    {
        IsWaiting = minigameDatas.Count > 0;
        if (IsWaiting)
            NotificationManager.Post(new ScreenInterruptionNotification(ScreenInterruptionType.MINIGAME_POPUP), true);
    }

    public override void Run()
    {
        // Games that were completed meanwhile are not announced.
        minigameDatas.RemoveAll(m => StatusOf(m) == MinigameStatuses.COMPLETED);
        if (minigameDatas.Count == 0)
        {
            IsWaiting = false;
            return;
        }
        IsRunning = true;
        var minigame = minigameDatas[0];
        minigameDatas.RemoveAt(0);
        var popup = Navigation.OpenPopup(
            new MinigameNavigationLayerData(Navigation.CurrentNavigationData?.sceneType ?? SceneType.MENU, minigame)
        );
        // If no popup opens, OnClosed runs directly; otherwise IsRunning would stay true. The game
        // has already left the queue and is not tried again.
        if (popup == null)
            OnClosed();
        else
            popup.AddOnCloseCallback(OnClosed);
    }

    void OnClosed()
    {
        IsRunning = false;
        SetIsWaiting();
    }

    /// Forgets the games of the previous account.
    public override void Reset()
    {
        base.Reset();
        minigameDatas.Clear();
    }
}
