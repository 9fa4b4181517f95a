using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Crusher;

public sealed partial class CrushMachinePopup
{
    [Template("popup/CRUSH_MACHINE_POPUP")]
    static SceneObject Create()
    {
        CrushMachinePopup popup = null!;
        var food = new UIReward
        {
            icon = new() { raycastTarget = false, preserveAspect = true },
        };
        var dust = new Icon
        {
            raycastTarget = false,
            preserveAspect = true,
            color = Color.Clear,
        };
        Pieces.Get("currencies/MAGIC_DUST", sprite => dust.sprite = sprite);
        var machine = MenuCrushMachine.Machine(
            Skin.At(-430, -56, 640, 709),
            out var parts,
            new("Food", RectTransform.At(0, -70, 190, 190))
            {
                new SceneObject("Dust", Skin.Middle(150, 150), dust),
                new SceneObject("Icon", RectTransform.Fill(), food.icon, food),
            }
        );
        var result = UIReward.Create(200);
        var crush = CostButton.Create("CRUSH", Tone.Green, () => popup.OnCrushButton(), Skin.At(252, 450, 680, 120), out var price, 56);
        var block = new SceneObject("Block", RectTransform.Fill(), new Image { color = Color.Clear }) { Active = false };
        popup = new()
        {
            crushedItem = food,
            crushResult = result,
            costButton = price,
            raycastBlock = block,
            skeletonAnimations = parts,
            dustShaderImages = [dust],
        };
        foreach (var part in parts)
            part.whenThere = figure => figure.Tracks.Event += popup.OnSkeletonEvent;
        (result.owner.rect!.anchorMin, result.owner.rect.anchorMax) = (new(0, 1), new(0, 1));
        result.owner.rect.anchoredPosition = new(592, -146);
        var many = TextSlider.Create(Skin.At(252, 268, 680, 166), out var quantity);
        popup.slider = quantity;
        return new("Crush", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(980, 610, 220, 10), null, true)
                .With(Skin.Art("warm-glow", Skin.At(392, -50, 400, 400)), result.owner, many, crush, machine),
            block,
        };
    }
}
