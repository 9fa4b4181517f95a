/*
 * Holds the arguments with which the skill popups and the details popup are opened. The classes
 * hand scene and screen to NavigationLayerData and keep the rest in readonly fields, so a place
 * that is opened again brings the same arguments. A list is kept by reference, so a caller that
 * changes it later changes it here too.
 */
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// A skill at one tier. An unlock level of −1 means that the hero has it.
public sealed record SkillCardData(SkillData skill, int tier, int unlockLevel, SkillType skillType);

public sealed class SkillCardPopupData(
    SceneType sceneType,
    ScreenType screenType,
    string skillTypeText,
    PlayableUnitData? playableUnitData,
    List<SkillCardData> skillCardDatas
) : NavigationLayerData(sceneType, screenType)
{
    public readonly string skillTypeText = skillTypeText;
    public readonly PlayableUnitData? playableUnitData = playableUnitData;
    public readonly List<SkillCardData> skillCardDatas = skillCardDatas;

    /// <summary>
    /// For a single skill: wraps the card in a list of one and leaves playableUnitData null, so
    /// code that reads that field must allow for null.
    /// </summary>
    public SkillCardPopupData(SceneType sceneType, ScreenType screenType, SkillCardData card, string skillTypeText)
        : this(sceneType, screenType, skillTypeText, null, [card]) { }
}

public sealed class SkillListPopupData(PlayableUnitData unitData, int unitLevel)
    : NavigationLayerData(SceneType.MENU, ScreenType.SKILL_LIST_POPUP)
{
    public readonly PlayableUnitData unitData = unitData;
    public readonly int unitLevel = unitLevel;
}

/// <summary>
/// The portrait and the skill of the previous tier may both be null, which whatever shows them has
/// to handle.
/// </summary>
public sealed class SkillUpPopupData(SkillData skill, int tier, SkillType skillType, Sprite? portraitSprite, SkillData? previousTierSkill)
    : NavigationLayerData(SceneType.MENU, ScreenType.SKILL_UP_POPUP)
{
    public readonly SkillData skill = skill;
    public readonly int tier = tier;
    public readonly SkillType skillType = skillType;
    public readonly Sprite? portraitSprite = portraitSprite;
    public readonly SkillData? previousTierSkill = previousTierSkill;
}

public sealed class MoreDetailsPopupData(PlayableUnitData unitData, PlayableUnitConfig? unitConfig)
    : NavigationLayerData(SceneType.MENU, ScreenType.MORE_DETAILS_POPUP)
{
    public readonly PlayableUnitData unitData = unitData;
    public readonly PlayableUnitConfig? unitConfig = unitConfig;
}
