/*
 * Announces newly opened games and shows the reward at a game's end. MinigamePopupManager queues
 * the games that a battle, unit or item has opened and, at each Run, passes one to MinigamePopup
 * through its navigation data. Closing that popup posts the next interruption while games remain.
 * MinigameVictory is independent of the queue: it displays the loot of a finished game, and
 * closing it makes MinigameManager leave the game.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Core;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Minigames;

/// Tells of games that have just opened, one popup for each.
public sealed class MinigamePopupManager : ScreenInterruption<MinigamePopupManager>
{
    /// <summary>
    /// Filled by Opened and emptied from the front by Run, so games are announced in the order in
    /// which they were found.
    /// </summary>
    readonly List<MinigameData> minigameDatas = [];

    protected override void OnStart() => this.ListenFromLast(OnBattleCompleted, Notification.Type.BATTLE_COMPLETED);

    /// <summary>
    /// Notifications of another class are ignored, because only BattleCompletedNotification carries
    /// the battle's id.
    /// </summary>
    void OnBattleCompleted(Notification notification)
    {
        if (notification is BattleCompletedNotification battle)
            Opened(GlobalUnlockType.BattleUnlock, battle.battleDataId);
    }

    public void UnitUnlock(int unitId) => Opened(GlobalUnlockType.UnitUnlock, unitId);

    public void ItemUnlock(int itemId) => Opened(GlobalUnlockType.ItemUnlock, itemId);

    /// <summary>
    /// Looks through the games for locked ones whose condition has this type and this target. The
    /// type matters because ids are compared as plain numbers: item 12 must not announce a game
    /// that wants unit 12. Without game data nothing is queued.
    /// </summary>
    void Opened(GlobalUnlockType by, int id)
    {
        var known = minigameDatas.Count;
        foreach (var minigame in GameDataManager.Current?.GetMinigameDataList().Values ?? [])
            if (
                minigame.minigameUnlockCondition is { } condition
                && condition.unlockType == by
                && condition.GetRegistryDataObject()?.internalId == id
                && StatusOf(minigame) == MinigameStatuses.LOCKED
            )
                minigameDatas.Add(minigame);
        // One notification covers all the games added by this call, since OnClosed asks again for
        // those that remain.
        if (minigameDatas.Count > known)
            SetIsWaiting();
    }

    /// <summary>
    /// Reads the stored status without refreshing it, so a game whose condition has just been met
    /// can still be found as LOCKED.
    /// </summary>
    static MinigameStatuses StatusOf(MinigameData minigame) =>
        UserInfo.Get().MinigameStatusManager.GetMinigameStatuses(minigame.internalId);

    /// <summary>
    /// Brings IsWaiting in line with the queue and posts only when something is left. It serves
    /// both new unlocks and the return from a closed popup.
    /// </summary>
    void SetIsWaiting()
    {
        IsWaiting = minigameDatas.Count > 0;
        if (IsWaiting)
            NotificationManager.Post(new ScreenInterruptionNotification(ScreenInterruptionType.MINIGAME_POPUP), true);
    }

    /// <summary>
    /// Shows at most one game per call. IsRunning stays true until its popup has closed.
    /// </summary>
    public override void Run()
    {
        // The first evening ends with a game: what has been played meanwhile is no news.
        minigameDatas.RemoveAll(m => StatusOf(m) == MinigameStatuses.COMPLETED);
        // The removal above may have emptied the queue since the notification was posted, so the
        // waiting flag is taken back here.
        if (minigameDatas.Count == 0)
        {
            IsWaiting = false;
            return;
        }
        IsRunning = true;
        var minigame = minigameDatas[0];
        // Removed before the popup opens, so OnClosed sees only the games that are still to come.
        minigameDatas.RemoveAt(0);
        var popup = PopupManager.OpenPopup(
            new MinigameNavigationLayerData(SceneFieldManager.instance!.CurrentNavigationData?.sceneType ?? SceneType.MENU, minigame)
        );
        // Without a popup there is no close callback, so the turn is ended by hand and the next
        // game gets its chance.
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

    /// Nothing of one player is shown to the next.
    public override void Reset()
    {
        base.Reset();
        // Games left in the queue would otherwise be announced after the change of player.
        minigameDatas.Clear();
    }
}

/// <summary>
/// Hands the game to MinigamePopup, whose Init casts the navigation data back to this type.
/// </summary>
public sealed class MinigameNavigationLayerData(SceneType sceneType, MinigameData minigameData)
    : NavigationLayerData(sceneType, ScreenType.MINIGAME_UNLOCK)
{
    public readonly MinigameData minigameData = minigameData;
}

/// A new game: its picture and its name.
public sealed class MinigamePopup : BasePopup
{
    /// <summary>
    /// Both fields are set when the popup is created and point at objects within its tree, so Init
    /// only has to fill them.
    /// </summary>
    public required Label minigameTitle;
    public required LoadedImage minigameImage;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var minigame = ((MinigameNavigationLayerData)navigationData).minigameData;
        minigameTitle.text = TextProvider.GetText(minigame.minigameTitle);
        minigameImage.LoadIcon(minigame.minigameImageRepresentation);
    }

    [Template("popup/MINIGAME_UNLOCK")]
    static SceneObject Create()
    {
        var title = Skin.Print("", 44, smallest: 28);
        // Gives two things: the scene object that goes into the frame, and the image component
        // that Init loads the icon into.
        var picture = LoadedImage.Create(RectTransform.Fill(), out var image);
        return new("NewGame", RectTransform.Fill(), new MinigamePopup { minigameTitle = title, minigameImage = image })
        {
            new SceneObject("Rays", Skin.Middle(1300, 1300, 0, -20), new Piece("rays") { raycastTarget = false }, new SlowTurn()),
            Skin.Window("Paper", Skin.Middle(720, 540, 0, -20), Skin.Words(TextProvider.GetText("MINIGAME_UNLOCKED"), 46))
                .With(Skin.Framed(Skin.Middle(600, 341, 0, -20), picture), Skin.Text(title, Skin.Middle(620, 70, 0, 204))),
            Skin.CloseButton("BUTTON_OK", Tone.Green, Skin.Middle(380, 112, 0, 346), 54),
        };
    }
}

/// The end of a game: one sentence, and what it has brought. Who closes it leaves the game.
public sealed class MinigameVictory : BasePopup
{
    public required Label textEndSentence;
    /// <summary>
    /// Parent of the reward tiles. Init hides it when no tile was added.
    /// </summary>
    public required SceneObject rewardContainer;
    public required UIRewardAnimationController rewardAnimController;
    public required MenuSound jingle;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        // Works only with MinigameResultData, which brings the game for the sentence and the loot
        // for the tiles.
        var result = (MinigameResultData)navigationData;
        textEndSentence.text = TextProvider.GetText(result.minigameData.minigameEndSentence);
        SoundManager.instance?.PlayJingle(jingle);
        // Cleared before the loop adds this game's rewards, so the animation has no earlier
        // entries.
        rewardAnimController.ClearRewardList();
        var items = GameDataManager.Current!.GetItemDataList();
        // Only loot with a positive quantity, the minigame source and a known item gets a tile. Of
        // three loots, one with quantity 0 and one from another source, a single tile remains.
        // This filter affects the display alone.
        foreach (var loot in result.loots)
            if (loot is { quantity: > 0, source: (int)ReceivableSourceEnum.MINIGAME } && items.TryGetValue(loot.instanceId, out var item))
                rewardAnimController.AddReward(
                    RewardUtils.Create(true, item, loot.quantity, rewardContainer, () => UIReward.Create(170), false, true)
                );
        // Played again there is nothing more to get.
        rewardContainer.SetActive(rewardContainer.Children.Count > 0);
        // Started after the loop, when the rewards have been added.
        rewardAnimController.StartAnim(BattleSounds.First("reward-pop"));
    }

    public override void Close()
    {
        // A repeated call while the popup is closing stops here, before the exit below.
        if (isClosing)
            return;
        base.Close();
        // The manager leaves the answer handler without exiting once this popup is open, so this
        // call is what ends the game. If the manager is already gone, nothing more is needed.
        MinigameManager.instance?.ExitMinigameScene();
    }

    /// <summary>
    /// Stops the jingle when the popup goes, however that happens. The sound manager may be gone
    /// before it.
    /// </summary>
    protected override void OnDestroy() => SoundManager.instance?.StopJingle();

    [Template("popup/MINIGAME_RESULT")]
    static SceneObject Create()
    {
        var sentence = Skin.Words("", 50, smallest: 30);
        var anim = new UIRewardAnimationController();
        var rewards = new SceneObject(
            "Rewards",
            Skin.Middle(900, 180, 0, 60),
            new Row
            {
                spacing = 24,
                childAlignment = Anchor.MiddleCenter,
                keepsPlaces = true,
            }
        );
        // The label, container and controller passed here are the same objects that are placed in
        // the tree below, so what Init changes is what is seen.
        var popup = new MinigameVictory
        {
            textEndSentence = sentence,
            rewardContainer = rewards,
            rewardAnimController = anim,
            jingle = SoundAssets.Sound("jingle-minigame", 0),
            genericSoundOnAppear = GenericButtonSfxEnum.None,
        };
        // The reward controller sits on the root object beside the popup, not on the row of
        // rewards, which Init may switch off.
        return new("WellDone", RectTransform.Fill(), popup, anim)
        {
            new SceneObject("Rays", Skin.Middle(1200, 1200), new Piece("rays") { raycastTarget = false }, new SlowTurn()),
            Skin.Art("warm-glow", Skin.Middle(760, 760)),
            Skin.Art("ribbon", Skin.Middle(1000, 116, 0, -130)).With(Skin.Text(sentence, RectTransform.Fill(90, 90, 0, 26))),
            rewards,
            Skin.CloseButton("BUTTON_OK", Tone.Green, Skin.Middle(380, 112, 0, 260), 54),
        };
    }
}
