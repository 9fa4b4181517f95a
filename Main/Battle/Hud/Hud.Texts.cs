/*
 * Shows damage, heals and short messages on units, and pays ultimate energy for deaths. Events of
 * a unit arrive in the OnUnit methods. Hits and heals go through Collect, which keeps one open
 * text per unit until the last hit, while messages go through Say and are complete at once. At the
 * end of a turn or an assist, FinishAllTextDisplays closes what is still open, so that no text
 * waits for a hit that never comes.
 */
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using SkillEffectData = Tarnwick.Records.SkillEffectData;

namespace Tarnwick.Main.Battle;

/// Words and numbers on units.
public sealed partial class Hud
{
    static readonly Color poison = Color.Hex("#C58BFF");
    static readonly Color burn = Color.Hex("#FF9A4A");
    static readonly Color heal = Color.Hex("#8EDD7C");
    static readonly Color bad = Color.Hex("#FF9DB6");

    static readonly HudUnitTextDamageFont[] damageFonts =
    [
        new(0, 54, Skin.Honey),
        new(400, 66, Skin.Honey),
        new(1000, 80, Skin.Honey),
        new(4000, 96, Skin.Ember),
    ];

    /// The second one is for harmful effects.
    static readonly HudUnitTextDamageFont[] wordFonts = [new(0, 40, Skin.Cream), new(int.MaxValue, 40, bad)];

    // Texts that still add up the hits or heals of one skill.
    readonly Dictionary<Unit, HudUnitText> hudUnitTextDamageList = [];
    readonly Dictionary<Unit, HudUnitText> hudUnitTextHealList = [];

    HudUnitText NewText(Unit unit, HudUnitTextDamageFont[] fonts, bool isWord = false)
    {
        // Earlier texts move before the new one is added, so it is not asked to make room for
        // itself.
        foreach (var earlier in textLayer.Children)
            earlier.Get<HudUnitText>()?.MakeRoomFor(unit, isWord);
        var text = new HudUnitText(this, unit, fonts, isWord);
        textLayer.Add(text.Build());
        return text;
    }

    /// <summary>
    /// Gathers the hits of one skill in one text. With hits of 120, 80 and a last one of 50, the
    /// first creates the text, the second reuses it, and the third also drops it from the
    /// dictionary, so the next skill starts a new one.
    /// </summary>
    static void Collect(Dictionary<Unit, HudUnitText> texts, Unit unit, UnitDamageInfo info, Func<HudUnitText> create)
    {
        // A text can be destroyed before its last hit. It is then replaced instead of being
        // written to.
        if (!texts.TryGetValue(unit, out var text) || !text.IsAlive())
            texts[unit] = text = create();
        // The cast cuts off the fraction: 12.9 counts as 12.
        text.SetValue((int)info.damage);
        text.SetLastHit(info.isLastHit);
        text.PlayNewHit();
        if (info.isLastHit)
            texts.Remove(unit);
    }

    static HudUnitTextDamageFont[] FontsOf(SkillEffectType type) =>
        type switch
        {
            SkillEffectType.Burn => [new(0, 54, burn)],
            SkillEffectType.Poison => [new(0, 54, poison)],
            _ => damageFonts,
        };

    public void OnUnitReceiveDamage(Unit unit, UnitDamageInfo info, bool absorbed)
    {
        // The fonts matter only if a new text is created. Later hits keep those of the first.
        Collect(hudUnitTextDamageList, unit, info, () => NewText(unit, FontsOf(info.skillEffectType)));
        if (info.isLastHit)
            PayForDeath(unit);
        // A camera with shakeOnSmallHit shakes at each hit, others only at strong ones.
        if (Controller.GetPlayerCamera() is { } camera && (camera.shakeOnSmallHit || info.strength == UnitDamageInfo.DamageStrength.STRONG))
            camera.StartShake();
    }

    /// <summary>
    /// Does nothing for a unit that still stands. A fallen unit of the player's side gives the
    /// amount per death, another one the amount per kill.
    /// </summary>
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

    public void OnUnitReceiveHeal(Unit unit, UnitDamageInfo info) =>
        Collect(hudUnitTextHealList, unit, info, () => NewText(unit, [new(0, 54, heal)]));

    void Say(string text, SkillEffect? about, int font = 0, bool toSender = false)
    {
        // The library knows only a clientRef, which here is the slot. Nothing is said if the slot
        // is empty or its unit is gone.
        if ((toSender ? about?.sender : about?.target)?.clientRef is not SlotSelecter { unitOnSpot: { } unit } || !unit.IsAlive())
            return;
        var words = NewText(unit, wordFonts, true);
        words.SetText(text, font);
        // A word gets no further hits, so it is finished at once.
        words.SetLastHit(true);
    }

    /// <summary>
    /// Leads from the library's effect to the game's own record, or to null if any link is missing
    /// or of another type.
    /// </summary>
    static SkillEffectData? RecordOf(SkillEffect? effect) => effect?.skillEffectData?.clientRef as SkillEffectData;

    public void OnUnitFailSkill(SkillEffect? cause, bool byResistance)
    {
        // The text is chosen in three steps: the configured message for a resistance, then the
        // text of the effect's record, then "MISS".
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
        // Effects without a text stay silent, and so do the categories Passive and Other even if
        // they have one.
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

    /// <summary>
    /// Closes the texts of all units, not just those of the one whose turn ended.
    /// </summary>
    void OnTurnEvent(Unit unit) => FinishAllTextDisplays();

    /// Called after the last hit.
    public void FinishAllTextDisplays()
    {
        foreach (var (unit, text) in hudUnitTextDamageList)
        {
            // Only units whose last hit was never reported are still listed. The others were paid
            // in OnUnitReceiveDamage, so no death counts twice here.
            if (unit.IsAlive())
                PayForDeath(unit);
            if (text.IsAlive())
                text.SetLastHit(true);
            // The life bar also waits for a last hit and has to be released like the text.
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
