using System.Globalization;
using System.Text.RegularExpressions;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Main.Core;
using Tarnwick.Tests.Main.Network;

namespace Tarnwick.Tests.Main.Screens;

/// Reads screens and presses each of their buttons, and compares that with a book: a text file that tells what each screen shows and where
/// its buttons lead. After an intended change delete the book and run the test, which writes it anew; then read what has changed.
public abstract partial class ScreenGame : OnlineGame
{
    static readonly string texts = Path.GetFullPath("../../../../../Content/World/Texts/en", AppContext.BaseDirectory);

    /// They tell something by what they do.
    static readonly string[] figures = ["things/munch", "things/chest"];

    static readonly string[] pictures = ["icon", "iconRef", "picture", "minigameImageRepresentation"];

    protected static SceneObject Shown => (Navigation.ActivePopup ?? (Component)Navigation.CurrentMenu!).owner;

    /// The header belongs to menus.
    static string Words => Navigation.ActivePopup == null ? $"{Header.instance!.owner.Read()} || {Shown.Read()}" : Shown.Read();

    /// The buttons of the header are the same everywhere, so only those at home are pressed.
    static List<Button> Buttons =>
        [
            .. (!Navigation.IsPopupActive && Navigation.CurrentMenu is Homepage ? Header.instance!.owner.GetAllBelow<Button>() : [])
                .Concat(Shown.GetAllBelow<Button>())
                .Where(b => b.IsActiveAndEnabled && CanvasGroup.LetsWork(b.owner)),
        ];

    protected static NavigationLayerData At(ScreenType screen) => new(SceneType.MENU, screen);

    /// Enters the game on a Wednesday at noon. Texts are shown as their keys with everything that the screen puts into them, such as
    /// "UNIT_LEVEL 7".
    protected void Begin()
    {
        isOneSided = true;
        Screen.CanStayAwake = true;
        // The chat writes dates as the machine does.
        CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo("en");
        var clock = server.Services.Clock;
        clock.Now = new DateTime(2027, 1, 6, 11, 28, 0, DateTimeKind.Utc);
        EnterGame();
        Until(() => DLCManager.instance.IsTagDownloaded("all"));
        GivePictures();
        Write([
            .. from file in Directory.GetFiles(texts)
            from text in Texts().Matches(File.ReadAllText(file))
            let gaps = Gap().Matches(text.Groups[2].Value).Select(g => g.Value).Distinct().Order(StringComparer.Ordinal)
            where gaps.Any()
            select $"{text.Groups[1].Value} {string.Join(' ', gaps)}",
        ]);
        // The header may have been filled with the texts from before.
        Header.instance?.Show();
    }

    /// Each record gets a picture with its own name, so that the book tells whose picture is shown.
    static void GivePictures()
    {
        Assets.Register(Pixels.Read);
        Assets.Register(source =>
            figures.Contains(source.Key)
                ? new SkeletonData
                {
                    name = source.Key,
                    bones = [new("root", -1, default)],
                    slots = [],
                    clips = Page.Moods.ToDictionary(m => m, m => new SkeletonClip { name = m, length = 1 }),
                }
                : throw new InvalidDataException($"{source.Key} is no figure")
        );
        foreach (var figure in figures)
            Assets.Catalogue!.Assets.TryAdd(figure, 0);
        var names = GameDataManager.Current!.names;
        DataAsset[] records =
        [
            .. names.All<ItemData>(),
            .. names.All<UnitData>(),
            .. names.All<SkillData>(),
            .. names.All<EventData>(),
            .. names.All<ProfilePictureData>(),
            .. names.All<MinigameData>(),
        ];
        foreach (var record in records)
        foreach (var field in record.GetType().GetFields().Where(f => pictures.Contains(f.Name)))
        {
            field.SetValue(record, new AssetReference($"{Page.Picture}{record.name}"));
            Assets.Catalogue!.Assets.TryAdd($"{Page.Picture}{record.name}", 0);
        }
    }

    /// The server sets the records of the thread on which it is called. This is the game's thread, so the game's records are restored.
    protected void AtServer(Action deed)
    {
        LetServerFinish();
        var records = GameDataManager.Current;
        deed();
        GameDataManager.Current = records;
    }

    [GeneratedRegex("\"([A-Z_0-9]+)\": \"(.*)\"")]
    private static partial Regex Texts();

    [GeneratedRegex(@"\{\d\}")]
    private static partial Regex Gap();

    protected void Open(NavigationLayerData place)
    {
        if (place.screenType == ScreenType.HOME)
            return;
        if (PopupManager.GetPopupPrefab(place.screenType) != null)
            Navigation.OpenPopup(place);
        else
            Navigation.OpenMenu(place);
        Settle();
    }

    /// Closes everything above the home screen.
    protected void Leave()
    {
        if (StoreWindow.Leave())
            Settle();
        while (Navigation.ActivePopup is { } popup)
        {
            popup.Close();
            Until(() => Navigation.ActivePopup != popup);
        }
        while (Navigation.CurrentMenu is { } menu and not Homepage)
        {
            Navigation.NavigationGoBack();
            Until(() => Navigation.CurrentMenu != menu);
            Settle();
        }
        PopupManager.ForgetNotifications();
        Frames(2);
    }

    /// Waits until the screen rests.
    protected void Settle()
    {
        var words = "";
        for (var (resting, frames) = (0, 0); resting < 4 && frames < 60; frames++)
        {
            Until(() =>
                !SceneFieldManager.IsSceneLoading
                && SceneFieldManager.instance.fading!.IsInStandBy()
                && NetworkHelper.instance.IsIdle
                && AdsManager.instance.IsAdPlaying != true
                // Rewards appear one after the other; then their list can be scrolled.
                && Popup<PopupResultRewards>()?.owner.GetBelow<ScrollView>()!.vertical != false
                // Cells pop up after a moment.
                && World.All<UIReward>().TrueForAll(r => !r.owner.ActiveInHierarchy || r.visualItemDataHolder?.Active != false)
                && Navigation.CurrentMenu?.IsReadyForDisplay == true
                && Header.instance!.owner.GetAllBelow<AnimatedCount>().TrueForAll(c => c.Increment == null)
            );
            Frames(4);
            var now = Shown.Read();
            resting = now == words ? resting + 1 : 0;
            words = now;
        }
    }
}
