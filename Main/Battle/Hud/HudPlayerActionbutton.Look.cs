/*
 * Builds the look of one round skill button for the battle display and keeps the nodes that its
 * state switches on and off. The constructor makes the nodes from the button's size and hides
 * those that depend on a skill. Build then hangs them into one tree together with the click and
 * key handlers. After that, the other half of the class changes their Active flags, colours and
 * texts, and calls Cover to set how much of the icon is darkened.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using SkillType = BattleLib.SkillType;

namespace Tarnwick.Main.Battle;

public sealed partial class HudPlayerActionbutton
{
    static readonly Color outerColorLocked = Color.Hex("#8B84A8");

    /// All skill types of the button. It shows the icon of the first one that the unit has.
    readonly SkillType skillType;
    readonly float size;
    readonly Piece skillImage = new("") { raycastTarget = false, preserveAspect = true };
    readonly Piece outerImage;
    /// <summary>
    /// Sits on the root object of Build, so it moves the glow and the selection mark along with the
    /// frame.
    /// </summary>
    readonly Appearing appearing = new();
    readonly Label coolDownText;
    /// <summary>
    /// A clipping window over the icon. Cover changes its height while the shade inside keeps its
    /// full size, so the shade is cut off and not squeezed.
    /// </summary>
    readonly SceneObject coolDownMask;
    readonly SceneObject selectedNode = Skin.Art("skill-chosen", RectTransform.Fill(-12, -12, -12, -12));
    readonly SceneObject lockNode;
    readonly SceneObject noSkillNode;

    /// The glow behind the ultimate when it can be used.
    readonly SceneObject ready;
    readonly SceneObject lockingSkill;
    readonly HudSkillIcon lockingSkillIcon;

    public HudPlayerActionbutton(string frame, SkillType type, float size)
    {
        skillType = type;
        this.size = size;
        outerImage = new(frame);
        coolDownText = Skin.Words("", size * 0.5f);
        lockNode = Skin.Art("sign-lock", Skin.Middle(size * 0.48f, size * 0.48f));
        noSkillNode = Skin.Art("sign-lock", Skin.Middle(size * 0.4f, size * 0.4f));
        ready = new(
            "Ready",
            Skin.Middle(size * 1.7f, size * 1.7f),
            new Piece("glow") { raycastTarget = false, color = Skin.Honey.WithAlpha(0.75f) }
        );
        lockingSkillIcon = new(size * 0.36f);
        lockingSkill = lockingSkillIcon.Build();
        // Both anchors are on the upper right corner, so the small icon of the locking effect
        // keeps to that corner whatever the button's size.
        lockingSkill.rect!.anchorMin = lockingSkill.rect.anchorMax = new(1, 1);
        lockingSkill.rect.anchoredPosition = new(-8, -8);
        // The inset centres the inner square in the frame: for a size of 100, Inner is 77 and the
        // inset 11.5.
        coolDownMask = new("Cover", FromTop(Inner, (size - Inner) / 2), new RectMask())
        {
            new SceneObject("Shade", FromTop(Inner), new Piece("skill-shade") { raycastTarget = false }),
        };
        // These nodes depend on a skill or a selection, so they stay hidden until SetSkill or
        // SetSelected decides about them.
        foreach (var hidden in (ReadOnlySpan<SceneObject>)[selectedNode, coolDownMask, lockNode, noSkillNode, ready, lockingSkill])
            hidden.Active = false;
    }

    /// The size within the frame.
    float Inner => size * 0.77f;

    /// <summary>
    /// A square whose pivot is its upper edge. When Cover lowers the height, the upper edge stays
    /// in place and the lower one moves up.
    /// </summary>
    static RectTransform FromTop(float size, float inset = 0) =>
        new()
        {
            anchorMin = new(0.5f, 1),
            anchorMax = new(0.5f, 1),
            pivot = new(0.5f, 1),
            anchoredPosition = new(0, -inset),
            sizeDelta = new(size, size),
        };

    /// Darkens this share of the icon, from the top.
    void Cover(float share) => coolDownMask.rect!.sizeDelta = new(Inner, Inner * share);

    /// <summary>
    /// This component is attached to the frame, not to the root. The glow comes first so that it
    /// lies behind the frame, and the selection mark last so that it lies on top.
    /// </summary>
    public SceneObject Build(HudPart part, float fromRight)
    {
        var button = new Button(OnClick);
        button.onSubmit.Add(OnKey);
        return new(part.ToString(), Skin.AtBottomRight(fromRight, part == HudPart.Ultimate ? 8 : 24, size, size), appearing)
        {
            ready,
            new SceneObject("Frame", RectTransform.Fill(), outerImage, button, this)
            {
                new SceneObject("Picture", Skin.Middle(size * 0.62f, size * 0.62f), skillImage),
                coolDownMask,
                new SceneObject("Turns", RectTransform.Fill(0, 0, 0, 4), coolDownText),
                lockNode,
                noSkillNode,
                lockingSkill,
            },
            selectedNode,
        };
    }
}
