/*
 * Builds an animated figure that stands in the lower left or right corner, mirrored on the right.
 * Create puts it on the left, Stand can move it later, and each enabling slides it up.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Story;

/// Meg, the guide. She appears in a lower corner of the screen.
public sealed class Guide : Component
{
    public void Stand(HorizontalAlignment side)
    {
        var isLeft = side == HorizontalAlignment.Left;
        var place = owner.rect!;
        place.anchorMin = place.anchorMax = new(isLeft ? 0 : 1, 0);
        // The pivot is in the middle of a box 400 wide, so 216 leaves a gap of 16 to the side.
        place.anchoredPosition = new(isLeft ? 216 : -216, -110);
        owner.localScale = new(isLeft ? 1 : -1, 1);
    }

    /// <summary>
    /// Moves the child and not the owner, whose position belongs to Stand.
    /// </summary>
    protected override void OnEnable() =>
        _ = new Tween(this, -120, 0, 0.3f, y => owner.Children[0].rect!.anchoredPosition = new(0, y)) { ease = Ease.OutBack };

    public static SceneObject Create()
    {
        var figure = LoadedSkeleton.Create("figures/meg", RectTransform.At(Anchor.LowerCenter, 0, 0, 0, 0), out var skeleton);
        var view = figure.Need<SkeletonGraphic>();
        view.scale = 2.1f;
        skeleton.whenThere = meg => (meg.hasShadow, meg.mood) = (false, "happy");
        skeleton.Play("Idle", true);
        var made = new SceneObject("Guide", RectTransform.At(Anchor.LowerLeft, 0, 0, 400, 600), new Guide()) { figure };
        made.rect!.pivot = new(0.5f, 0);
        made.Need<Guide>().Stand(HorizontalAlignment.Left);
        return made;
    }
}
