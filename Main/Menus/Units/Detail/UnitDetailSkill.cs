/*
 * Draws one skill of a hero as a button with its image, and below it the name or, while locked,
 * the kind, then a line for the level. Create builds the scene objects, Init stores the skills by
 * level, and UpdateUI draws from them. The page sets Level and calls UpdateUI again when it
 * refreshes; a level of 0 or below means locked. A press hands the icon itself to the callback.
 */
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

/// A skill on the hero's page. A press shows its details.
public sealed class UnitDetailSkill : Component
{
    static readonly Color shade = Color.Hex("#8A80A8");

    readonly Piece background = new("skill-attack");
    readonly LoadedImage skillImage;
    readonly SceneObject lockIcon = new("Locked", RectTransform.Fill());
    readonly Label nameText = Skin.Print("", 20, smallest: 18);
    public readonly Label levelText = Skin.Sentence("", 20, smallest: 17);
    readonly Label lockedText = Skin.Sentence("", 20, smallest: 17);

    UnitDetailSkill(float size)
    {
        skillImage = LoadedImage.Create(RectTransform.At(0, size * 0.035f, size * 0.62f, size * 0.62f));
        // Must run before the name gets its own line height, which it would overwrite.
        foreach (var text in (ReadOnlySpan<Label>)[nameText, levelText, lockedText])
        {
            text.vertical = VerticalAlignment.Top;
            text.lineHeight = 1;
        }
        // Room for three lines.
        nameText.lineHeight = 0.86f;
    }

    public int Level { get; set; }
    public SkillType SkillType { get; private set; }
    public IReadOnlyList<SkillData?> SkillDatas { get; private set; } = [];

    public void Init(IReadOnlyList<SkillData?> skills, int level, SkillType type)
    {
        // An empty list is logged but stored; UpdateUI then leaves the icon as it is.
        if (skills.Count == 0)
            Log.Error("No skill set on this skill type!");
        SkillDatas = skills;
        Level = level;
        SkillType = type;
    }

    public void UpdateUI()
    {
        // Math.Clamp throws when its upper bound is 0, below the lower bound of 1, so an empty
        // list must stop here. One null entry stops the drawing too.
        if (SkillDatas.Count == 0 || SkillDatas.Contains(null))
            return;
        var locked = Level <= 0;
        // Entry 0 is level 1. With three skills, level -1 or 0 picks entry 0, level 2 entry 1, and
        // level 5 entry 2.
        var skill = SkillDatas[Math.Clamp(Level, 1, SkillDatas.Count) - 1]!;
        var model = UnitStatsHelpers.GetSkillModel(SkillType, skill);
        var kind = UnitStatsHelpers.GetTextOfSkill(model);
        // Name and kind share one place, so only one of them is active.
        lockIcon.Active = locked;
        lockedText.owner.Active = locked;
        nameText.owner.Active = !locked;
        nameText.text = TextProvider.GetText(skill.nameLoca);
        lockedText.text = kind;
        levelText.text =
            locked ? TextProvider.GetText("UNIT_DETAIL_SKILL_LOCKED", kind, UnitStatsHelpers.GetSkillUnlockLevel(SkillType).ToString())
            : SkillType == SkillType.PassiveFamily ? TextProvider.GetText("UNIT_SKILLTYPE_FAMILY_PASSIVE")
            : TextProvider.GetText("UNIT_DETAIL_LEVEL", kind, Level.ToString());
        // The model's number is the index into Colors, so the order there matters.
        levelText.color = lockedText.color = SkillLook.Colors[(int)model];
        background.Name = "skill-" + SkillLook.KindOf(SkillType, skill);
        skillImage.originalColor = locked ? shade : Color.White;
        // An icon that is already there gets its tint directly.
        if (skillImage.IsLoaded)
            skillImage.icon!.color = skillImage.originalColor.Value;
        skillImage.LoadIcon(skill.iconRef);
    }

    public static UnitDetailSkill Create(float width, Action<UnitDetailSkill> show)
    {
        // A width of 118 gives a button of 108 with 5 free on each side; from 122 up, the size
        // stays at 112.
        var size = Math.Min(112, width - 10);
        var skill = new UnitDetailSkill(size);
        return new SceneObject("Skill", Skin.Middle(width, 222))
        {
            new SceneObject(
                "Button",
                Skin.At((width - size) / 2, 0, size, size),
                skill.background,
                new Button(() => show(skill)),
                new GenericButtonSFX(GenericButtonSfxEnum.Open)
            )
            {
                skill.skillImage.owner,
                skill.lockIcon.With(
                    Skin.Art("skill-shade", RectTransform.Fill(size * 0.11f, size * 0.11f, size * 0.11f, size * 0.16f)),
                    Skin.Art("sign-lock", Skin.Middle(size * 0.5f, size * 0.5f, 0, -size * 0.03f))
                ),
            },
            new SceneObject("Name", Skin.At(0, size + 6, width, 52), skill.nameText),
            new SceneObject("Level", Skin.At(-4, size + 62, width + 8, 46), skill.levelText),
            new SceneObject("From", Skin.At(3, size + 6, width - 6, 52), skill.lockedText),
        }.Add(skill);
    }
}
