using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Network;
using Tarnwick.Main.Onboarding;
using Tarnwick.Main.Player;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// A number in the bar. It runs to what has changed, and a press tells what it counts.
public abstract class ResourceComponent : HeaderComponent, IToolTipHandler
{
    public required AnimatedCount count;

    protected abstract ItemData? Counted { get; }

    AssetReference? IToolTipHandler.Icon => Counted?.GetIcon();
    string IToolTipHandler.NameKey => Counted?.nameLoca ?? "";
    string IToolTipHandler.DescKey => Counted?.descriptionLoca ?? "";
    RectTransform IToolTipHandler.IconTransform => owner.rect!;
    bool IToolTipHandler.ToolTipCondition => Counted != null;

    /// At once, unless the number is running there already. Any other run has been overtaken.
    protected void Show(long held)
    {
        if (count.Increment?.newValue == held)
            return;
        count.Forget();
        count.DisplayValue(held);
    }

    protected void Run(CurrencyIncrement increment)
    {
        // What was under way has arrived by now, and the bar may have been filled since the change.
        count.StopAnim();
        count.Increment = increment;
        count.DisplayValue(increment.oldValue);
        count.StartAnim();
    }
}

/// How much the player has of one currency.
public sealed class CurrencyComponent : ResourceComponent
{
    public CurrencyEnum currency;
    public bool showDecrement = true;
    public bool showMax;

    /// Where rewards of this currency fly to.
    public ParticleForceFieldProvider? destination;

    static CurrencyManager Purse => UserInfo.Get().CurrencyManager;

    protected override ItemData? Counted => GameDataManager.Current?.GetCurrencyItemData(currency);

    public override void Refresh()
    {
        if (showMax && Purse.GetCurrencyMax(currency) is not -1 and var max)
            count.Text = "{0}/" + TextProvider.BigNumbers(max);
        Show(Purse.GetVisualCurrency(currency));
        if (Counted is { } item)
            destination?.SetDataId(item);
    }

    public override void Increment(CurrencyIncrementManager incrementManager)
    {
        // There may be room for more than before.
        Refresh();
        if (incrementManager.GetIncrement(currency) is not { } increment)
            return;
        if (increment.newValue < increment.oldValue && !showDecrement)
        {
            count.Forget();
            count.DisplayValue(increment.newValue);
            return;
        }
        Run(increment);
    }
}

/// A button that leads away from the screen. It rests while the first steps lead the player.
public abstract class WayOutComponent : HeaderComponent
{
    protected virtual bool IsResting => FtueManager.IsLeading;

    public override void Refresh() => OnFrame();

    protected override void OnFrame()
    {
        var (button, works) = (owner.Need<Button>(), !IsResting);
        if (button.interactable != works)
            button.interactable = works;
    }
}

/// The way back: out of the popup first, then out of the menu.
public sealed class BackButtonComponent : WayOutComponent
{
    public BackButtonComponent() => type = HeaderEnum.BACK_BUTTON;

    protected override bool IsResting => base.IsResting && MenuManager.instance?.IsPopupActive != true;

    public static void OnBack()
    {
        if (MenuManager.instance?.ActivePopup is { } popup)
            popup.Dismiss();
        else
            MenuManager.instance?.CurrentMenu?.Back();
    }
}

public sealed class HomeButtonComponent : WayOutComponent
{
    public HomeButtonComponent() => type = HeaderEnum.HOME_BUTTON;

    public static void OnHome()
    {
        var scenes = SceneFieldManager.instance!;
        if (MenuManager.instance?.IsPopupActive == true)
            return;
        if (scenes.CurrentSceneType == SceneType.MENU)
            scenes.ForceBackMenu(ScreenType.HOME);
        else
        {
            scenes.ClearHistory();
            scenes.OpenMenuScene();
        }
    }
}

public sealed class SettingButtonComponent : WayOutComponent
{
    public SettingButtonComponent() => type = HeaderEnum.SETTING_BUTTON;

    public static void OnSetting()
    {
        if (MenuManager.instance?.IsPopupActive != true && ServerListManager.instance?.IsLoadingServer() != true)
            MenuLoader.BasicMenuOpen(ScreenType.SETTINGS);
    }
}

/// Where this leads is the menu's choice.
public sealed class ShopComponent : HeaderComponent
{
    public ShopComponent() => type = HeaderEnum.SHOP_BUTTON;

    public static void OnShop() => MenuManager.instance?.CurrentMenu?.OnHeaderShopButton();
}

public sealed class TitleComponent : HeaderComponent
{
    public required Label title;

    /// What the screen is about, before its name.
    public required LoadedImage iconComponent;

    public TitleComponent() => type = HeaderEnum.TITLE;

    public void InitTitle(string text, AssetReference? icon)
    {
        title.text = text;
        iconComponent.owner.SetActive(icon != null);
        if (icon != null)
            iconComponent.LoadIcon(icon);
        else
            iconComponent.ReleaseImage();
        title.owner.rect!.offsetMin = new(icon != null ? 92 : 8, 0);
    }
}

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
