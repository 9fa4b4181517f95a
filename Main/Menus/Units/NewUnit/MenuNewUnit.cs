using System.Collections;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Core;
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

    public override bool IsReadyForDisplay => !Pieces.AreComing;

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
        }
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
        var skill = icon.GetSkillDatas()[^1]!;
        PopupManager.OpenPopup(
            new SkillCardPopupData(
                SceneType.MENU,
                ScreenType.SKILL_CARD_POPUP,
                new SkillCardData(skill, icon.GetLevel(), -1, icon.GetSkillType()),
                UnitStatsHelpers.GetTextOfSkill(UnitStatsHelpers.GetSkillModel(icon.GetSkillType(), skill))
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
            Skin.Middle(700, 200, 330, 120),
            new Row { spacing = 10, childAlignment = Anchor.UpperCenter }
        );
        menu = new() { unitTemple = UnitTemple.Create(), skillsContainer = skills };
        return new("New hero", RectTransform.Fill(), menu)
        {
            new SceneObject("Backdrop", RectTransform.Fill(), new Piece("backdrop")),
            menu.unitTemple.owner,
            new SceneObject("Paper", Skin.Middle(800, 270, 330, 116), new Piece("panel-page") { raycastTarget = false }),
            skills,
            Skin.Button("BUTTON_OK", Tone.Green, () => menu.Back(), Skin.Middle(380, 112, 330, 340), 54),
        };
    }
}

/// The pedestal on which a new hero stands, in the light of its rarity.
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
    public required Label unitTitle,
        unitName;
    public required ClassTraitList classTraitList;
    public required Piece rarityLight;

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
    }

    public void TriggerUnitAnimator(string trigger) => unitViewer.Viewer?.TriggerAnimator(trigger);

    public static UnitTemple Create()
    {
        Label title = Skin.Words("", 40, Skin.Honey, wrap: false, smallest: 28, align: HorizontalAlignment.Left),
            name = Skin.Words("", 92, wrap: false, smallest: 28, align: HorizontalAlignment.Left);
        var glow = new Piece("glow") { raycastTarget = false };
        var temple = new UnitTemple
        {
            unitViewer = new(),
            unitTitle = title,
            unitName = name,
            rarityLight = glow,
            classTraitList = null!,
        };
        var signs = ClassTraitList.Create(Skin.Middle(760, 60, 330, -66), 54, true, out var list);
        temple.classTraitList = list;
        var figure = UnitViewerImage.Create(Skin.Middle(520, 500, -360, 60), out var viewer);
        temple.unitViewer.viewer = viewer;
        return new SceneObject("Temple", RectTransform.Fill())
        {
            new SceneObject("Rays", Skin.Middle(1300, 1300, -360, 0), new Piece("rays") { raycastTarget = false }, new SlowTurn()),
            new SceneObject("Light", Skin.Middle(1000, 1000, -360, 0), glow),
            Skin.Art("podium", Skin.Middle(600, 178, -360, 290)),
            figure,
            new SceneObject("Name", Skin.Middle(780, 110, 330, -220), name),
            new SceneObject("Title", Skin.Middle(780, 54, 330, -140), title),
            signs,
        }.Add(temple);
    }
}
