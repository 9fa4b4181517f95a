/*
 * Decides whether a skill button can be used, shows the reason if not, and handles the press.
 * SetSkill reads the unit's skills into a set of flags, ApplyInterractable turns the flags into
 * colours, cover, number and icons, and OnClick checks the same flags to choose between a message
 * and a selection. The flags are a snapshot, so SetSkill has to be called again when cooldowns,
 * locks or energy change. A successful press selects the button and then raises OnButtonClick.
 */
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using SkillEffectData = Tarnwick.Records.SkillEffectData;

namespace Tarnwick.Main.Battle;

/// A skill of the acting unit. It shows whether the skill can be used, and a press explains most reasons why not. A long press shows the
/// card of the skill.
public sealed partial class HudPlayerActionbutton : Component
{
    const SkillType basicActions = SkillType.ActionA | SkillType.ActionB | SkillType.ActionC | SkillType.ActionD | SkillType.ActionE;
    public const SkillType Passives = SkillType.Passive1 | SkillType.Passive2 | SkillType.PassiveFamily;

    bool selected;
    bool hasSkill;
    bool skillLocked;
    /// <summary>
    /// SetSkill overwrites this whenever the unit is not null, so a value from SetInteractable
    /// lasts until then at most.
    /// </summary>
    bool interactable = true;
    bool notarget;
    bool skillInCooldown;
    bool ultimateNotReady = true;
    /// <summary>
    /// Makes OnClick ignore presses without changing the look of the button.
    /// </summary>
    bool preventPress;
    /// <summary>
    /// While set, Show does nothing. Setting it does not hide a button that is already shown.
    /// </summary>
    bool autoBattleActive;
    /// <summary>
    /// Capped at the skill's full cooldown, so the covered share cannot exceed 1.
    /// </summary>
    int cdRemainingTurns;
    /// <summary>
    /// The effect that blocks the skill. It gives the small icon in the corner and the name in the
    /// message.
    /// </summary>
    SkillEffect? lockingEffect;

    public event Action? OnButtonClick;

    public bool IsPassiveAction() => (skillType & Passives) != 0;

    public bool IsBasicAction() => (skillType & basicActions) != 0;

    public void SetPreventPress(bool value) => preventPress = value;

    public void SetAutoBattleActive(bool value) => autoBattleActive = value;

    public void SetInteractable(bool value)
    {
        interactable = value;
        ApplyInterractable();
    }

    /// <summary>
    /// Changes the mark without raising OnButtonClick, so callers can select or deselect without
    /// starting an action.
    /// </summary>
    public void SetSelected(bool value)
    {
        selected = value;
        selectedNode.Active = value;
    }

    public void Show()
    {
        if (autoBattleActive)
            return;
        appearing.Show();
        ApplyInterractable();
        allowCardDisplay = true;
    }

    public void Hide()
    {
        appearing.Hide();
        ApplyInterractable();
        allowCardDisplay = false;
    }

    /// <summary>
    /// Reads the state of the unit's skill into the flags and refreshes the look. Null clears the
    /// flags and hides the button. If several types of the button have a skill, the flags come from
    /// the last one found, while the picture comes from the first with an icon reference.
    /// </summary>
    public void SetSkill(BattleLib.Unit? unit)
    {
        // The cards belong to the previous unit or state and are added anew in the loop below.
        ForgetCards();
        hasSkill = false;
        skillLocked = false;
        skillInCooldown = false;
        ultimateNotReady = false;
        notarget = false;
        lockingEffect = null;
        if (unit == null)
        {
            ready.Active = false;
            Hide();
            return;
        }
        AssetReference? picture = null;
        foreach (var type in Enum.GetValues<SkillType>())
        {
            // The button may combine several types as bits, so each enum value is tested against
            // the mask.
            if (type == SkillType.None || (skillType & type) == 0)
                continue;
            var skill = unit.GetSkillFromType(type);
            AddCard(unit, type, skill);
            if (skill == null)
                continue;
            hasSkill = true;
            lockingEffect = unit.GetEffectLockingSkill(type);
            skillLocked = lockingEffect != null;
            notarget = HasNoTarget(unit, skill);
            interactable = !notarget;
            cdRemainingTurns = Math.Min(skill.currentCooldownValue, skill.cooldown);
            skillInCooldown = cdRemainingTurns > 0;
            // With 2 of 3 turns left, two thirds of the icon are dark. The division is sound
            // because a positive capped value means that the cooldown is positive too.
            if (skillInCooldown)
                Cover((float)cdRemainingTurns / skill.cooldown);
            if (type == SkillType.Ultimate)
            {
                var usable = unit.CanUseSkill(type);
                // Missing energy counts as the reason only if the unit could use the ultimate
                // otherwise. If it could not, interactable is false and a press is ignored without
                // a message.
                ultimateNotReady = usable && !unit.player.IsUltimateSkillReady();
                interactable = usable;
                ready.Active = skillType == SkillType.Ultimate && usable && !ultimateNotReady;
            }
            picture ??= (skill.clientRef as SkillData)?.iconRef;
        }
        // Keeps a passive skill from being disabled by the target check, because nobody has to
        // choose a target for it.
        if (hasSkill && (skillType & SkillType.Passive1) != 0)
            interactable = true;
        if (!hasSkill)
        {
            interactable = false;
            // The loop sets the glow only when it finds an ultimate, so a glow left from an
            // earlier unit must be put out here.
            ready.Active = false;
        }
        if (Assets.IsKnown(picture))
            skillImage.Name = picture!.Key;
        // An unknown picture leaves the old name in place, so the image is hidden to keep the
        // previous skill's icon from showing.
        skillImage.owner.Active = hasSkill && Assets.IsKnown(picture);
        noSkillNode.Active = !hasSkill;
        lockNode.Active = skillLocked || notarget;
        ApplyInterractable();
        Show();
    }

    /// True for a skill on allies if there is no other ally.
    static bool HasNoTarget(BattleLib.Unit unit, Skill skill) =>
        skill.GetSkillTargetSideNoDefault() == UnitActionTargetSide.Self
        && skill.IsFlagSet(SkillInfoFlags.CannotTargetSelf)
        && !unit
            .player.GetUnitSlots()
            .Any(s =>
                s.unit == null
                    ? skill.IsFlagSet(SkillInfoFlags.CanTargetEmptySlot)
                    : s.unit != unit && s.unit.IsDead() == skill.IsFlagSet(SkillInfoFlags.CanTargetDeadUnits)
            );

    /// The unit can use the skill now.
    bool IsPossible => interactable && !skillLocked && hasSkill && !skillInCooldown && !ultimateNotReady;

    /// <summary>
    /// Brings the look in line with the flags. It has to run after any change to them.
    /// </summary>
    void ApplyInterractable()
    {
        // A skill that has become impossible loses its selection, and no event is raised for that.
        if (!IsPossible && selected)
            SetSelected(false);
        outerImage.color = IsPossible || !hasSkill ? Color.White : outerColorLocked;
        // Passive skills are not darkened for being disabled, but a lock still darkens them. A
        // full cover replaces the share that SetSkill set for the cooldown.
        var covered = hasSkill && (!interactable && !IsPassiveAction() || skillLocked || ultimateNotReady);
        if (covered)
            Cover(1);
        coolDownMask.Active = covered || hasSkill && skillInCooldown;
        // A lock hides the number of turns, because the lock is then the more important reason.
        coolDownText.owner.Active = skillInCooldown && !skillLocked;
        if (skillInCooldown)
            coolDownText.text = cdRemainingTurns.ToString();
        // Null hides the small icon, which also happens if the locking effect has no icon.
        lockingSkillIcon.SetSkillIconConfig(skillLocked && lockingEffect != null ? new(lockingEffect) : null);
    }

    public void OnClick()
    {
        if (preventPress || !interactable || selected)
            return;
        // One message is shown for each press. If several reasons apply, the first in this order
        // wins: energy, cooldown, lock, target.
        if (ultimateNotReady)
            PopupManager.NotifyUserLoca("ULTIMATE_NOT_READY");
        else if (skillInCooldown)
            PopupManager.NotifyUserLoca("SKILL_IN_COOLDOWN", cdRemainingTurns.ToString());
        else if (skillLocked)
        {
            var name = (lockingEffect?.skillEffectData?.clientRef as SkillEffectData)?.nameLoca is { Length: > 0 } key
                ? TextProvider.GetText(key)
                : "";
            if (name.Length > 0)
                PopupManager.NotifyUserLoca("SKILL_IS_LOCKED_WITH_NAME", name);
            else
                PopupManager.NotifyUserLoca("SKILL_IS_LOCKED");
        }
        else if (notarget)
            PopupManager.NotifyUserLoca("SKILL_HAS_NO_TARGET");
        // A habit works by itself and cannot be chosen.
        else if (!IsPassiveAction())
        {
            SoundManager.instance.PlayGenericButtonSound(GenericButtonSfxEnum.Select);
            // The button is selected before the event, so listeners already see the new state, and
            // a further press is ignored.
            SetSelected(true);
            OnButtonClick?.Invoke();
        }
    }
}
