using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using SkillEffectData = Tarnwick.Records.SkillEffectData;

namespace Tarnwick.Main.Battle;

/// The words and numbers that rise over units.
public sealed partial class Hud
{
    public required Func<SceneObject> damageTextTemplate;
    public required Func<SceneObject> poisonTextTemplate;
    public required Func<SceneObject> burnTextTemplate;
    public required Func<SceneObject> healTextTemplate;
    public required Func<SceneObject> skillTextTemplate;

    /// Still collecting the hits of one skill.
    readonly Dictionary<Unit, HudUnitText> hudUnitTextDamageList = [],
        hudUnitTextHealList = [];

    HudUnitText NewText(Func<SceneObject> template, Unit unit)
    {
        var made = template();
        textLayer.Add(made);
        var text = made.Need<HudUnitText>();
        text.Init(this, unit);
        return text;
    }

    void Collect(Dictionary<Unit, HudUnitText> texts, Func<SceneObject> template, Unit unit, UnitDamageInfo info)
    {
        if (!texts.TryGetValue(unit, out var text) || !text.IsAlive())
            texts[unit] = text = NewText(template, unit);
        text.SetValue((int)info.damage);
        text.SetLastHit(info.isLastHit);
        text.PlayNewHit();
        if (info.isLastHit)
            texts.Remove(unit);
    }

    Func<SceneObject> DamageTextOf(SkillEffectType type) =>
        type switch
        {
            SkillEffectType.Burn => burnTextTemplate,
            SkillEffectType.Poison => poisonTextTemplate,
            _ => damageTextTemplate,
        };

    public void OnUnitReceiveDamage(Unit unit, UnitDamageInfo info, bool absorbed)
    {
        Collect(hudUnitTextDamageList, DamageTextOf(info.skillEffectType), unit, info);
        if (info.isLastHit)
            PayForDeath(unit);
        if (Controller.GetPlayerCamera() is { } camera && (camera.shakeOnSmallHit || info.strength == UnitDamageInfo.DamageStrength.STRONG))
            camera.StartShake();
    }

    void PayForDeath(Unit unit)
    {
        if (unit.IsVisuallyDead())
            AddUltimateSkillEnergy(
                unit.Controller == Controller.GetController()
                    ? GameConstants.ultimateSkillPointPerDeath
                    : GameConstants.ultimateSkillPointPerKill,
                unit
            );
    }

    public void OnUnitReceiveHeal(Unit unit, UnitDamageInfo info) => Collect(hudUnitTextHealList, healTextTemplate, unit, info);

    void Say(string text, SkillEffect? about, int font = 0, bool toSender = false)
    {
        if ((toSender ? about?.sender : about?.target)?.clientRef is not SlotSelecter { unitOnSpot: { } unit } || !unit.IsAlive())
            return;
        foreach (var earlier in textLayer.Children)
            earlier.Get<HudUnitText>()?.MakeRoomFor(unit);
        var words = NewText(skillTextTemplate, unit);
        words.SetText(text, font);
        words.SetLastHit(true);
    }

    static SkillEffectData? RecordOf(SkillEffect? effect) => effect?.skillEffectData?.clientRef as SkillEffectData;

    public void OnUnitFailSkill(SkillEffect? cause, bool byResistance)
    {
        var key = byResistance ? GameDataManager.Current?.defaultBattleConfig?.messageOnResistance ?? "" : "";
        if (key.Length == 0)
            key = RecordOf(cause)?.textValue ?? "";
        Say(TextProvider.GetText(key.Length > 0 ? key : "MISS"), cause);
    }

    public void OnUnitHadForcedSkill(SkillEffect cause)
    {
        if (RecordOf(cause) is { textValue.Length: > 0 } record)
            Say(TextProvider.GetText(record.textValue), cause);
    }

    public void OnUnitReceiveSkill(Unit unit, SkillEffect? effect)
    {
        if (
            RecordOf(effect) is not { ingameText.Length: > 0 } record
            || record.category is SkillEffectCategory.Passive or SkillEffectCategory.Other
        )
            return;
        Say(
            TextProvider.GetText(record.ingameText),
            effect,
            record.category == SkillEffectCategory.Debuff ? 1 : 0,
            record.ingameTextTarget == SkillEffectFxTarget.launcher
        );
    }

    void OnTurnEvent(Unit unit) => FinishAllTextDisplays();

    /// No more hits will come.
    public void FinishAllTextDisplays()
    {
        foreach (var (unit, text) in hudUnitTextDamageList)
        {
            if (unit.IsAlive())
                PayForDeath(unit);
            if (text.IsAlive())
                text.SetLastHit(true);
            if (unitToLifeBarMap.TryGetValue(unit, out var bar))
                bar.ForceLastHit();
        }
        foreach (var text in hudUnitTextHealList.Values)
            if (text.IsAlive())
                text.SetLastHit(true);
        hudUnitTextDamageList.Clear();
        hudUnitTextHealList.Clear();
    }
}
