using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Onboarding;
using Tarnwick.Main.Player;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// Who the player is and how far the next level.
public sealed class ProfileComponent : HeaderComponent
{
    public required Label levelText;
    public required Label nameText;
    public required ProgressBar xpGauge;
    public required PlayerPicture icon;

    public ProfileComponent() => type = HeaderEnum.PLAYER_PROFILE;

    protected override void OnStart()
    {
        this.Listen(RefreshIcon, Notification.Type.PROFILE_PICTURE);
        this.ListenFromLast(RefreshName, Notification.Type.PROFILE_RENAME);
    }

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
        var info = UserInfo.Get();
        // At the last level there is nothing more to gather.
        var needed = GameDataManager
            .Current?.GetJsonGameData<PlayerLevelData>(JsonGameDataType.PLAYER_LEVEL)
            ?.Get(info.Level)
            ?.upgrade.upgradePlayerXP
            ?? 0;
        xpGauge.Value = needed <= 0 ? 1 : info.CurrencyManager.GetCurrency(CurrencyEnum.PLAYER_XP) / (float)needed;
    }

    public static void AppearProfilePopup()
    {
        if (
            MenuManager.instance is { IsPopupActive: false, AreActionsLocked: false, IsReadyForDisplay: true }
            && FtueManager.instance?.isRunning != true
            && PopupManager.GetPopupPrefab(ScreenType.PROFILE_POPUP) != null
        )
            PopupManager.OpenPopup(new(SceneType.MENU, ScreenType.PROFILE_POPUP));
    }
}
