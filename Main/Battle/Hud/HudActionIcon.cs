/*
 * Rates the selected skill against the unit on one battle position and shows the result as an icon
 * there. SetCurrentSelectedUnit turns the aim and the elemental modifier into an ActionIcon, and
 * SetActionIcon changes the picture, restarts the short pop and places the icon. After that,
 * OnFrame runs the pop and OnAfterAnimation keeps the icon at its unit.
 */
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Battle;

/// The icon above a position that shows whether the selected skill can be used there, and how effective it is.
public sealed class HudActionIcon(Hud hud, SlotSelecter slotSelecter) : Component
{
    /// <summary>
    /// The order is used for arithmetic. The first four values index looks, and the forced ones
    /// follow Forbidden in the order of the plain ones, so adding 4 turns Neutral (1) into
    /// Forced_Neutral (5).
    /// </summary>
    public enum ActionIcon
    {
        Disavantage,
        Neutral,
        Advantage,
        Forbidden,
        Forced_Disavantage,
        Forced_Neutral,
        Forced_Advantage,
    }

    static readonly string[] looks = ["target-weak", "target-plain", "target-good", "target-no"];
    const float worse = 0.99f;
    const float better = 1.01f;
    const float popSeconds = 0.25f;

    /// The height of a boss's life bar with its icons, at the upper edge.
    const float bossBar = 170;

    readonly Piece image = new("target-plain") { raycastTarget = false };

    /// Shown around the only possible target.
    readonly SceneObject forcedMark = Skin.Art("warm-glow", Skin.Middle(130, 130));
    float sinceAppeared = popSeconds;

    public ActionIcon? Shown { get; private set; }

    public void HideActionIcon()
    {
        Shown = null;
        owner.Active = false;
    }

    public void SetActionIcon(ActionIcon icon)
    {
        // The same icon again must not restart the pop.
        if (Shown == icon)
            return;
        Shown = icon;
        // A forced icon borrows the picture of its plain form: Forced_Advantage is 6, and 6 - 4 =
        // 2 gives "target-good". Only the glow tells them apart.
        image.Name = looks[icon > ActionIcon.Forbidden ? icon - ActionIcon.Forced_Disavantage : (int)icon];
        forcedMark.Active = icon > ActionIcon.Forbidden;
        sinceAppeared = 0;
        owner.Active = true;
        Place();
    }

    public void SetCurrentSelectedUnit(Unit? unit, SkillType selectedAction)
    {
        var aim = unit.IsAlive() ? Aims.At(unit, selectedAction, slotSelecter) : Aim.None;
        if (aim == Aim.None)
            HideActionIcon();
        else if (aim == Aim.Forbidden)
            SetActionIcon(ActionIcon.Forbidden);
        else
        {
            var (own, other) = (unit!.BattleLibUnit, slotSelecter.unitOnSpot.IsAlive() ? slotSelecter.unitOnSpot.BattleLibUnit : null);
            // An empty position, a dead unit or a skill without elements counts as 1, which ends
            // as Neutral.
            var modifier =
                other != null && own.GetSkillFromType(selectedAction)!.IsInfluencedByElements() ? own.GetElementalModifier(other) : 1;
            var icon =
                modifier <= worse ? ActionIcon.Disavantage
                : modifier >= better ? ActionIcon.Advantage
                : ActionIcon.Neutral;
            SetActionIcon(aim == Aim.Forced ? icon + (int)ActionIcon.Forced_Disavantage : icon);
        }
    }

    protected override void OnFrame()
    {
        if (sinceAppeared >= popSeconds)
            return;
        sinceAppeared += Clock.UnscaledStep;
        // Grows from 0.4 to full size in unscaled time, so the battle speed does not change the
        // pop. Min stops the last step from running past the end.
        owner.localScale = new(0.4f + 0.6f * Ease.OutBack(Math.Min(1, sinceAppeared / popSeconds)));
    }

    protected override void OnAfterAnimation() => Place();

    void Place()
    {
        var unit = slotSelecter.unitOnSpot.IsAlive() ? slotSelecter.unitOnSpot : null;
        var place = hud.PlaceOf(
            unit?.currentUnitVisual?.topIndicatorPosition.position ?? slotSelecter.owner.position + slotSelecter.offsetPosition
        );
        // Keeps the icon of a boss below its life bar: on a display 1080 high, y is at most 910.
        if (unit?.IsBoss == true)
            place.Y = Math.Min(place.Y, hud.owner.rect!.Size.Y - bossBar);
        owner.rect!.anchoredPosition = place;
    }

    /// Creates the hidden icon.
    public SceneObject Build()
    {
        forcedMark.Active = false;
        return new(
            "ActionIcon",
            new RectTransform
            {
                anchorMin = default,
                anchorMax = default,
                sizeDelta = new(76, 76),
            },
            this
        )
        {
            forcedMark,
            new SceneObject("Image", RectTransform.Fill(), image),
        };
    }
}
