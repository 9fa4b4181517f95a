/*
 * Shows a lasting effect as a small icon with its remaining turns. HudSkillIconConfig pairs the
 * effect with the number of turns last seen, and HudSkillIcon draws such a pair or hides itself.
 * Build has to come before SetSkillIconConfig, which switches the object that Build makes.
 */
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using SkillEffectData = Tarnwick.Records.SkillEffectData;

namespace Tarnwick.Main.Battle;

/// The icon of a lasting effect and its remaining turns.
public sealed class HudSkillIconConfig(SkillEffect skillEffect)
{
    public readonly SkillEffect skillEffect = skillEffect;
    /// <summary>
    /// A copy of the turns, so that UpdateValues can tell when the effect's own number has moved
    /// on.
    /// </summary>
    public int duration = skillEffect.remainingTurn;

    /// Null for effects without an icon.
    public AssetReference? IconRef =>
        (skillEffect.skillEffectData?.clientRef as SkillEffectData)?.iconRef is { } icon && Assets.IsKnown(icon) ? icon : null;

    /// Returns whether the turns have changed.
    public bool UpdateValues()
    {
        if (skillEffect.remainingTurn == duration)
            return false;
        duration = skillEffect.remainingTurn;
        return true;
    }
}

public sealed class HudSkillIcon(float size) : Component
{
    /// Effects with more turns are permanent.
    const int longest = 99;

    readonly Piece icon = new("") { raycastTarget = false, preserveAspect = true };
    readonly Label turnText = Skin.Words("", size * 0.56f, wrap: false, align: HorizontalAlignment.Right);
    HudSkillIconConfig? config;

    public void SetSkillIconConfig(HudSkillIconConfig? value)
    {
        config = value;
        // Null and an effect without a known icon both hide the whole object, so a caller can pass
        // null to empty a place.
        owner.Active = value?.IconRef != null;
        if (value?.IconRef is not { } reference)
            return;
        icon.Name = reference.Key;
        // With 99 turns the number is still shown, with 100 the icon stands alone.
        turnText.owner.Active = value.duration <= longest;
        turnText.text = value.duration.ToString();
    }

    public SceneObject Build() =>
        new("Effect", Skin.Middle(size, size), this)
        {
            new SceneObject("Icon", RectTransform.Fill(), icon),
            new SceneObject("Turns", RectTransform.At(Anchor.LowerRight, 4, -6, size, size * 0.6f), turnText),
        };
}
