/*
 * Presents one gained skill as an animated card and keeps the popup from being clicked away until
 * the clip reports its end. Init blocks closing, creates the card and starts a clip, whose events
 * come back through OnCardEvent: the first permits skipping, the last permits closing. Taps on the
 * background, on the card and on its button lead to SpeedUpAnim, which acts on these two states.
 * Close finally runs the callback that was set from outside.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

/// Shows a new or improved skill. A tap skips the animation.
public sealed class PopupSkillUp : BasePopup
{
    readonly Label titleText = Skin.Words("", 60, wrap: false, smallest: 34);
    readonly SceneObject skillCardNode = new("Card", Skin.Middle(SkillCard.Width, SkillCard.Height, 0, 50));
    readonly LoadedImage portrait = HeroFace.Create(Skin.Middle(170, 176, -250, -180));

    SkillCard? skillCard;
    Action? onPopupSkillUpCloseCallback;
    bool allowSpeedUpAnim;

    static MenuSound? Jingle => BattleSounds.Of("jingle-skill-up");

    public void SetOnPopupSkillUpCloseCallback(Action callback) => onPopupSkillUpCloseCallback = callback;

    /// A new skill drops in. An improved one starts as the card of the previous tier.
    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        SetCanClickToClose(false);
        var record = (SkillUpPopupData)navigationData;
        // A higher tier without a previous skill has nothing to start from and counts as new.
        // Otherwise tier 3, for example, begins as a card of tier 2, and the upgrade raises it to
        // 3.
        var isNew = record.tier == 1 || record.previousTierSkill == null;
        var shown = isNew
            ? new SkillCardData(record.skill, record.tier, -1, record.skillType)
            : new(record.previousTierSkill!, record.tier - 1, -1, record.skillType);
        titleText.text = TextProvider.GetText(isNew ? "UNIT_DETAIL_SKILL_UNLOCK_TEXT" : "UNIT_DETAIL_SKILL_UP_TEXT");
        portrait.owner.Active = record.portraitSprite != null;
        portrait.ForceSprite(record.portraitSprite);
        skillCard = SkillCard.Create(shown);
        skillCardNode.Add(skillCard.owner);
        // Subscribed before Init, because Init starts the clip that sends these events.
        skillCard.skillCardAnimation.Event += OnCardEvent;
        skillCard.pressedBeside = SpeedUpAnim;
        skillCard.Init(shown, isNew ? SkillCard.Unlock : SkillCard.Upgrade);
        // The swap waits for the clip's UpgradeSkill event or for a skip. For a new skill the
        // field stays null, and UpgradeSkill then does nothing.
        if (!isNew)
            skillCard.unlockedSkill = record.skill;
        if (Jingle is { clip: not null } jingle)
            SoundManager.instance.PlayJingle(jingle);
    }

    /// <summary>
    /// Clip events carry only a name. Both sides take it from nameof, so renaming a method here
    /// keeps the clips in SkillCard in step.
    /// </summary>
    void OnCardEvent(ClipEvent e)
    {
        if (e.name == nameof(AllowSpeedUpCardAnimation))
            AllowSpeedUpCardAnimation();
        else if (e.name == nameof(OnAnimationEnd))
            OnAnimationEnd();
    }

    public void AllowSpeedUpCardAnimation() => allowSpeedUpAnim = true;

    public void OnAnimationEnd() => SetCanClickToClose(true);

    /// A tap skips to the end of the animation; the next one closes the popup.
    public void SpeedUpAnim()
    {
        // Neither state holds during the first 0.3 seconds of a clip, so a tap that comes too
        // early does nothing.
        if (canClickToClose)
            Close();
        else if (allowSpeedUpAnim)
            skillCard?.SpeedUpCardAnim();
    }

    public override void OnReturnButton()
    {
        // Unlike a tap, the return button skips without waiting for allowSpeedUpAnim.
        if (canClickToClose)
            base.OnReturnButton();
        else
            skillCard?.SpeedUpCardAnim();
    }

    public override void Close()
    {
        base.Close();
        // The field is emptied before the call, so closing again does not run the same callback
        // twice, and the callback itself may set a new one.
        var next = onPopupSkillUpCloseCallback;
        onPopupSkillUpCloseCallback = null;
        SoundManager.instance.StopJingle();
        next?.Invoke();
    }

    [Template("popup/SKILL_UP_POPUP")]
    static SceneObject Create()
    {
        var popup = new PopupSkillUp { genericSoundOnAppear = GenericButtonSfxEnum.None };
        // For keys. The card itself takes the presses with the pointer.
        popup.skillCardNode.Add(new Button(popup.SpeedUpAnim) { isSoft = false, isFirst = true });
        return new("Skill up", RectTransform.Fill(), popup)
        {
            new SceneObject(
                "Rays",
                Skin.Middle(1300, 1300, 0, 30),
                new Piece("rays") { raycastTarget = false, color = Color.White.WithAlpha(0.7f) },
                new SlowTurn()
            ),
            Skin.Art("warm-glow", Skin.Middle(900, 900, 0, 30)),
            Skin.Area("Tap", RectTransform.Fill(), popup.SpeedUpAnim),
            Skin.Art("ribbon", Skin.Middle(760, 106, 0, -373))
                .With(new SceneObject("Title", RectTransform.Fill(90, 90, 0, 24), popup.titleText)),
            popup.skillCardNode,
            popup.portrait.owner,
        };
    }
}
