/*
 * Creates objects from the loaded templates in skill and effect records, attaches them and starts
 * them. For a skill, the list version calls the single version for each entry and counts those
 * that return true, so the counting itself does the playing. The version for lasting effects finds
 * its units through the result and reports nothing back. In both cases the object gets its parent
 * before `Init`, which may need it to place the layers.
 */
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// Plays the visual effects in the records of skills and of their effects.
public static class FxPlaying
{
    /// Returns how many effects have been started. With 0 the caller must show the result itself.
    public static int PlayFx(this SkillFxData data, Unit sender, SlotSelecter? target, SkillResult? result) =>
        data.skillFxList.Count(fx => fx.PlayFx(sender, target, result));

    public static bool PlayFx(this SkillFxWithTarget fx, Unit sourceUnit, SlotSelecter? target, SkillResult? result)
    {
        if (fx.loadedTemplate is not { } template)
            return false;
        // Without a target the sender's own position takes its place, also for finding the team.
        target ??= sourceUnit.SlotSelecter;
        var battle = sourceUnit.Battle;
        var team = (fx.target == SkillFxTarget.target_team ? target.controller : sourceUnit.Controller) as PlayerController;
        var (parent, back) = fx.target switch
        {
            SkillFxTarget.launcher => (sourceUnit.GetFxAttachNodes(FxLayerEnum.MiddleFront), null),
            SkillFxTarget.target => (
                SkillFx.CarriesFx(target) ? target.unitOnSpot!.GetFxAttachNodes(FxLayerEnum.MiddleFront) : target.owner,
                null
            ),
            SkillFxTarget.world => (battle.FrontFxTransform, battle.BackFxTransform),
            _ => (team?.teamSlot?.FrontFxTransform, team?.teamSlot?.BackFxTransform),
        };
        // A team without a player controller or a slot gives no parent. Nothing is created then,
        // and the entry does not count as started.
        if (!parent.IsAlive())
            return false;
        var made = template.Create();
        parent.Add(made);
        var effect = made.Need<SkillFx>();
        // A back node means a whole side or the battlefield; otherwise the effect belongs to one
        // position.
        if (back != null)
            effect.Init(sourceUnit, parent, back, result);
        else
            effect.Init(sourceUnit, fx.target == SkillFxTarget.launcher ? sourceUnit.SlotSelecter : target, result);
        return true;
    }

    public static void PlayFx(this SkillEffectFxList list, SkillEffectResult result)
    {
        // Both ends must be known as positions, even if the effect is shown at only one of them.
        if (result.source?.sender?.clientRef is not SlotSelecter sender || result.source.target?.clientRef is not SlotSelecter target)
            return;
        foreach (var fx in list.fxList)
        {
            if (fx.loadedTemplate is not { } template)
                continue;
            var place = fx.target == SkillEffectFxTarget.launcher ? sender : target;
            var made = template.Create();
            (place.unitOnSpot.IsAlive() ? place.unitOnSpot.GetFxAttachNodes(FxLayerEnum.MiddleFront) : place.owner).Add(made);
            // The unit at `place` only carries the visual; `Init` takes the unit with the effect
            // from the result.
            made.Need<SkillEffectFx>().Init(sender.unitOnSpot, place.unitOnSpot, result);
        }
    }
}
