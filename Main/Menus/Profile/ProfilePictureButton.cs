/*
 * Builds one cell of the picture grid and switches it between owned, chosen and locked. Create
 * makes the object tree once; InitOwned or InitLocked must follow to load the picture and set what
 * a press does. Afterwards the popup changes the mark through Selected.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Profile;

/// A profile picture to choose. A locked one says what unlocks it.
public sealed class ProfilePictureButton : PlayerPicture
{
    static readonly Color locked = Color.Hex("#3B2F6B");

    readonly Piece frame = new("picture") { raycastTarget = false };
    readonly SceneObject chosen = Skin.Art("badge-ok", Skin.At(206, 200, 60, 60));
    readonly SceneObject lockObj = new("Locked", RectTransform.Fill());
    readonly Label lockDesc = Skin.Words("", 26, smallest: 18);
    readonly Label lockValue = Skin.Words("", 34, smallest: 20);
    Action? clickCallback;

    /// <summary>
    /// Private, because a button is of use only inside the object tree that Create builds around
    /// it.
    /// </summary>
    ProfilePictureButton() => icon = new Icon { raycastTarget = false };

    /// <summary>
    /// Moves the badge and the frame art together, so the two marks cannot disagree.
    /// </summary>
    public bool Selected
    {
        set
        {
            chosen.Active = value;
            frame.Name = value ? "picture-chosen" : "picture";
        }
    }

    public void InitOwned(bool isSelected, AssetReference asset, Action click)
    {
        Selected = isSelected;
        lockObj.Active = false;
        clickCallback = click;
        LoadIcon(asset);
    }

    /// <summary>
    /// A locked picture still takes presses: the caller's action can explain the condition, while
    /// the lock layer covers the face.
    /// </summary>
    public void InitLocked(AssetReference asset, Action click, string condition, string value)
    {
        Selected = false;
        lockObj.Active = true;
        clickCallback = click;
        lockDesc.text = condition;
        lockValue.text = value;
        LoadIcon(asset);
    }

    /// <summary>
    /// Reads the callback at the time of the press, so Create can wire the button before an Init
    /// method has set it.
    /// </summary>
    public void OnClick() => clickCallback?.Invoke();

    public static ProfilePictureButton Create()
    {
        var button = new ProfilePictureButton();
        // The clear image spans the whole cell of 276 by 330 and takes the press; ground, frame
        // and shade have raycastTarget off so as not to catch it. Children are drawn in order, so
        // the lock layer covers the frame and the chosen badge lies on top.
        return new SceneObject(
            "Picture",
            Skin.Middle(276, 330),
            new Image { color = Color.Clear },
            new Button(button.OnClick) { isSoft = false },
            new GenericButtonSFX(GenericButtonSfxEnum.Select)
        )
        {
            new SceneObject(
                "Ground",
                Skin.At(45, 41, 186, 186),
                new Image { color = Color.Hex("#5B54B8"), raycastTarget = false },
                new RectMask()
            )
            {
                // Glow and face sit inside the mask, which cuts them to the square of 186.
                Skin.Art("warm-glow", RectTransform.Fill()),
                new SceneObject("Face", RectTransform.Fill(), button.icon),
            },
            new SceneObject("Frame", Skin.At(22, 0, 232, 251), button.frame),
            button.lockObj.With(
                new SceneObject("Dusk", Skin.At(52, 48, 172, 172), new Image { color = locked.WithAlpha(0.72f), raycastTarget = false }),
                Skin.Art("sign-lock", Skin.At(96, 76, 84, 84)),
                new SceneObject("Goal", Skin.At(46, 170, 184, 44), button.lockValue),
                new SceneObject("Words", Skin.At(0, 248, 276, 80), new Piece("panel-glass") { raycastTarget = false })
                {
                    new SceneObject("Text", RectTransform.Fill(10, 10, 4, 8), button.lockDesc),
                }
            ),
            button.chosen,
        }.Add(button);
    }
}
