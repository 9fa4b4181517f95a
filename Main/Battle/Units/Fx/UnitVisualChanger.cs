/*
 * Loads a second figure when the effect starts, keeps it hidden, and swaps it with the unit's own
 * figure as the effect's moment passes through the given span. Loading is asynchronous, so nothing
 * is swapped until the callback has stored the instance. The end of the component restores the
 * original figure and releases the loaded one.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.Battle;

/// Gives a transformed unit another figure, between the moments <paramref name="there"/> and <paramref name="back"/> of the effect.
public sealed class UnitVisualChanger(SkillEffectFx fx, EffectPlayer player, float there, float back) : Component
{
    Unit? unit;
    UnitVisualConfig? unitVisualInstance;
    AssetReference? unitVisual;
    bool isShown;

    protected override void OnStart()
    {
        unit = fx.TargetUnit;
        var recipe = player.effect.Data;
        var record = (fx.SkillEffectResult?.source?.skillEffectData?.clientRef as Records.SkillEffectData)?.GetLinkedUnitData();
        (unitVisual, var skin) = recipe.figure is { } figure
            ? (new AssetReference(figure), recipe.skin)
            : (record?.prefabAssetReference, record?.visualSkin ?? "");
        if (unitVisual is not { IsSet: true })
            return;
        AddressableAssetManager.instance.InstantiateUnitAsync(
            unitVisual,
            null,
            visual =>
            {
                if (visual == null)
                    return;
                unitVisualInstance = visual;
                visual.Init(skin, false);
                visual.HideUnit();
                visual.owner.Active = false;
                // If loading ends after this component was destroyed, OnDestroy has already run
                // without an instance, so the callback has to release it.
                if (!this.IsAlive())
                    Release();
            },
            true
        );
    }

    protected override void OnAfterAnimation()
    {
        // The start of the span is included and its end is not.
        if (unitVisualInstance != null)
            Show(!player.IsOver && player.Moment >= there && player.Moment < back);
    }

    void Show(bool other)
    {
        // A unit without visible hit points no longer changes into the other figure, but may still
        // change back.
        if (other == isShown || !unit.IsAlive() || other && unit.GetVisibleHP() <= 0)
            return;
        isShown = other;
        if (other)
            unit.SetCurrentUnitVisual(unitVisualInstance!, true);
        else
            unit.ResetToOriginalVisual(true);
    }

    protected override void OnDestroy()
    {
        // The original figure must return first, so that the unit does not keep showing a released
        // one.
        Show(false);
        if (unitVisualInstance != null)
            Release();
    }

    void Release()
    {
        AddressableAssetManager.instance.ReleaseUnit(unitVisualInstance, unitVisual);
        unitVisualInstance = null;
    }
}
