using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Battle;

/// A long press on the button shows the cards of its skills.
public sealed partial class HudPlayerActionbutton : IPointerDown, IPointerUp
{
    const float longPressDuration = 1;

    readonly List<SkillCardData> skillCardDatas = [];
    PlayableUnitData? playable;
    float longPressTimer;

    /// With a key, which has already led the ring on to a target.
    bool isHeldByKey;
    bool allowCardDisplay;

    void ForgetCards()
    {
        skillCardDatas.Clear();
        (playable, longPressTimer) = (null, 0);
    }

    /// The card of an ultimate that the hero has not learned yet shows the required level.
    void AddCard(BattleLib.Unit unit, SkillType type, Skill? skill)
    {
        var config = (unit.clientRef as Unit)?.UnitConfig as PlayableUnitConfig;
        playable = config?.unitData;
        if (skill != null)
        {
            if (skill.clientRef is SkillData known)
                skillCardDatas.Add(new(known, config?.GetSkillLevel(type) ?? 1, -1, type));
        }
        else if (type == SkillType.Ultimate && playable?.GetUltimateSkill(1) is { } first)
            skillCardDatas.Add(new(first, 0, GameConstants.ultimateSkillUpgrading[0], type));
    }

    public void OnPointerDown(PointerEvent e) => BeginLongPress(false);

    /// On the chosen skill it leads to its targets again.
    void OnKey()
    {
        BeginLongPress(true);
        if (selected && interactable && !preventPress)
            OnButtonClick?.Invoke();
    }

    void BeginLongPress(bool byKey)
    {
        if (allowCardDisplay)
            (longPressTimer, isHeldByKey) = (longPressDuration, byKey);
    }

    public void OnPointerUp(PointerEvent e) => longPressTimer = 0;

    protected override void OnFrame()
    {
        if (isHeldByKey && !Focus.IsPressing)
            longPressTimer = 0;
        if (
            longPressTimer <= 0
            || skillCardDatas.Count == 0
            || !allowCardDisplay
            || autoBattleActive
            || !interactable && hasSkill && !IsPassiveAction()
        )
            return;
        longPressTimer -= Clock.UnscaledStep;
        if (longPressTimer > 0)
            return;
        // Whoever has read the card has not decided yet.
        if (isHeldByKey)
            Focus.Set(owner.Get<Button>());
        Navigation.OpenPopup(
            new SkillCardPopupData(SceneType.BATTLE, ScreenType.SKILL_CARD_POPUP, GetSkillTitle(), playable, [.. skillCardDatas])
        );
    }

    string GetSkillTitle() =>
        IsBasicAction()
            ? UnitStatsHelpers.IsSkillConsideredAsSupport(skillCardDatas[0].skill, skillType)
                ? "POPUP_SKILL_SUPPORT"
                : "POPUP_SKILL_ATTACK"
            : (skillType & SkillType.Ultimate) != 0
                ? "POPUP_SKILL_ULTIMATE"
                : IsPassiveAction()
                    ? "POPUP_SKILL_PASSIVE"
                    : "";
}
