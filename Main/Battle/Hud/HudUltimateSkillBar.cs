/*
 * Shows the energy for ultimates as a bar that fills up to the gauge size. AddEnergy books a
 * change at once in finalEnergy, while the shown energy waits for a spark to fly from the unit to
 * the icon. RefreshEnergy sets the hard bar from the shown energy, and OnFrame lets the paler soft
 * bar follow it. MeetLibrary compares the booked value with the one of the battle library and
 * takes that over if they differ.
 */
using System.Collections;
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// The gauge for ultimates. Earned energy flies from the unit to the gauge before it is added.
public sealed class HudUltimateSkillBar(Hud hud) : Component
{
    const float softSeconds = 0.35f;
    const float fullWidth = 492;
    const float height = 56;

    readonly SceneObject progressMaskHard = Mask("Hard", Color.White);

    /// Follows the hard mask slowly.
    readonly SceneObject progressMaskSoft = Mask("Soft", Color.White.WithAlpha(0.45f));
    readonly SceneObject icon = Skin.Art("stats/UltimateGauge", RectTransform.At(Anchor.MiddleLeft, 2, 0, 72, 72));
    public readonly SceneObject fullGaugeElements = new(
        "Full",
        RectTransform.At(Anchor.MiddleLeft, -34, 0, 144, 144),
        new Piece("glow") { raycastTarget = false, color = Skin.Honey.WithAlpha(0.8f) }
    )
    {
        Active = false,
    };

    /// Shown while the acting unit cannot use its ultimate.
    readonly SceneObject lockedButton = Skin.Art("sign-lock", RectTransform.At(Anchor.MiddleLeft, 12, -4, 52, 52));

    readonly CanvasGroup group = new();
    /// <summary>
    /// Smooth.Follow keeps its speed here from frame to frame.
    /// </summary>
    Vector2 softBarVelocity;

    /// The shown energy, without what is still flying to the gauge.
    float energy;

    /// The energy when everything has landed.
    float finalEnergy;

    /// <summary>
    /// Includes energy that is still in flight, so it can be more than the bar shows.
    /// </summary>
    public float GetEnergy() => finalEnergy;

    float Size => hud.Controller.GetBattleLibPlayer().ultimateSkillGaugeSize;

    protected override void OnCreate()
    {
        lockedButton.Active = false;
        SetEnergy(hud.Controller.GetBattleLibPlayer().ultimateSkillEnergy);
    }

    /// <summary>
    /// Sets both values at once. A spark still in the air then adds nothing when it lands, unless
    /// finalEnergy has risen again.
    /// </summary>
    public void SetEnergy(float value)
    {
        energy = finalEnergy = value;
        RefreshEnergy();
    }

    public void AddEnergy(float amount, Unit? unit)
    {
        if (amount == 0)
            return;
        // With a size of 10, a gain of 5 on top of 8 gives 10, and the rest is lost.
        finalEnergy = Math.Clamp(finalEnergy + amount, 0, Size);
        // Gains from a unit arrive with a spark. Losses, and gains without a unit, are shown
        // immediately.
        if (amount > 0 && unit != null)
            StartRoutine(FlyIn(amount, unit));
        else
        {
            // Clamped at 0 because spending may hit energy still in flight. With 4 shown, 6 booked
            // and 5 spent, 0 is shown and 1 booked, and the landing spark of 2 brings the bar to
            // 1.
            energy = Math.Clamp(energy + amount, 0, Size);
            RefreshEnergy();
        }
    }

    /// Changes are not always shown in the order in which they were made. That matters when the gauge was full and could take no more, or
    /// was empty.
    public void MeetLibrary()
    {
        const float rounding = 0.01f;
        var real = hud.Controller.GetBattleLibPlayer().ultimateSkillEnergy;
        // The tolerance keeps float rounding from causing a reset, which would show energy before
        // its spark lands.
        if (MathF.Abs(real - finalEnergy) > rounding)
            SetEnergy(real);
    }

    IEnumerator FlyIn(float amount, Unit unit)
    {
        var made = HudUltimateBarFillFx.Create();
        hud.owner.Add(made);
        var flight = made.Need<HudUltimateBarFillFx>();
        // The icon's place goes to the screen and back into the space of the hud. The hud's
        // minimum corner is subtracted because the spark is anchored there.
        flight.Init(
            hud.PlaceOf(unit.GetFxAttachNodes(Records.FxLayerEnum.MiddleFront).position),
            hud.owner.rect!.ScreenToLocal(icon.rect!.LocalToScreen(default)) - hud.owner.rect.Area.Min
        );
        yield return Wait.Seconds(flight.duration);
        // Read before the energy is added, so that a gauge that was already full stays silent.
        var wasFull = energy >= Size;
        // The cap matters if energy was spent or corrected during the flight.
        energy = Math.Min(finalEnergy, energy + amount);
        if (!wasFull)
            SoundManager.instance.PlayMenuSound(
                BattleSounds.Of(
                    energy >= Size ? "ultimate-ready"
                    : amount > 1 ? "ultimate-gain-big"
                    : "ultimate-gain"
                )
            );
        RefreshEnergy();
    }

    /// It keeps its place, and energy still flies there.
    public void Hide(bool hidden) => group.alpha = hidden ? 0 : 1;

    public void SetCanUseUltimate(bool can) => lockedButton.Active = !can;

    public void RefreshEnergy()
    {
        // With 4 of 10 the bar is 0.4 * 492 = 196.8 wide.
        progressMaskHard.rect!.sizeDelta = new(Math.Clamp(energy / Size, 0, 1) * fullWidth, height);
        fullGaugeElements.Active = energy >= Size;
    }

    /// <summary>
    /// The soft bar lies behind the hard one, so it shows as a pale remainder when energy drops and
    /// is hidden while it catches up after a gain.
    /// </summary>
    protected override void OnFrame() =>
        progressMaskSoft.rect!.sizeDelta = Smooth.Follow(
            progressMaskSoft.rect.sizeDelta,
            progressMaskHard.rect!.sizeDelta,
            ref softBarVelocity,
            softSeconds
        );

    /// <summary>
    /// The picture inside keeps its full width and the mask starts at width 0, so a growing mask
    /// uncovers the bar without stretching it.
    /// </summary>
    static SceneObject Mask(string name, Color color) =>
        new(name, RectTransform.At(Anchor.MiddleLeft, 4, 0, 0, height), new RectMask())
        {
            new SceneObject(
                "Full",
                RectTransform.At(Anchor.MiddleLeft, 0, 0, fullWidth, height),
                new Piece("bar-honey") { raycastTarget = false, color = color }
            ),
        };

    public SceneObject Build(RectTransform rect) =>
        new(nameof(HudPart.UltimateGauge), rect, new Piece("bar-track") { raycastTarget = false }, group, this)
        {
            progressMaskSoft,
            progressMaskHard,
            fullGaugeElements,
            icon,
            lockedButton,
            Skin.Text(Skin.Words("", 34), RectTransform.Fill(70), "POPUP_SKILL_ULTIMATE"),
        };
}

/// A spark that flies to the gauge.
public sealed class HudUltimateBarFillFx : Component
{
    /// <summary>
    /// FlyIn waits for the same time, so the energy is added as the spark arrives.
    /// </summary>
    public readonly float duration = 0.6f;

    /// Horizontal movement over time.
    static readonly Curve speedCurve = new((0, 0), (0.4f, 0.25f), (1, 1));

    /// Vertical movement over time.
    static readonly Curve movementCurve = new((0, 0), (0.35f, -0.12f), (1, 1));

    Vector2 startPos;
    Vector2 deltaPos;
    /// <summary>
    /// The share of the flight from 0 to 1, not seconds.
    /// </summary>
    float curTime;

    public static SceneObject Create() =>
        new(
            "Energy",
            new RectTransform
            {
                anchorMin = default,
                anchorMax = default,
                sizeDelta = new(44, 44),
            },
            new Piece("stats/UltimateGauge") { raycastTarget = false },
            new HudUltimateBarFillFx()
        );

    /// <summary>
    /// Has to be called right after Create, since the flight has no start or target before.
    /// </summary>
    public void Init(Vector2 start, Vector2 end)
    {
        startPos = start;
        deltaPos = end - start;
        curTime = 0;
        owner.rect!.anchoredPosition = start;
    }

    protected override void OnFrame()
    {
        curTime += Clock.Step / duration;
        if (curTime >= 1)
            owner.Destroy();
        var share = speedCurve.At(curTime);
        // The vertical curve takes the horizontal share, not the time. At a share of 0.35 it gives
        // -0.12, so the spark first dips away from the gauge's height and then swings towards it.
        owner.rect!.anchoredPosition = startPos + new Vector2(deltaPos.X * share, deltaPos.Y * movementCurve.At(share));
        owner.localRotation += Clock.Step * 300;
    }
}
