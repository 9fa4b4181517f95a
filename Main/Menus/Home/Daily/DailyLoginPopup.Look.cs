/*
 * Builds the objects of the calendar popup and its seasonal decoration. Create calls the
 * parameterless constructor, which hands the measurements to the protected one, and then puts the
 * finished pieces into the window. Derived calendars use the protected constructor directly with
 * their own measurements. The decoration waits in skinChanges until Init knows the calendar's
 * skin.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Home;

public partial class DailyLoginPopup
{
    protected readonly Label title;
    protected readonly ScrollView scrollRect;
    protected readonly SceneObject collectButton;

    /// For calendars that are only looked at.
    protected readonly SceneObject closeButton;

    /// The place of the last day when its present is a featured one.
    readonly SceneObject? featuredReward;

    /// Decorates the window, by `DailyLoginSkin`.
    readonly Action?[] skinChanges = [];

    /// <summary>
    /// Leaves featuredReward null and skinChanges empty, so a calendar built only through this
    /// constructor keeps all days in the grid and gets no decoration.
    /// </summary>
    protected DailyLoginPopup(Label title, RectTransform days, RectTransform collect, float collectSize, RectTransform close)
    {
        this.title = title;
        scrollRect = Skin.Scroll(
            days,
            false,
            new GridLayout { spacing = new(gap, gap), padding = new((int)gap, (int)gap, (int)gap, (int)gap) }
        );
        collectButton = Skin.Button("BUTTON_COLLECT", Tone.Green, OnCollect, collect, collectSize);
        collectButton.Need<Button>().isMain = true;
        // Stays hidden until ShowDays has laid out the last day.
        collectButton.Active = false;
        closeButton = Skin.Cross(close);
    }

    DailyLoginPopup()
        : this(Skin.Words("", 52), Skin.At(42, 60, 798, 508), Skin.At(460, 594, 380, 116), 56, Skin.Corner)
    {
        featuredReward = new("Great", Skin.At(840, 72, 408, 484));
        // The index is the number of the skin, and null at 0 means no decoration. The action reads
        // owner and the button's parent only when Init invokes it, since neither is in place yet
        // during construction.
        skinChanges = [null, () => WinterLook.Dress(owner, collectButton.Parent!)];
    }

    [Template("popup/DAILY_LOGIN_POPUP")]
    static SceneObject Create()
    {
        var popup = new DailyLoginPopup();
        return new("DailyLogin", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(1300, 740, 0, 20), popup.title)
                .With(popup.scrollRect.owner, popup.featuredReward, popup.collectButton, popup.closeButton),
        };
    }
}

static class WinterLook
{
    public static void Dress(SceneObject popup, SceneObject window)
    {
        var behind = new SceneObject("Firs", RectTransform.Fill())
        {
            Skin.Art("pine-snow", Skin.AtBottom(-12, 30, 190, 279)),
            Skin.Art("pine-snow", Skin.AtBottomRight(-20, 36, 210, 308)),
            Skin.Art("snow-drift", Skin.AtBottom(-90, -44, 420, 154)),
            Skin.Art("snow-drift", Skin.AtBottomRight(-110, -50, 470, 172)),
        };
        popup.Add(behind);
        // The window is already a child of the popup, so the firs have to be moved to the front of
        // the list to lie behind it.
        behind.SiblingIndex = 0;
        // On the upper edge, left and right of the ribbon.
        window.With(
            Skin.Art("snow-drift", RectTransform.At(Anchor.UpperLeft, 26, 58, 210, 77)),
            Skin.Art("snow-drift", RectTransform.At(Anchor.UpperRight, -66, 52, 176, 65))
        );
        // Added after the window, so the flakes fall in front of it.
        popup.Add(Falling.Create("flake", 26, 14, 34));
    }
}
