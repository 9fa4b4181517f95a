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
    const int flakes = 26;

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
        popup.Add(Snow());
    }

    static SceneObject Snow()
    {
        var sky = new SceneObject("Snow", RectTransform.Fill());
        for (var i = 0; i < flakes; i++)
        {
            var size = Dice.Any.Between(14, 34);
            sky.Add(
                new SceneObject(
                    "Flake",
                    Skin.Middle(size, size),
                    new Piece("flake") { raycastTarget = false, color = Color.White.WithAlpha(Dice.Any.Between(0.35f, 0.8f)) },
                    new Flake()
                )
            );
        }
        return sky;
    }

    /// Sinks, sways a little, and begins again above.
    sealed class Flake : Component
    {
        readonly float speed = Dice.Any.Between(40, 90),
            sway = Dice.Any.Between(10, 40),
            phase = Dice.Any.Between(0, 10),
            start = Dice.Any.Share(),
            way = Dice.Any.Share();

        protected override void OnFrame()
        {
            var room = owner.Parent!.rect!.Size;
            var fallen = (start * (room.Y + 60) + (float)Clock.UnscaledNow * speed) % (room.Y + 60);
            owner.rect!.anchoredPosition = new(
                (way - 0.5f) * room.X + MathF.Sin((float)Clock.UnscaledNow * 0.7f + phase) * sway,
                room.Y / 2 + 30 - fallen
            );
            owner.localRotation = ((float)Clock.UnscaledNow + phase) * speed * 0.4f;
        }
    }
}
