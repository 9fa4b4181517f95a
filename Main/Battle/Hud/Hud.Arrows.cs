/*
 * Puts a pointing finger on a unit or button, found by object name, and takes it away again.
 * DisplayTutorialArrow looks up the target, replaces an arrow of the same name and keeps the new
 * one in tutorialArrows, from which showing, hiding and removal work. An arrow at a button becomes
 * its child, while one at a unit lies in the mark layer. BlackListArrow has to be called before
 * the arrow it suppresses.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Battle;

/// Arrows of scripts at units and buttons, by the names of these objects.
public sealed partial class Hud
{
    readonly Dictionary<string, SceneObject> tutorialArrows = [];

    /// For these names the next arrow is skipped.
    readonly List<string> blacklistedTutorialArrows = [];

    public void DisplayTutorialArrow(string nodeName, TransformLite? displacement, ArrowTargetType targetType)
    {
        // Remove takes out one entry, so a name that was listed twice skips two arrows.
        if (blacklistedTutorialArrows.Remove(nodeName) || nodeName.Length == 0)
            return;
        var isUnit = targetType == ArrowTargetType.Unit;
        if ((isUnit ? World.Find(nodeName) : owner.FindDeep(nodeName)) is not { } target)
            return;
        // The dictionary keeps one arrow per name. Without this, the earlier one would stay on
        // screen with nothing left to remove it.
        TryRemovingTutorialArrow(nodeName);
        var isFromBelow = !isUnit && !HasRoomAbove(target.rect!);
        var arrow = tutorialArrows[nodeName] = NewArrow(isFromBelow);
        if (isUnit && target.GetAbove<SlotSelecter>() is { } position)
            arrow.Add(new Deputy(Battle.HumanController!, position));
        (isUnit ? markLayer : target).Add(arrow);
        // Above the head, where there is no other icon.
        var top = target.Get<Unit>()?.currentUnitVisual?.topIndicatorPosition ?? target;
        // PlaceOf counts from the lower left corner but the arrow from the middle of the layer, so
        // half the size is subtracted. In a layer of 1920 × 1080, a head at (960, 540) gives (0,
        // 30).
        Place(
            arrow,
            isUnit ? PlaceOf(top.position) + new System.Numerics.Vector2(0, 30) - markLayer.rect!.Size / 2 : new(0, isFromBelow ? -30 : 0),
            displacement
        );
    }

    /// <summary>
    /// With the upper edge at 540, a button centred at 379 has room and one at 380 does not.
    /// </summary>
    bool HasRoomAbove(RectTransform button) =>
        owner.rect!.ScreenToLocal(button.LocalToScreen(button.Area.Center)).Y + 160 < owner.rect.Area.Max.Y;

    /// A press on the hand counts for the position below it.
    sealed class Deputy(HumanController side, SlotSelecter place) : Component, IPointerClick
    {
        public void OnPointerClick(PointerEvent e) => side.Tap(place);
    }

    /// A finger that points at something again and again, usually from above.
    static SceneObject NewArrow(bool isFromBelow)
    {
        var finger = Skin.Art("finger", Skin.Middle(128, 140), new Tapping());
        finger.Need<Piece>().raycastTarget = true;
        (finger.rect!.pivot, finger.localRotation) = (new(0.12f, 0.89f), isFromBelow ? -43 : 137);
        return new("Arrow", Skin.Middle(88, 88)) { finger };
    }

    sealed class Tapping : Component
    {
        /// <summary>
        /// Swings between −20 and 4, about once in 0.9 seconds. The unscaled clock keeps it
        /// independent of the battle's speed.
        /// </summary>
        protected override void OnFrame() => owner.rect!.anchoredPosition = new(0, 12 * MathF.Cos((float)Clock.UnscaledNow * 7) - 8);
    }

    static void Place(SceneObject arrow, System.Numerics.Vector2 at, TransformLite? by)
    {
        arrow.rect!.anchoredPosition = at + (by == null ? default : new(by.position.X, by.position.Y));
        if (by != null)
            (arrow.localRotation, arrow.localScale) = (by.rotation.Z, new(by.scale.X, by.scale.Y));
    }

    public bool TryRemovingTutorialArrow(string nodeName)
    {
        if (!tutorialArrows.Remove(nodeName, out var arrow))
            return false;
        // An arrow may already be gone together with the button it was a child of. Its entry is
        // removed all the same.
        if (arrow.IsAlive())
            arrow.Destroy();
        return true;
    }

    public void BlackListArrow(string nodeName) => blacklistedTutorialArrows.Add(nodeName);

    public void ActivateAllTutorialArrows() => ShowArrows(true);

    public void DeactivateAllTutorialArrows() => ShowArrows(false);

    void ShowArrows(bool shown)
    {
        foreach (var arrow in tutorialArrows.Values)
            if (arrow.IsAlive())
                arrow.Active = shown;
    }

    void ForgetArrows()
    {
        // Works on a copy of the names, because each removal changes the dictionary.
        foreach (var name in tutorialArrows.Keys.ToArray())
            TryRemovingTutorialArrow(name);
        blacklistedTutorialArrows.Clear();
    }
}
