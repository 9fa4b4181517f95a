using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Home.Map;

/// A screen that is little more than its map.
public abstract class MapMenu<T> : BaseMenu
    where T : BaseMapUi
{
    public required T mapUi;
    readonly string title;

    protected MapMenu(string title)
    {
        this.title = title;
        // The map only begins to load when it is there.
        disableDuringLoading = false;
        headers =
        [
            new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT),
            new(HeaderEnum.TITLE, HeaderSide.LEFT),
            new(HeaderEnum.ENERGY, HeaderSide.RIGHT),
            new(HeaderEnum.GOLD, HeaderSide.RIGHT),
            new(HeaderEnum.HARD_CURRENCY, HeaderSide.RIGHT),
        ];
        musicConfigAsset = new("music/home");
    }

    public override bool IsReadyForDisplay => mapUi.readyAndLoaded;
    public override bool AreActionsLocked => mapUi.actionsLocked;

    public override void InitHeader()
    {
        base.InitHeader();
        headerInstance?.SetTitle(TextProvider.GetText(title));
    }

    public override void BeforeDestroyed()
    {
        base.BeforeDestroyed();
        mapUi.BeforeDestroyed();
    }

    /// Only what a battle has just brought flies into the bar.
    public override bool ShouldIncrementCurrency(ScreenType currentScreen, bool isPopup)
    {
        if (isPopup || CurrencyIncrementManager.instance is not { } increments)
            return false;
        if (increments.latestIncrementSource == ReceivableSourceEnum.BATTLE)
            return true;
        if (!KeepsIncrements(increments.latestIncrementSource))
            increments.ResetIncrements();
        return false;
    }

    /// Gains that somebody else will show.
    protected virtual bool KeepsIncrements(ReceivableSourceEnum source) => false;

    /// The battle's name and the way into it, in the lower right corner. Another line may stand <paramref name="above"/> the name.
    protected static SceneObject Launcher(Label battleTitle, SceneObject button, float above = 0)
    {
        battleTitle.smallestSize = 20;
        return new("Battle", Skin.AtBottomRight(24, 20, 368, 198))
        {
            Skin.Art("panel-glass", Skin.At(0, -above, 368, 66 + above)),
            new SceneObject("Name", Skin.At(12, 6, 344, 50), battleTitle),
            button,
        };
    }
}

/// Glassmere: battles against those in the mirrors, a few times a day.
public sealed class MenuMirror() : MapMenu<MirrorMapUi>("MIRROR_TITLE")
{
    protected override bool KeepsIncrements(ReceivableSourceEnum source) => source == ReceivableSourceEnum.INSTANT_REPLAY;

    [Template("menu/MIRROR")]
    static SceneObject Create()
    {
        var title = Skin.Words("", 32);
        var button = BattleButton.Create(Skin.At(0, 70, 368, 128), out var fight);
        var map = new MirrorMapUi
        {
            battleTitle = title,
            battleButton = fight,
            crownAppearSound = SoundAssets.Sound("crown"),
        };
        map.stageLauncherObject = Launcher(title, button, 56);
        map.interfacePanel = new("Interface", RectTransform.Fill()) { map.stageLauncherObject };
        return new("Mirror", RectTransform.Fill(), map, new MenuMirror { mapUi = map, arrivalSound = "mirror" }) { map.interfacePanel };
    }
}

/// The beanstalk: always one leaf higher.
public sealed class MenuMagicBean() : MapMenu<MagicBeanMapUi>("MAGIC_BEAN_TITLE")
{
    [Template("menu/MAGIC_BEAN")]
    static SceneObject Create()
    {
        var title = Skin.Words("", 32);
        var map = new MagicBeanMapUi { battleTitle = title };
        map.stageLauncherObject = Launcher(
            title,
            Skin.Button("BUTTON_BATTLE", Tone.Honey, map.OnBattleButton, Skin.At(0, 70, 368, 128), 60, "menus/Battle")
        );
        map.interfacePanel = new("Interface", RectTransform.Fill()) { map.stageLauncherObject };
        return new("Beanstalk", RectTransform.Fill(), map, new MenuMagicBean { mapUi = map }) { map.interfacePanel };
    }
}
