/*
 * Presents a new hero in a UnitTemple with a row of its skills below and an OK button. Init stores
 * the closing callback and hands the hero to InitUnitUi, which fills the temple and the row and
 * starts Enter. Enter plays the hero's entrance once its visual has loaded, and a press on a skill
 * opens a popup for it.
 */
using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Units;

/// Introduces a new hero with its skills at their highest level.
public sealed class MenuNewUnit : BaseMenu
{
    readonly UnitTemple unitTemple = UnitTemple.Create(rise: 54);
    /// <summary>
    /// Three icons of 150 with gaps of 10 take 470 of the 500; four take 630 and are scaled by 3/4
    /// to about 473. With no icon the division gives infinity, and Min keeps the scale at 1.
    /// </summary>
    readonly SceneObject skillsContainer = new(
        "Skills",
        Skin.Middle(500, 222, 466, 148),
        new Row { spacing = 10, childAlignment = Anchor.UpperCenter }
    );

    /// Called when the screen is destroyed.
    Action? onNewUnitClosedCallback;

    public MenuNewUnit() => disableDuringLoading = false;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var record = (NewUnitMenuData)navigationData;
        onNewUnitClosedCallback += record.onNewUnitClosedCallback;
        InitUnitUi(record.unitData);
    }

    public void InitUnitUi(PlayableUnitData hero)
    {
        unitTemple.InitUnit(hero);
        foreach (var (type, skills, _) in SkillLook.SlotsOf(hero))
        {
            // Passive skills and slots whose first skill is missing get no icon.
            if (SkillSlots.Passive(type) >= 0 || skills[0] is not { } skill)
                continue;
            var icon = UnitDetailSkill.Create(150, ShowUnitSkillDetails);
            skillsContainer.Add(icon.owner);
            // The number of skills serves as the level, so the icon stands at the highest one;
            // ShowUnitSkillDetails likewise takes the last entry.
            icon.Init(skills, skills.Count, type);
            icon.UpdateUI();
            // The kind of the skill in the place of its level.
            icon.levelText.text = UnitStatsHelpers.GetTextOfSkill(UnitStatsHelpers.GetSkillModel(type, skill));
        }
        // Shrinks the row to fit its place.
        skillsContainer.localScale = new(Math.Min(1, 3f / skillsContainer.Children.Count));
        StartRoutine(Enter(hero.newUnitScreenAnimationTrigger));
    }

    IEnumerator Enter(string trigger)
    {
        yield return Wait.For(() => unitTemple.IsThere);
        yield return Wait.Seconds(0.2f);
        unitTemple.TriggerUnitAnimator(trigger);
    }

    static void ShowUnitSkillDetails(UnitDetailSkill icon)
    {
        var skill = icon.SkillDatas[^1]!;
        Navigation.OpenPopup(
            new SkillCardPopupData(
                SceneType.MENU,
                ScreenType.SKILL_CARD_POPUP,
                new SkillCardData(skill, icon.Level, -1, icon.SkillType),
                UnitStatsHelpers.GetTextOfSkill(UnitStatsHelpers.GetSkillModel(icon.SkillType, skill))
            )
        );
    }

    /// <summary>
    /// Tied to the end of the screen and not to the OK button, so that it runs whichever way the
    /// screen is closed.
    /// </summary>
    protected override void OnDestroy() => onNewUnitClosedCallback?.Invoke();

    [Template("menu/NEW_UNIT")]
    static SceneObject Create()
    {
        var menu = new MenuNewUnit();
        var ok = Skin.Button("BUTTON_OK", Tone.Green, menu.Back, Skin.Middle(540, 116, 466, 368), 64);
        ok.Need<Button>().isMain = true;
        return new("New hero", RectTransform.Fill(), menu)
        {
            new SceneObject("Backdrop", RectTransform.Fill(), new Piece("backdrop")),
            menu.unitTemple.owner,
            new SceneObject("Paper", Skin.Middle(556, 296, 466, 142), new Piece("panel-page") { raycastTarget = false }),
            menu.skillsContainer,
            ok,
        };
    }
}
