using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Network;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Profile;

/// All pictures hang on one wall: first one's own, then those that still have to be earned. Closing saves.
public sealed class ProfilePicturePopup : BasePopup
{
    const string title = "PLAYER_ICON_TITLE";

    public required SceneObject container;

    /// Somebody who stands where the last picture will hang.
    public required SceneObject visitor;

    readonly Dictionary<int, ProfilePictureButton> buttonList = [];

    /// The picture that the player has now; 0 when it is not the player's own.
    int saved,
        selected;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var (current, owned) = (UserInfo.Get().ProfilePicture, 0);
        foreach (var data in GameDataManager.Current!.ProfilePictureRegistry.Records)
        {
            var missing = data.Missing();
            if (missing != null && data.hide)
                continue;
            var id = data.internalId;
            var button = buttonList[id] = ProfilePictureButton.Create();
            container.Add(button.owner);
            if (missing == null)
            {
                button.owner.SiblingIndex = owned++;
                button.InitOwned(id == current, data.picture!, () => Select(id));
                if (id == current)
                    saved = selected = id;
                continue;
            }
            var (words, goal) = (TextProvider.GetText(data.unlockLoca), missing.GetGoalText());
            button.InitLocked(data.picture!, () => PopupManager.NotifyUser($"{words} {goal}"), words, goal);
        }
        visitor.SetActive(buttonList.Count < 8);
    }

    void Select(int id)
    {
        if (selected == id)
            return;
        if (buttonList.TryGetValue(selected, out var old))
            old.Selected = false;
        if (buttonList.TryGetValue(id, out var now))
            now.Selected = true;
        selected = id;
    }

    public override void OnReturnButton()
    {
        if (selected == saved || isClosing)
        {
            base.OnReturnButton();
            return;
        }
        var wanted = selected;
        Calls.ChangePicture.Send(
            new() { pictureId = wanted },
            result =>
            {
                if (result.error != null)
                {
                    GenericErrorPopup.ShowError(title, ("PROFILE_PICTURE_ERROR_TEXT", result.error), true, _ => Select(saved));
                    return;
                }
                UserInfo.Get().ProfilePicture = saved = wanted;
                SoundAssets.Play("signed");
                NotificationManager.Post(
                    new PictureNotification { asset = new(GameDataManager.Current!.ProfilePictureRegistry.Find(wanted)?.picture?.Key) },
                    true
                );
                UserGeneratedContentHelper.SetDirty(UGCDataDirty.PictureId);
                base.OnReturnButton();
            },
            canRetry: false
        );
    }

    [Template("popup/PROFILE_PICTURE_POPUP")]
    static SceneObject Create()
    {
        var list = Skin.Scroll(
            RectTransform.Fill(),
            false,
            new GridLayout
            {
                cellSize = new(276, 330),
                spacing = new(20, 0),
                padding = new(34, 30, 14, 20),
            },
            out var scroll
        );
        var brackle = Skin.Figure("brackle", Skin.At(1130, 660, 0, 0), 0.95f, looksBack: true);
        return new("Pictures", RectTransform.Fill(), new ProfilePicturePopup { container = scroll.content.owner, visitor = brackle })
        {
            Skin.Window("Window", Skin.Middle(1340, 790, 0, 35), Skin.Words(TextProvider.GetText(title), 50), closes: true)
                .With(
                    Skin.Framed(
                        Skin.At(42, 60, 1256, 688),
                        Skin.Art("hall-wall", Skin.At(-172, -100, 1600, 900)),
                        new SceneObject(
                            "Light",
                            Skin.At(240, -50, 700, 700),
                            new Piece("glow") { raycastTarget = false, color = Color.White.WithAlpha(0.3f) }
                        ),
                        brackle,
                        list
                    )
                ),
        };
    }
}

/// A picture on the wall. One that still hides tells what it takes.
public sealed class ProfilePictureButton : PlayerPicture
{
    static readonly Color locked = Color.Hex("#3B2F6B");

    public required SceneObject lockObj,
        chosen;
    public required Label lockDesc,
        lockValue;
    public required Piece frame;
    Action? clickCallback;

    public bool Selected
    {
        set
        {
            chosen.SetActive(value);
            frame.Name = value ? "picture-chosen" : "picture";
        }
    }

    public void InitOwned(bool isSelected, AssetReference asset, Action click)
    {
        Selected = isSelected;
        lockObj.SetActive(false);
        clickCallback = click;
        LoadIcon(asset);
    }

    public void InitLocked(AssetReference asset, Action click, string condition, string value)
    {
        Selected = false;
        lockObj.SetActive(true);
        (clickCallback, lockDesc.text, lockValue.text) = (click, condition, value);
        LoadIcon(asset);
    }

    public void OnClick() => clickCallback?.Invoke();

    public static ProfilePictureButton Create()
    {
        ProfilePictureButton made = null!;
        Label words = Skin.Words("", 26, smallest: 18),
            goal = Skin.Words("", 34, smallest: 20);
        var (face, frame) = (new Icon { raycastTarget = false }, new Piece("picture") { raycastTarget = false });
        SceneObject chosen = Skin.Art("badge-ok", Skin.At(206, 200, 60, 60)),
            shade =
                new("Locked", RectTransform.Fill())
                {
                    new SceneObject(
                        "Dusk",
                        Skin.At(52, 48, 172, 172),
                        new Image { color = locked.WithAlpha(0.72f), raycastTarget = false }
                    ),
                    Skin.Art("sign-lock", Skin.At(96, 76, 84, 84)),
                    new SceneObject("Goal", Skin.At(46, 170, 184, 44), goal),
                    new SceneObject("Words", Skin.At(0, 248, 276, 80), new Piece("panel-glass") { raycastTarget = false })
                    {
                        new SceneObject("Text", RectTransform.Fill(10, 10, 4, 8), words),
                    },
                };
        made = new()
        {
            icon = face,
            frame = frame,
            chosen = chosen,
            lockObj = shade,
            lockDesc = words,
            lockValue = goal,
        };
        return new SceneObject(
            "Picture",
            Skin.Middle(276, 330),
            new Image { color = Color.Clear },
            new Button(() => made.OnClick()) { isSoft = false },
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
                Skin.Art("warm-glow", RectTransform.Fill()),
                new SceneObject("Face", RectTransform.Fill(), face),
            },
            new SceneObject("Frame", Skin.At(22, 0, 232, 251), frame),
            shade,
            chosen,
        }.Add(made);
    }
}
