/*
 * Draws one skill at one tier as a card with picture, name, tier and effect text. Create builds
 * the scene and its clips from the data, and Init must follow to fill in the texts and, if asked,
 * start a clip. During an upgrade the clip's event calls UpgradeSkill, which swaps in
 * unlockedSkill and fills the card again through InitUI. Face and picture position are fixed at
 * creation, so a card made as locked keeps that look.
 */
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

/// A skill at one tier. The effects in its text are links that explain them.
public sealed class SkillCard : SkillToolTipOpener
{
    public const float Width = 340;
    public const float Height = 580;

    /// Indices of the clips.
    public const int Upgrade = 0;
    /// <summary>
    /// Both values are positions in the array that Clips returns, so its order and these numbers
    /// must change together.
    /// </summary>
    public const int Unlock = 1;

    readonly LoadedImage skillImage;
    readonly Label nameText = Skin.Words("", 34, wrap: false, smallest: 18);
    readonly Label tierText = Skin.Words("", 26, wrap: false, smallest: 18);
    readonly Label levelText = Skin.Words("", 28, wrap: false, smallest: 18);

    /// On skills that the hero does not have yet.
    readonly SceneObject lockSign = new("Lock", Skin.At(24, 22, Width - 48, 56));
    readonly SceneObject tierSign = new("Tier", Skin.At(24, 22, 100, 44), new Piece("badge-level") { raycastTarget = false });
    public readonly ClipPlayer skillCardAnimation = new();

    /// The next tier, shown from the middle of the upgrade animation.
    public SkillData? unlockedSkill;

    SkillData? skill;
    SkillType skillType;
    int tier;
    /// <summary>
    /// The level that unlocks the skill, or -1 if the hero already has it.
    /// </summary>
    int unlockLevel;

    SkillCard(bool locked)
        : base(Skin.Sentence("", 29, Skin.Ink, align: HorizontalAlignment.Left, smallest: 21))
    {
        detailText.text.vertical = VerticalAlignment.Top;
        detailText.text.lineHeight = 1.05f;
        // On an open card the left edge is 170 - 70 = 100, which centres the picture of 140 in the
        // width of 340. On a locked card it is 136, clear of the tier sign that ends at 124, and
        // the picture sits lower to make room for the lock sign.
        skillImage = LoadedImage.Create(Skin.At(Width / 2 - (locked ? 34 : 70), locked ? 72 : 44, 140, 130));
        if (locked)
            skillImage.originalColor = Color.Hex("#D5CEE6");
        skillCardAnimation.Event += e =>
        {
            if (e.name == nameof(UpgradeSkill))
                UpgradeSkill();
        };
    }

    /// <summary>
    /// Pass Upgrade or Unlock to play that clip once the texts are in. The default of -1 leaves the
    /// card still, as in the popups that only list skills.
    /// </summary>
    public void Init(SkillCardData card, int cardAnimation = -1)
    {
        skill = card.skill;
        tier = card.tier;
        unlockLevel = card.unlockLevel;
        skillType = card.skillType;
        InitUI();
        if (cardAnimation >= 0)
            skillCardAnimation.Play(cardAnimation);
    }

    void InitUI()
    {
        nameText.text = TextProvider.GetText(skill!.nameLoca);
        tierText.text = TextProvider.GetText("SKILL_TIER", tier.ToString());
        // Also written on an open card, with -1 as the number, but SetLockStatus then hides the
        // sign that holds it.
        levelText.text = TextProvider.GetText("SKILL_UNLOCK_LEVEL", unlockLevel.ToString());
        skillImage.LoadIcon(skill.iconRef);
        SetLockStatus(unlockLevel != -1);
        skillEffects = skill.skillEffectDatas;
        // A skill without effects is only logged, and the card is still filled.
        if (skillEffects.Count == 0)
            Log.Warning($"No skill effect in skill: {skill.nameLoca}");
        detailText.SetText(DescribeEffects());
    }

    void SetLockStatus(bool locked)
    {
        lockSign.Active = locked;
        tierSign.Active = tier > 0;
        // The lock sign covers 22 to 78 below the top edge, so on a locked card the tier sign
        // moves under it, to 86.
        tierSign.rect!.anchoredPosition = new(24, locked ? -86 : -22);
    }

    /// Shows the next tier.
    public void UpgradeSkill()
    {
        // The clip event and a skip can both get here for one upgrade. After the first call skill
        // is the same object as unlockedSkill, so a second call cannot raise the tier again.
        if (unlockedSkill == null || ReferenceEquals(unlockedSkill, skill))
            return;
        (skill, tier) = (unlockedSkill, tier + 1);
        InitUI();
    }

    public void SpeedUpCardAnim()
    {
        // Swapped here first, so the card ends on the new tier even if the skip comes before the
        // clip's own event at 0.8 seconds.
        UpgradeSkill();
        skillCardAnimation.SkipToEnd();
    }

    public static SkillCard Create(SkillCardData data)
    {
        var locked = data.unlockLevel != -1;
        var card = new SkillCard(locked);
        var face = new SceneObject(
            "Face",
            RectTransform.Fill(),
            new Piece("skillcard-" + (locked ? "locked" : SkillLook.KindOf(data.skillType, data.skill)))
        )
        {
            card.skillImage.owner,
            new SceneObject("Name", Skin.At(20, 206, Width - 40, 44), card.nameText),
            new SceneObject("Text", Skin.At(34, 266, Width - 68, 284), card.detailText.text, card.detailText),
            card.tierSign.With(new SceneObject("Words", RectTransform.Fill(8, 8, 0, 4), card.tierText)),
            card.lockSign.With(
                Skin.Art("sign-lock", Skin.At(0, 0, 56, 56)),
                new SceneObject("Field", Skin.At(62, 0, Width - 110, 56), new Piece("panel-glass") { raycastTarget = false })
                {
                    new SceneObject("Level", RectTransform.Fill(10, 10, 0, 2), card.levelText),
                }
            ),
        };
        card.skillCardAnimation.clips = Clips(face);
        // The clips scale and turn only the face inside, so the outer object keeps its size and
        // place in a row.
        return new SceneObject("Skill card", Skin.Middle(Width, Height), card.skillCardAnimation) { face }.Add(card);
    }

    /// The clips "upgrade" and "unlock". <see cref="PopupSkillUp"/> handles their other events.
    static AnimationClip[] Clips(SceneObject face)
    {
        // Scaling the width alone looks like turning the card over. In the upgrade clip it is down
        // to 0.02 at 0.8 seconds, just when UpgradeSkill changes the content, so the change is
        // hardly seen. It then swings out to 1.08 and settles at 1.
        Action<float> Width(Curve curve) => time => face.localScale = new(curve.At(time), 1);
        return
        [
            new("upgrade", 1.6f)
            {
                tracks = [Width(new((0, 1), (0.6f, 1), (0.8f, 0.02f), (1, 1.08f), (1.15f, 1), (1.6f, 1)))],
                events =
                [
                    new(nameof(PopupSkillUp.AllowSpeedUpCardAnimation), 0.3f),
                    new(nameof(UpgradeSkill), 0.8f),
                    new(nameof(PopupSkillUp.OnAnimationEnd), 1.5f),
                ],
            },
            new("unlock", 1)
            {
                tracks =
                [
                    Track.Scale(face, new((0, 1.7f), (0.25f, 0.96f), (0.4f, 1), (1, 1))),
                    Track.Turn(face, new((0, -14), (0.25f, 2), (0.4f, 0), (1, 0))),
                ],
                events = [new(nameof(PopupSkillUp.AllowSpeedUpCardAnimation), 0.3f), new(nameof(PopupSkillUp.OnAnimationEnd), 0.9f)],
            },
        ];
    }
}
