using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Home;

public partial class DailyLoginPopup
{
    protected static SceneObject Days(RectTransform rect, out ScrollView scroll) =>
        Skin.Scroll(
            rect,
            false,
            new GridLayout { spacing = new(gap, gap), padding = new((int)gap, (int)gap, (int)gap, (int)gap) },
            out scroll
        );

    [Template("popup/DAILY_LOGIN_POPUP")]
    static SceneObject Create()
    {
        DailyLoginPopup popup = null!;
        var title = Skin.Words("", 52);
        SceneObject days = Days(Skin.At(42, 60, 798, 508), out var scroll),
            great = new("Great", Skin.At(840, 72, 408, 484)),
            collect = Skin.Button("BUTTON_COLLECT", Tone.Green, () => popup.OnCollect(), Skin.At(460, 594, 380, 116), 56),
            window = Skin.Window("Window", Skin.Middle(1300, 740, 0, 20), title);
        collect.SetActive(false);
        var made = new SceneObject("DailyLogin", RectTransform.Fill());
        popup = new()
        {
            title = title,
            scrollRect = scroll,
            featuredReward = great,
            collectButton = collect,
            skinChanges = [null, () => WinterLook.Dress(made, window)],
        };
        made.With(window.With(days, great, collect)).Add(popup);
        return made;
    }
}

/// Snow on the window, firs beside it, and flakes in the air.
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
        behind.SiblingIndex = 0;
        // It lies on the upper edge, left and right of the ribbon.
        window.With(
            Skin.Art("snow-drift", RectTransform.At(Anchor.UpperLeft, 26, 58, 210, 77)),
            Skin.Art("snow-drift", RectTransform.At(Anchor.UpperRight, -22, 52, 190, 70))
        );
        popup.Add(Falling.Create("flake", 26, 14, 34));
    }
}
