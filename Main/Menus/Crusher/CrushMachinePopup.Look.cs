/*
 * Builds the popup in which items are crushed: the machine with the item in its mouth, the slider,
 * the result, and a button with a lever. The constructor makes the parts and connects the
 * skeletons' events to OnSkeletonEvent; Create then arranges them in the window. The animation
 * later uses the dust, the block and the skeletons kept here.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Crusher;

public sealed partial class CrushMachinePopup
{
    /// <summary>
    /// Only an icon, with no frame or amount, because it lies in the machine's mouth as food.
    /// </summary>
    protected override UIReward crushedItem { get; } =
        new()
        {
            icon = new() { raycastTarget = false, preserveAspect = true },
        };
    protected override UIReward crushResult { get; } = UIReward.Create(200);
    protected override CostButton costButton { get; }

    /// Invisible until the item has been crushed.
    readonly Icon dust = new()
    {
        raycastTarget = false,
        preserveAspect = true,
        color = Color.Clear,
    };
    readonly SceneObject machine;
    readonly LoadedSkeleton[] skeletonAnimations;
    readonly TextSlider slider;
    /// <summary>
    /// Comes after the window in the tree, so that once active it lies over everything in it. It is
    /// transparent, yet its image still catches taps.
    /// </summary>
    readonly SceneObject raycastBlock = new("Block", RectTransform.Fill(), new Image { color = Color.Clear }) { Active = false };

    CrushMachinePopup()
    {
        costButton = CostButton.Create("CRUSH", Tone.Green, OnCrushButton, Skin.At(252, 450, 680, 120), 56);
        TextSlider.Create(Skin.At(252, 268, 680, 166), out slider);
        machine = MenuCrushMachine.Machine(
            Skin.At(-430, -56, 640, 709),
            out skeletonAnimations,
            new("Food", RectTransform.At(0, -70, 190, 190))
            {
                new SceneObject("Dust", Skin.Middle(150, 150), dust),
                new SceneObject("Icon", RectTransform.Fill(), crushedItem.icon, crushedItem),
            }
        );
        // A child of the button, placed to its left and above it, where the machine stands. The
        // clear image gives it an area to touch.
        costButton.owner.Add(
            new SceneObject(
                "Lever",
                Skin.At(-155, -297, 130, 200),
                new Image { color = Color.Clear },
                new Lever(costButton.multiState!.button)
            )
        );
        // The skeletons may arrive later than the popup, so each one is subscribed to when its
        // figure is there.
        foreach (var part in skeletonAnimations)
            part.whenThere = figure => figure.Tracks.Event += OnSkeletonEvent;
        Pieces.Get("currencies/MAGIC_DUST", dust.owner, sprite => dust.sprite = sprite);
        // Moves the result from its default place to one measured from the window's upper left
        // corner: 592 to the right and 146 down.
        var place = crushResult.owner.rect!;
        place.anchorMin = new(0, 1);
        place.anchorMax = new(0, 1);
        place.anchoredPosition = new(592, -146);
    }

    /// A part of the button, which can also be pulled.
    sealed class Lever(Button button) : Component, IBeginDrag
    {
        public void OnBeginDrag(PointerEvent e)
        {
            // A pull on a usable button counts as a press. Otherwise it is passed on as a click,
            // so the button answers as it does to a tap in that state.
            if (button.IsInteractable)
                button.OnSubmit();
            else
                button.OnPointerClick(e);
        }
    }

    [Template("popup/CRUSH_MACHINE_POPUP")]
    static SceneObject Create()
    {
        var popup = new CrushMachinePopup();
        return new("Crush", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(980, 610, 220, 10), null, true)
                .With(
                    Skin.Art("warm-glow", Skin.At(392, -50, 400, 400)),
                    popup.crushResult.owner,
                    popup.slider.owner,
                    popup.costButton.owner,
                    popup.machine
                ),
            popup.raycastBlock,
        };
    }
}
