using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// A panel that explains something. The next press anywhere closes it, and so does the end of what it explains.
public sealed class UIToolTip : LoadedImage
{
    readonly Label nameTmp = Skin.Words("", 34, align: HorizontalAlignment.Left, wrap: false);
    readonly Label descriptionTmp = Skin.Sentence("", 27, Color.Hex("#FFE3A0"), align: HorizontalAlignment.Left);

    /// Around the icon; hidden when there is none.
    readonly UIRarity rarity = new()
    {
        frame = new("cell-common") { raycastTarget = false },
        halo = new("glow") { raycastTarget = false },
    };

    /// Its window may be closed by a key.
    SceneObject? explained;

    public void Open(Vector2 pressPosition, Vector2 targetPosition, IToolTipHandler handler)
    {
        explained = handler.IconTransform.owner;
        // Opens towards the middle of the screen.
        owner.rect!.pivot = new(pressPosition.X > Screen.Size.X / 2 ? 1 : 0, pressPosition.Y > Screen.Size.Y / 2 ? 1 : 0);
        if (Assets.IsKnown(handler.Icon))
        {
            // LoadIcon does not call back for the icon that is already loaded.
            if (Equals(handler.Icon, Last))
                Show(Sprite);
            else
                LoadIcon(handler.Icon, Show);
        }
        else
        {
            ForceSprite(handler.IconSprite);
            Show(handler.IconSprite);
        }
        SetupRarity(handler.HasOutline, handler.Rarity);

        void Show(Sprite? sprite)
        {
            (nameTmp.text, descriptionTmp.text) = (TextProvider.GetText(handler.NameKey), TextProvider.GetText(handler.DescKey));
            rarity.owner.Active = sprite != null;
            owner.Active = true;
            owner.position = new(targetPosition, owner.position.Z);
            owner.SiblingIndex = int.MaxValue;
        }
    }

    /// Only gear has a frame in the colour of its rarity. Other pictures fill its place.
    public void SetupRarity(bool hasOutline, Rarity itemRarity)
    {
        rarity.frame.Enabled = hasOutline;
        icon!.owner.localScale = new(hasOutline ? 1 : 1.4f);
        rarity.Set(itemRarity, hasOutline);
    }

    protected override void OnFrame()
    {
        if (InputManager.InputEvent.inputType == InputType.Press || Input.Wheel != default || explained is { ActiveInHierarchy: false })
            owner.Active = false;
    }

    public static UIToolTip Create()
    {
        var tip = new UIToolTip
        {
            icon = new Icon { raycastTarget = false, preserveAspect = true },
        };
        _ = new SceneObject(
            "Tooltip",
            Skin.Middle(560, 120),
            tip,
            new Piece("tooltip") { raycastTarget = false },
            new Row { spacing = 18, padding = new(26, 28, 16, 20) },
            new SizeFitter { horizontalFit = FitMode.PreferredSize, verticalFit = FitMode.PreferredSize }
        )
        {
            new SceneObject("Icon", Skin.Middle(92, 92), tip.rarity.frame, tip.rarity)
            {
                new SceneObject("Halo", Skin.Middle(120, 120), tip.rarity.halo),
                new SceneObject("Picture", RectTransform.Fill(14, 14, 14, 14), tip.icon),
            },
            new SceneObject("Words", Skin.Middle(400, 90), new Column { spacing = 2 })
            {
                new SceneObject("Name", Skin.Middle(400, 42), tip.nameTmp),
                new SceneObject("Description", Skin.Middle(400, 40), tip.descriptionTmp, new LayoutElement { preferred = new(400, -1) }),
            },
        }.Hidden();
        return tip;
    }
}
