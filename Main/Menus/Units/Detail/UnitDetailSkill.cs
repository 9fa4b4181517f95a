using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

/// One skill on the hero's page. A press tells more.
public sealed class UnitDetailSkill : Component
{
    static readonly Color shade = Color.Hex("#8A80A8");

    public required Label nameText;
    public required Label levelText;
    public required Label lockedText;
    public required SceneObject lockIcon;
    public required Piece background;
    public required LoadedImage skillImage;

    public int Level { get; set; }
    public SkillType SkillType { get; private set; }
    public IReadOnlyList<SkillData?> SkillDatas { get; private set; } = [];

    public void Init(IReadOnlyList<SkillData?> skills, int level, SkillType type)
    {
        if (skills.Count == 0)
            Log.Error("No skill set on this skill type!");
        SkillDatas = skills;
        Level = level;
        SkillType = type;
    }

    public void UpdateUI()
    {
        if (SkillDatas.Count == 0 || SkillDatas.Contains(null))
            return;
        var locked = Level <= 0;
        var skill = SkillDatas[Math.Clamp(Level, 1, SkillDatas.Count) - 1]!;
        var model = UnitStatsHelpers.GetSkillModel(SkillType, skill);
        var kind = UnitStatsHelpers.GetTextOfSkill(model);
        lockIcon.SetActive(locked);
        lockedText.owner.SetActive(locked);
        nameText.owner.SetActive(!locked);
        levelText.owner.SetActive(!locked);
        nameText.text = TextProvider.GetText(skill.nameLoca);
        lockedText.text = TextProvider.GetText(
            "UNIT_DETAIL_SKILL_LOCKED",
            kind,
            UnitStatsHelpers.GetSkillUnlockLevel(SkillType).ToString()
        );
        levelText.text =
            SkillType == SkillType.PassiveFamily
                ? TextProvider.GetText("UNIT_SKILLTYPE_FAMILY_PASSIVE")
                : TextProvider.GetText("UNIT_DETAIL_LEVEL", kind, Level.ToString());
        levelText.color = lockedText.color = SkillLook.Colors[(int)model];
        background.Name = "skill-" + SkillLook.KindOf(SkillType, skill);
        skillImage.originalColor = locked ? shade : Color.White;
        if (skillImage.IsLoaded)
            skillImage.icon!.color = skillImage.originalColor.Value;
        skillImage.LoadIcon(skill.iconRef);
    }

    public static UnitDetailSkill Create(float width, Action<UnitDetailSkill> show)
    {
        var size = Math.Min(112, width - 10);
        Label name = Skin.Print("", 20, smallest: 18),
            level = Skin.Sentence("", 20, smallest: 17),
            locked = Skin.Sentence("", 20, smallest: 17);
        foreach (var text in (ReadOnlySpan<Label>)[name, level, locked])
            (text.vertical, text.lineHeight) = (VerticalAlignment.Top, 1);
        var background = new Piece("skill-attack");
        var icon = LoadedImage.Create(RectTransform.At(0, size * 0.035f, size * 0.62f, size * 0.62f), out var image);
        var lockIcon = new SceneObject("Locked", RectTransform.Fill())
        {
            Skin.Art("skill-shade", RectTransform.Fill(size * 0.11f, size * 0.11f, size * 0.11f, size * 0.16f)),
            Skin.Art("sign-lock", Skin.Middle(size * 0.5f, size * 0.5f, 0, -size * 0.03f)),
        };
        UnitDetailSkill skill = null!;
        skill = new()
        {
            nameText = name,
            levelText = level,
            lockedText = locked,
            lockIcon = lockIcon,
            background = background,
            skillImage = image,
        };
        return new SceneObject("Skill", Skin.Middle(width, 222))
        {
            new SceneObject(
                "Button",
                Skin.At((width - size) / 2, 0, size, size),
                background,
                new Button(() => show(skill)),
                new GenericButtonSFX(GenericButtonSfxEnum.Open)
            )
            {
                icon,
                lockIcon,
            },
            new SceneObject("Name", Skin.At(1, size + 6, width - 2, 52), name),
            new SceneObject("Level", Skin.At(-4, size + 62, width + 8, 46), level),
            new SceneObject("From", Skin.At(3, size + 6, width - 6, 96), locked),
        }.Add(skill);
    }
}
