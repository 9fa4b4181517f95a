using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// Makes units smaller the higher they stand, in addition to any other scale.
public sealed class BattleUnitScaler : Component
{
    // Two marks with the scale of a unit at their height. The far one is higher.
    public SceneObject? farPoint;
    public SceneObject? nearPoint;

    readonly Dictionary<SceneObject, Vector2> scaledElements = [];
    SceneObject[] keys = [];
    bool scaledElementsDirty = true;

    protected override void OnStart()
    {
        farPoint?.Active = false;
        nearPoint?.Active = false;
    }

    public void AddElement(SceneObject element) => (scaledElements[element], scaledElementsDirty) = (Vector2.One, true);

    /// Restores the element's own scale.
    public void RemoveElement(SceneObject element)
    {
        if (!scaledElements.Remove(element, out var applied))
            return;
        scaledElementsDirty = true;
        element.localScale /= applied;
    }

    /// The scale of the element has been changed elsewhere.
    public void ResetElement(SceneObject element) => scaledElements[element] = Vector2.One;

    protected override void OnAfterAnimation() => ApplyScales();

    public void ApplyScales()
    {
        if (farPoint == null || nearPoint == null)
            return;
        if (scaledElementsDirty)
            (keys, scaledElementsDirty) = ([.. scaledElements.Keys], false);
        var (far, near) = (farPoint.position.Y, nearPoint.position.Y);
        foreach (var element in keys)
        {
            if (!element.IsAlive() || !scaledElements.TryGetValue(element, out var applied))
                continue;
            var share = (Math.Clamp(element.position.Y, near, far) - far) / (near - far);
            var wanted = Vector2.Lerp(farPoint.localScale, nearPoint.localScale, share);
            if (wanted == applied)
                continue;
            element.localScale *= wanted / applied;
            scaledElements[element] = wanted;
        }
    }
}
