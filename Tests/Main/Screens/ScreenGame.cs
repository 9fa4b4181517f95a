using System.Text.RegularExpressions;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Network;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Main.Network;
using Xunit;
using World = Tarnwick.Engine.World;

namespace Tarnwick.Tests.Main.Screens;

/// Reads screens and presses each of their buttons, and compares that with a book: a text file that tells what each screen shows and where
/// its buttons lead. After an intended change delete the book and run the test, which writes it anew; then read what has changed.
public abstract partial class ScreenGame : OnlineGame
{
    static readonly string books = Path.GetFullPath("../../../Screens", AppContext.BaseDirectory);
    static readonly string texts = Path.GetFullPath("../../../../../Content/World/Texts/en", AppContext.BaseDirectory);

    static readonly string[] pictures = ["icon", "iconRef", "picture", "minigameImageRepresentation"];

    readonly List<string> lines = [];
    readonly HashSet<string> told = [];

    protected static SceneObject Shown => (MenuManager.instance!.ActivePopup ?? (Component)MenuManager.instance.CurrentMenu!).owner;

    /// The header belongs to menus.
    static string Words => MenuManager.instance!.ActivePopup == null ? $"{Header.instance!.owner.Read()} || {Shown.Read()}" : Shown.Read();

    /// The buttons of the header are the same everywhere, so only those at home are pressed.
    static List<Button> Buttons =>
        [
            .. (MenuManager.instance is { ActivePopup: null, CurrentMenu: Homepage } ? Header.instance!.owner.GetAllBelow<Button>() : [])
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
        var clock = server.Services.Clock;
        clock.Offset += new DateTime(2027, 1, 6, 11, 28, 0, DateTimeKind.Utc) - clock.Now;
        EnterGame();
        Until(() => DLCManager.instance!.IsTagDownloaded("all"));
        GivePictures();
        Write([
            .. from file in Directory.GetFiles(texts)
            from text in Texts().Matches(File.ReadAllText(file))
            let gaps = Gap().Matches(text.Groups[2].Value).Select(g => g.Value).Distinct().Order(StringComparer.Ordinal)
            where gaps.Any()
            select $"{text.Groups[1].Value} {string.Join(' ', gaps)}",
        ]);
    }

    /// Each record gets a picture with its own name, so that the book tells whose picture is shown.
    static void GivePictures()
    {
        Assets.Register(source => new Sprite
        {
            name = source.Key,
            texture = new(source.Key, 1, 1, new byte[4]),
            source = default,
        });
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

    /// Adds a screen to the book: its words, then its buttons with the place to which each leads, its message, or what it changes.
    protected void Read(Func<NavigationLayerData> place, bool presses = true)
    {
        Dictionary<string, int> known = [];
        for (var i = 0; ; i++)
        {
            Open(place());
            if (i == 0)
                lines.AddRange(["", $"{place().screenType}: {Words}"]);
            if (!presses)
                break;
            var buttons = Buttons;
            if (i >= buttons.Count)
                break;
            // In long lists the first three of equal buttons are enough.
            var name = buttons[i].owner.Read();
            var count = known[name + buttons[i].owner.Parent?.Read()] = known.GetValueOrDefault(name + buttons[i].owner.Parent?.Read()) + 1;
            if (name.Length > 0 && count <= 3 && Press(buttons[i]) is var way && (way != "nothing" || name[0] == '['))
                lines.Add($"    {name} → {way}");
            Leave();
        }
        Leave();
    }

    protected void Compare(string book)
    {
        var file = Path.Combine(books, book + ".txt");
        if (!File.Exists(file))
        {
            File.WriteAllLines(file, lines.Skip(1));
            Assert.Fail($"{file} is new. Please read it.");
        }
        var (before, now) = (File.ReadAllLines(file), lines.Skip(1).ToList());
        string[] changes = [.. before.Except(now).Select(l => "- " + l), .. now.Except(before).Select(l => "+ " + l)];
        Assert.True(changes.Length == 0, $"The screens differ from {book}.txt:\n{string.Join('\n', changes)}");
        Assert.Equal(before, now);
    }

    protected void Open(NavigationLayerData place)
    {
        if (place.screenType == ScreenType.HOME)
            return;
        if (PopupManager.GetPopupPrefab(place.screenType) != null)
            PopupManager.OpenPopup(place);
        else
            MenuLoader.instance!.OpenMenu(place);
        Settle();
    }

    /// Closes everything above the home screen.
    protected void Leave()
    {
        while (MenuManager.instance!.ActivePopup is { } popup)
        {
            popup.ForceClose();
            Until(() => MenuManager.instance.ActivePopup != popup);
        }
        while (MenuManager.instance.CurrentMenu is { } menu and not Homepage)
        {
            SceneFieldManager.instance!.NavigationGoBack();
            Until(() => MenuManager.instance?.CurrentMenu != menu);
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
                && SceneFieldManager.instance!.fading!.IsInStandBy()
                && NetworkHelper.instance!.IsIdle
                && MenuManager.instance?.IsReadyForDisplay == true
            );
            Frames(4);
            var now = Shown.Read();
            resting = now == words ? resting + 1 : 0;
            words = now;
        }
    }

    string Press(Button button)
    {
        var menus = MenuManager.instance!;
        var (menu, popup, words) = (menus.CurrentMenu, menus.ActivePopup, Shown.Read());
        if (button.Get<RepeatButton>() is { } held)
            held.OnPointerDown(new());
        button.OnPointerClick(new());
        button.Get<RepeatButton>()?.OnPointerUp(new());
        Frames(1);
        var message = World.First<UiNotification>()?.messageTmp.text;
        Settle();
        if ((message ?? World.First<UiNotification>()?.messageTmp.text) is { } text)
            return $"“{Core.Reading.Plain(text)}”";
        if (menus.CurrentMenu != menu)
            return $"{menus.CurrentMenu?.Data?.screenType}";
        var now = Shown.Read();
        if (menus.ActivePopup != popup)
            return menus.ActivePopup?.Data is not { } next ? "closes"
                : told.Add(now) ? $"{next.screenType}: {now}"
                : $"{next.screenType}";
        if (now == words)
            return "nothing";
        return Added(words, now) is { Length: > 0 } more ? more : $"without {Added(now, words)}";
    }

    static string Added(string before, string now)
    {
        var known = before.Split(" | ").ToList();
        return string.Join(" | ", now.Split(" | ").Where(part => !known.Remove(part)));
    }
}
