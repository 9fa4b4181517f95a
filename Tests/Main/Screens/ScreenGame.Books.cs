using System.Text.RegularExpressions;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Server;
using Tarnwick.Tests.Main.Core;

namespace Tarnwick.Tests.Main.Screens;

/// Writes the books.
public abstract partial class ScreenGame
{
    static readonly string books = Path.GetFullPath("../../../Screens", AppContext.BaseDirectory);

    readonly List<string> lines = [];

    /// The popups whose words are in the book already.
    readonly HashSet<string> told = [];

    /// Adds a screen to the book: its words, then its buttons with the place to which each leads, its message, or what it changes. The
    /// buttons of a popup that was not known before follow below the one that leads there.
    protected void Read(Func<NavigationLayerData> place, bool presses = true, params string[] without)
    {
        Open(place());
        lines.AddRange(["", $"{place().screenType}: {Words}"]);
        lines.AddRange(BeyondArrows().Select(name => $"    The arrows do not reach {name}."));
        if (presses)
            PressAll(Come, "    ", without);
        Leave();

        bool Come()
        {
            Leave();
            Open(place());
            return true;
        }
    }

    /// One of the buttons with a name.
    sealed record Way(string Name, int Place)
    {
        public Button? Button => Buttons.Where(b => b.owner.Read() == Name).ElementAtOrDefault(Place - 1);
    }

    /// Presses each button of a place that can be opened again and again.
    void PressAll(Func<bool> open, string margin, string[] without)
    {
        Dictionary<string, (int, int)> known = [];
        while (open())
        {
            var popup = Navigation.ActivePopup;
            if (NextOf(known, without) is not { } way)
            {
                if (popup == null)
                    return;
                SceneFieldManager.instance.OnReturnButton();
                Frames(2);
                if (Navigation.ActivePopup == popup)
                    lines.Add($"{margin}The back key does not close it.");
                return;
            }
            var words = Words;
            var end = Press(way, open);
            if (end != "nothing" ? way.Name != "[<close>]" || end != "closes" : way.Name[0] == '[')
                lines.Add($"{margin}{way.Name} → {end}");
            if (end.StartsWith($"{ScreenType.GENERIC_ERROR_POPUP}"))
            {
                SceneFieldManager.instance.OnReturnButton();
                Settle();
                if (Words != words)
                    lines.Add($"{margin}    The back key agrees.");
            }
            // A question about the whole game would end it with yes.
            if (Navigation.ActivePopup is { Data.screenType: var next } and not GenericErrorPopup && end.StartsWith($"{next}: "))
                PressAll(() => open() && Touch(way) is { } && Navigation.ActivePopup?.Data?.screenType == next, margin + "    ", without);
        }
    }

    /// The first button that has not been pressed yet. In long lists the first three of equal buttons are enough, and buttons that differ
    /// only in numbers are equal.
    static Way? NextOf(Dictionary<string, (int Pressed, int Of)> known, string[] without)
    {
        foreach (var group in Buttons.GroupBy(b => b.owner.Read()))
        {
            var (name, count) = (group.Key, group.Count());
            var (pressed, before) = known.GetValueOrDefault(name);
            // Some may have disappeared when they were pressed.
            pressed -= Math.Clamp(before - count, 0, pressed);
            var kind = Number().Replace(name, "0");
            var ofKind = known.GetValueOrDefault("like " + kind).Pressed;
            if (name.Length == 0 || pressed == count || ofKind == 3 || Array.Exists(without, name.Contains))
                continue;
            known[name] = (pressed + 1, count);
            known["like " + kind] = (ofKind + 1, 0);
            return new(name, pressed + 1);
        }
        return null;
    }

    [GeneratedRegex(@"\d[\d,]*")]
    private static partial Regex Number();

    protected void Compare(string book) => Book.Compare(Path.Combine(books, book + ".txt"), "The screens differ", [.. lines.Skip(1)]);

    /// A button must still work after its call was refused, so the first call of each press is refused, and then the button is pressed
    /// again. The book tells if the player did not hear of it, or if the screen has changed in between.
    string Press(Way way, Func<bool> open)
    {
        var (menu, popup, words) = (Navigation.CurrentMenu, Navigation.ActivePopup, Words);
        Fault("Error", "/accounts/", code: "REFUSED", status: 400);
        var end = Touch(way);
        if (server.Services.Faults.Next("/accounts/").Kind != Faults.Kind.None)
            return end ?? "is gone";
        while (Popup<GenericErrorPopup>() is { } message && message != popup)
        {
            message.OnOk();
            Settle();
        }
        PopupManager.ForgetNotifications();
        Frames(2);
        if (Navigation.CurrentMenu != menu || Navigation.ActivePopup != popup)
            open();
        var changes =
            end == "nothing" ? ", and a refusal is not told"
            : Words == words ? ""
            : $", and after a refusal {Change(words, Words)}";
        return (Touch(way) ?? "is gone") + changes;
    }

    /// Presses the button with that name and tells what happens. Null when it is not there.
    protected string? Press(string name) => Touch(new(name, 1));

    string? Touch(Way way)
    {
        if (way.Button is not { } button)
            return null;
        var (menu, popup, words) = (Navigation.CurrentMenu, Navigation.ActivePopup, Shown.Read());
        List<BasePopup> below = [.. Navigation.Popups];
        if (button.Get<RepeatButton>() is { } held)
            held.OnPointerDown(new());
        button.OnPointerClick(new());
        button.Get<RepeatButton>()?.OnPointerUp(new());
        Frames(1);
        var message = World.First<UiNotification>()?.messageTmp.text;
        Settle();
        if ((message ?? World.First<UiNotification>()?.messageTmp.text) is { } text)
            return $"“{Core.Reading.Plain(text)}”";
        if (Navigation.CurrentMenu != menu)
            return $"{Navigation.CurrentMenu?.Data?.screenType}";
        if (World.First<StoreWindow>() is { } store)
            return $"the store: {store.owner.Read()}";
        var now = Shown.Read();
        if (Navigation.ActivePopup != popup)
            return Navigation.ActivePopup is not { Data: { } next } top || below.Contains(top) ? "closes"
                : told.Add(now) ? $"{next.screenType}: {now}"
                : $"{next.screenType}";
        return now == words ? "nothing" : Change(words, now);
    }

    static string Change(string before, string now) =>
        Added(before, now) is { Length: > 0 } more ? more
        : Added(now, before) is { Length: > 0 } less ? $"without {less}"
        : "another order";

    static string Added(string before, string now)
    {
        var known = before.Split(" | ").ToList();
        return string.Join(" | ", now.Split(" | ").Where(part => !known.Remove(part)));
    }
}
