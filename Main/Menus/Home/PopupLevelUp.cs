/*
 * Announces a new player level together with the rewards gathered on the way. LevelUpPopupData
 * collects the loot of the levels passed when it is constructed, and the popup's Init shows the
 * two levels, plays the jingle and reports the loot for tracking. Close stops the jingle and only
 * then releases the rewards to the rest of the interface. Create builds the visible tree around
 * parts that the popup and its base class hold.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Home;

/// The old and the new player level, with the rewards of all levels between.
public sealed class LevelUpPopupData : ResultRewardsData
{
    public readonly int oldLevel;
    public readonly int newLevel;

    public LevelUpPopupData(int oldLevel, int newLevel)
        : base(ScreenType.LEVEL_UP_POPUP)
    {
        (this.oldLevel, this.newLevel) = (oldLevel, newLevel);
        var table = GameDataManager.Current?.GetJsonGameData<PlayerLevelData>(JsonGameDataType.PLAYER_LEVEL);
        // A row holds the rewards for leaving its level: going from 4 to 6 reads rows 4 and 5, but
        // not 6. Equal levels give nothing. A missing row, or a missing table, is logged for each
        // level and the loop goes on.
        for (var level = oldLevel; level < newLevel; level++)
            if (table?.Get(level) is not { } row)
                Log.Error($"Could not find player level data for level:{level}");
            else
                foreach (var reward in row.upgrade.rewards)
                    AddLoot(reward.costId, reward.quantity);
    }
}

public sealed class PopupLevelUp : PopupResultRewards
{
    readonly Label levelText = Skin.Words("", 60, wrap: false, smallest: 36);
    readonly MenuSound levelupJingle = SoundAssets.Sound("jingle-level-up", 0);

    PopupLevelUp()
        : base(Skin.Middle(1060, 196, 0, 96)) { }

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        // The popup must be opened with LevelUpPopupData; the cast throws for other data.
        var levels = (LevelUpPopupData)navigationData;
        levelText.text = TextProvider.GetText("LEVEL_UP_SUMMARY", levels.oldLevel.ToString(), levels.newLevel.ToString());
        SoundManager.instance.PlayJingle(levelupJingle);
        TrackingManager.TrackTransactionPlayerUp("PlayerUp_Transaction", levels.allLoots, levels.newLevel);
    }

    public override void Close()
    {
        // A second call during closing would receive the rewards and post the notification again.
        if (isClosing)
            return;
        base.Close();
        SoundManager.instance.StopJingle();
        // The header shows the rewards only now.
        UserInfo.Get().ForceReceiveSource(ReceivableSourceEnum.PLAYER_LEVEL_REWARD);
        NotificationManager.Post(new Notification(Notification.Type.LEVELUP_POPUP_CLOSE), true);
    }

    [Template("popup/LEVEL_UP_POPUP")]
    static SceneObject Create()
    {
        // The constructor is private, so this is where the component and its tree are joined.
        var popup = new PopupLevelUp();
        return new("LevelUp", RectTransform.Fill(), popup, popup.anim)
        {
            new SceneObject("Rays", Skin.Middle(1200, 1200, 0, -150), new Piece("rays") { raycastTarget = false }, new SlowTurn()),
            Skin.Art("warm-glow", Skin.Middle(760, 760, 0, -150)),
            Skin.Art("currencies/PLAYER_XP", Skin.Middle(230, 230, 0, -250), new Popping()),
            Skin.Art("ribbon", Skin.Middle(800, 120, 0, -80)).With(Skin.Text(popup.levelText, RectTransform.Fill(90, 90, 0, 28))),
            popup.scroll.owner,
            Skin.CloseButton("BUTTON_CONTINUE", Tone.Green, Skin.Middle(380, 112, 0, 330), 54),
        };
    }

    sealed class Popping : Component
    {
        /// <summary>
        /// Grows from nothing to full size in half a second. OutBack overshoots 1 shortly before it
        /// settles, and the unscaled tween does not depend on the game's time scale.
        /// </summary>
        protected override void OnStart() =>
            new Tween(this, 0, 1, 0.5f, s => owner.localScale = new(s)) { ease = Ease.OutBack, unscaled = true };
    }
}
