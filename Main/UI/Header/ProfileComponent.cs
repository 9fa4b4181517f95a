/*
 * Builds the player's portrait, name, level and experience bar in its constructor and fills them
 * from UserInfo in Refresh. Between refreshes two notifications change the picture or the name
 * alone. The bar follows half a second after the rest, and a press on the part opens the profile
 * popup if nothing stands in the way.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// The player's picture, name and level.
public sealed class ProfileComponent : HeaderComponent
{
    readonly Label levelText = Skin.Words("", 24, Skin.Honey, align: HorizontalAlignment.Left);
    readonly Label nameText = Skin.Words("", 30, wrap: false, smallest: 20, align: HorizontalAlignment.Left);
    readonly ProgressBar xpGauge = Skin.Bar("honey", Skin.At(104, 66, 220, 24));
    readonly PlayerPicture icon = PlayerPicture.Create(Skin.At(0, 0, 92, 92));

    public ProfileComponent()
    {
        type = HeaderEnum.PLAYER_PROFILE;
        // Signs in a name that look like markup are shown as typed.
        nameText.richText = false;
        new SceneObject("Profile", Skin.Middle(340, 92), new Image { color = Color.Clear }, new Button(AppearProfilePopup))
        {
            icon.owner,
            Skin.Text(nameText, Skin.At(104, -4, 230, 34)),
            Skin.Text(levelText, Skin.At(104, 32, 230, 28)),
            xpGauge.owner,
        }.Add(this);
    }

    protected override void OnStart()
    {
        this.Listen(RefreshIcon, Notification.Type.PROFILE_PICTURE);
        this.ListenFromLast(RefreshName, Notification.Type.PROFILE_RENAME);
    }

    /// <summary>
    /// Whoever sends PROFILE_RENAME must send a RenameNotification, or the cast throws.
    /// </summary>
    void RefreshName(Notification notification) => nameText.text = ((RenameNotification)notification).newName;

    void RefreshIcon(Notification notification) => icon.LoadIcon(((PictureNotification)notification).asset);

    public override void Refresh()
    {
        var info = UserInfo.Get();
        levelText.text = TextProvider.GetText("HEADER_LEVEL", info.Level.ToString());
        nameText.text = info.Name;
        icon.LoadMine();
        Delay(ShowExperience, 0.5f);
    }

    void ShowExperience()
    {
        // Read again, since half a second has passed since Refresh.
        var info = UserInfo.Get();
        // At the last level the bar is full.
        var needed = GameDataManager
            .Current?.GetJsonGameData<PlayerLevelData>(JsonGameDataType.PLAYER_LEVEL)
            ?.Get(info.Level)
            ?.upgrade.upgradePlayerXP
            ?? 0;
        // 150 points of 600 give 0.25. Without data for the level needed is 0, and the bar is full
        // instead of dividing by zero.
        xpGauge.Value = needed <= 0 ? 1 : info.CurrencyManager.GetCurrency(CurrencyEnum.PLAYER_XP) / (float)needed;
    }

    public static void AppearProfilePopup()
    {
        // A press does nothing while a popup is open, while the menu is locked or not ready,
        // during the first steps, or without a prefab for the popup.
        if (
            !Navigation.IsPopupActive
            && Navigation.CurrentMenu is { AreActionsLocked: false, IsReadyForDisplay: true }
            && !UserInfo.Get().Guidance.AreFirstStepsRunning
            && PopupManager.GetPopupPrefab(ScreenType.PROFILE_POPUP) != null
        )
            Navigation.OpenPopup(new(SceneType.MENU, ScreenType.PROFILE_POPUP));
    }
}
