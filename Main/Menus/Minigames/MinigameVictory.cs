/*
 * Shows the closing sentence and the rewards of a finished little game, then leads out of its
 * scene. Create builds the popup around the label, reward row and animation controller that the
 * instance already owns, and Init fills them from the result. Dismiss holds back until the rewards
 * are noticed, while Close does the actual leaving.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Minigames;

/// The end of a game with its rewards. Closing it leaves the game.
public sealed class MinigameVictory : BasePopup
{
    readonly Label textEndSentence = Skin.Words("", 50, smallest: 30);
    readonly SceneObject rewardContainer = new(
        "Rewards",
        Skin.Middle(900, 180, 0, 60),
        new Row
        {
            spacing = 24,
            childAlignment = Anchor.MiddleCenter,
            keepsPlaces = true,
        }
    );
    readonly UIRewardAnimationController rewardAnimController = new();
    readonly MenuSound jingle = SoundAssets.Sound("jingle-minigame", 0);

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        // The popup has to be opened with a MinigameResultData; other navigation data fails at
        // this cast.
        var result = (MinigameResultData)navigationData;
        textEndSentence.text = TextProvider.GetText(result.minigameData.minigameEndSentence);
        SoundManager.instance.PlayJingle(jingle);
        // The list is emptied before it is filled and started only after the loop, so that the
        // animation gets the rewards of this result together.
        rewardAnimController.ClearRewardList();
        var items = GameDataManager.Current!.GetItemDataList();
        // Loot is shown only with a quantity above 0, with MINIGAME as its source and with an item
        // known under its id. The rest is passed over without a message.
        foreach (var loot in result.loots)
            if (loot is { quantity: > 0, source: (int)ReceivableSourceEnum.MINIGAME } && items.TryGetValue(loot.instanceId, out var item))
                rewardAnimController.AddReward(
                    RewardUtils.Create(true, item, loot.quantity, rewardContainer, () => UIReward.Create(170), false, true)
                );
        // Only the first win is rewarded.
        rewardContainer.Active = rewardContainer.Children.Count > 0;
        rewardAnimController.StartAnim(BattleSounds.First("reward-pop"));
    }

    /// The second press of a double click does not close what nobody has seen yet.
    public override void Dismiss()
    {
        if (rewardAnimController.IsNoticed)
            base.Dismiss();
    }

    /// <summary>
    /// A second call while the popup is closing returns at once, so the scene is not left twice.
    /// The manager may already be gone, and then only the popup closes.
    /// </summary>
    public override void Close()
    {
        if (isClosing)
            return;
        base.Close();
        MinigameManager.instance?.ExitMinigameScene();
    }

    /// <summary>
    /// The jingle ends with the popup, however far it has played.
    /// </summary>
    protected override void OnDestroy() => SoundManager.instance.StopJingle();

    [Template("popup/MINIGAME_RESULT")]
    static SceneObject Create()
    {
        // The generic sound is off, as Init plays the jingle.
        var popup = new MinigameVictory { genericSoundOnAppear = GenericButtonSfxEnum.None };
        var ok = Skin.CloseButton("BUTTON_OK", Tone.Green, Skin.Middle(380, 112, 0, 260), 54);
        return new("WellDone", RectTransform.Fill(), popup, popup.rewardAnimController)
        {
            new SceneObject("Rays", Skin.Middle(1200, 1200), new Piece("rays") { raycastTarget = false }, new SlowTurn()),
            Skin.Art("warm-glow", Skin.Middle(760, 760)),
            Skin.Art("ribbon", Skin.Middle(1000, 116, 0, -130)).With(Skin.Text(popup.textEndSentence, RectTransform.Fill(90, 90, 0, 26))),
            popup.rewardContainer,
            ok,
        };
    }
}
