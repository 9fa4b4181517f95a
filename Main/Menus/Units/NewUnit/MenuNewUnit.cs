using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

/// Somebody has joined: who it is and what it will be able to do one day.
public sealed class MenuNewUnit : BaseMenu
{
    public required UnitTemple unitTemple;
    public required SceneObject skillsContainer;

    /// Runs when the screen goes, however it goes.
    Action? onNewUnitClosedCallback;

    public MenuNewUnit() => disableDuringLoading = false;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var record = (NewUnitMenuData)navigationData;
        onNewUnitClosedCallback += record.onNewUnitClosedCallback;
        InitUnitUi(record.unitData);
    }

    /// Each skill at its best.
    public void InitUnitUi(PlayableUnitData hero)
    {
        unitTemple.InitUnit(hero);
        foreach (var (type, skills, _) in SkillLook.SlotsOf(hero))
        {
            if (SkillSlots.Passive(type) >= 0 || skills[^1] is not { } skill)
                continue;
            var icon = UnitDetailSkill.Create(150, ShowUnitSkillDetails);
            skillsContainer.Add(icon.owner);
            icon.Init(skills, skills.Count, type);
            icon.UpdateUI();
            // How often it grows is a matter for later.
            icon.levelText.text = UnitStatsHelpers.GetTextOfSkill(UnitStatsHelpers.GetSkillModel(type, skill));
        }
        // All in one row, however many there are.
        skillsContainer.localScale = new(Math.Min(1, 3f / skillsContainer.Children.Count));
        StartRoutine(Enter());
    }

    IEnumerator Enter()
    {
        yield return Wait.For(() => unitTemple.IsThere);
        yield return Wait.Seconds(0.2f);
        unitTemple.TriggerUnitAnimator("StartAction");
    }

    static void ShowUnitSkillDetails(UnitDetailSkill icon)
    {
        var skill = icon.SkillDatas[^1]!;
        PopupManager.OpenPopup(
            new SkillCardPopupData(
                SceneType.MENU,
                ScreenType.SKILL_CARD_POPUP,
                new SkillCardData(skill, icon.Level, -1, icon.SkillType),
                UnitStatsHelpers.GetTextOfSkill(UnitStatsHelpers.GetSkillModel(icon.SkillType, skill))
            )
        );
    }

    protected override void OnDestroy() => onNewUnitClosedCallback?.Invoke();

    [Template("menu/NEW_UNIT")]
    static SceneObject Create()
    {
        MenuNewUnit menu = null!;
        var skills = new SceneObject(
            "Skills",
            Skin.Middle(500, 222, 466, 148),
            new Row { spacing = 10, childAlignment = Anchor.UpperCenter }
        );
        menu = new() { unitTemple = UnitTemple.Create(rise: 54), skillsContainer = skills };
        return new("New hero", RectTransform.Fill(), menu)
        {
            new SceneObject("Backdrop", RectTransform.Fill(), new Piece("backdrop")),
            menu.unitTemple.owner,
            new SceneObject("Paper", Skin.Middle(556, 296, 466, 142), new Piece("panel-page") { raycastTarget = false }),
            skills,
            Skin.Button("BUTTON_OK", Tone.Green, () => menu.Back(), Skin.Middle(540, 116, 466, 368), 64),
        };
    }
}

/// The storybook out of which a hero steps, in the light of its rarity.
public sealed class UnitTemple : Component
{
    /// By `Rarity`.
    static readonly Color[] light =
    [
        Color.Hex("#A9B4C6"),
        Color.Hex("#5DBB63"),
        Color.Hex("#4C9BF5"),
        Color.Hex("#A65BEA"),
        Color.Hex("#FFB52E"),
    ];

    public required UnitViewerSimple unitViewer;
    public required Label unitTitle;
    public required Label unitName;
    public required ClassTraitList classTraitList;
    public required Piece rarityLight;

    /// One for common to five for mythic.
    public required SceneObject rarityPips;

    public bool IsThere => unitViewer.Viewer?.IsVisualLoaded() != false;

    public void InitUnit(PlayableUnitData hero)
    {
        (unitTitle.text, unitName.text) = (TextProvider.GetText(hero.titleLoca), TextProvider.GetText(hero.firstNameLoca));
        if (Assets.IsKnown(hero.prefabAssetReference))
        {
            unitViewer.Init(hero, null, 1, hero.unitDetailScaleModifier * 1.2f, 0, true);
            unitViewer.Viewer!.SetOnClickCallback(_ => TriggerUnitAnimator("HitSmall"));
        }
        else
            NullCheck.SetActive(unitViewer.Viewer, false);
        classTraitList.Set(hero, -1, -1);
        rarityLight.color = light[(int)hero.rarity];
        for (var rank = rarityPips.Children.Count; rank <= (int)hero.rarity; rank++)
            rarityPips.Add(Skin.Art("rarity-pip", Skin.Middle(60, 60)));
    }

    public void TriggerUnitAnimator(string trigger) => unitViewer.Viewer?.TriggerAnimator(trigger);

    /// <param name="rise">how much higher than in the middle the words stand</param>
    public static UnitTemple Create(float rise = 0)
    {
        Label title = Skin.Words("", 46, Color.Hex("#FFE081"), wrap: false, smallest: 28, align: HorizontalAlignment.Left),
            name = Skin.Words("", 130, wrap: false, smallest: 40, align: HorizontalAlignment.Left);
        var glow = new Piece("glow") { raycastTarget = false };
        var pips = new SceneObject(
            "Rarity",
            Skin.Middle(540, 62, 466, -283 - rise),
            new Row { spacing = 0, childAlignment = Anchor.MiddleLeft }
        );
        var signs = ClassTraitList.Create(Skin.Middle(540, 60, 466, -rise), 46, true, out var list);
        var figure = UnitViewerImage.Create(Skin.Middle(550, 550, -338, 50), out var viewer);
        var temple = new UnitTemple
        {
            unitViewer = new() { viewer = viewer },
            unitTitle = title,
            unitName = name,
            rarityLight = glow,
            rarityPips = pips,
            classTraitList = list,
        };
        return new SceneObject("Temple", RectTransform.Fill())
        {
            new SceneObject("Rays", Skin.Middle(1700, 1700, -330, -10), new Piece("rays") { raycastTarget = false }, new SlowTurn()),
            new SceneObject("Light", Skin.Middle(1000, 1000, -330, -20), glow),
            Storybook.Create(figure),
            pips,
            new SceneObject("Name", Skin.Middle(540, 150, 466, -176 - rise), name),
            new SceneObject("Title", Skin.Middle(540, 60, 466, -74 - rise), title),
            signs,
        }.Add(temple);
    }
}
