/*
 * Combines what changes how a unit's figure is drawn and placed. UpdateUnitColor and ForceGreyout
 * choose an overlay and a grey share, and Paint blends these with the presence and the running
 * looks and writes the result to the skeleton. OnFrame runs down the flash and moves the shake,
 * and OnAfterAnimation repaints while there are looks. Push, shake and looks share the figure's
 * position, so each adds only its own change and remembers it to take it back later.
 */
using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// Colours and movements of a unit: flash, push and shake after hits, and changes by effects.
public sealed partial class UnitVisualConfig
{
    public float maxHitTranslation = 10;
    public float hitTranslationStep = 0.5f;
    float totalHitTranslation;
    float flashTime;
    float shakeTime;
    float shakeValue;
    float grey;
    float presence = 1;
    bool isShaking;
    Color unitColor = Color.Clear;
    Color overlay = Color.Clear;
    readonly List<EffectPlayer> looks = [];
    /// <summary>
    /// The part of the figure's position that the last Paint took from looks.
    /// </summary>
    Vector2 lookShift;

    public void SetColor(Color color)
    {
        unitColor = color;
        UpdateUnitColor();
    }

    /// Darkens units of the player that have played and are idle.
    public void UpdateUnitColor(bool forceActive = false)
    {
        var shared = UnitViewSharedConfig.GetInstance();
        // A flash comes first and leaves grey as it was; the other branches set both values.
        if (flashTime > 0)
            overlay = shared.blinkColor;
        else if (
            isCurrentPlayerUnit
            && !forceActive
            && unit.IsAlive()
            && unit.Controller is PlayerController { isMyTurn: true }
            && unit.HasPlayed()
            && unit.IsIdle()
            && !unit.UnitIsFreeze()
        )
            (grey, overlay) = (shared.greyPhase, shared.greyColor);
        else
            (grey, overlay) = (0, unitColor);
        Paint();
    }

    /// For heroes in menus that the player does not own.
    public void ForceGreyout(bool force)
    {
        var shared = UnitViewSharedConfig.GetInstance();
        // Without a unit, null is not equal to false, so greyColor is used. A unit that is not
        // frozen keeps unitColor, but still gets the grey share.
        overlay = force && unit?.UnitIsFreeze() != false ? shared.greyColor : unitColor;
        grey = force ? shared.greyPhase : 0;
        Paint();
    }

    public void FlashUnit()
    {
        var running = flashTime > 0;
        flashTime = UnitViewSharedConfig.GetInstance().blinkTime;
        if (!running)
            UpdateUnitColor();
    }

    /// From 0 (invisible) to 1. Effects and the outline disappear at once.
    public void SetPresence(float share)
    {
        const int unseen = -1;
        presence = share;
        foreach (var part in owner.GetAllBelow<Renderer>(inactive: true))
            if (part != skeleton)
                part.owner.layer = unseen;
        Paint();
    }

    /// Lets an effect change the figure's colour, position and scale while it exists.
    public void AddLook(EffectPlayer player)
    {
        if (player.effect.HasLook)
            looks.Add(player);
    }

    void Paint()
    {
        var (tint, light, share) = (Color.White, new Vector3(overlay.R, overlay.G, overlay.B) * overlay.A, grey);
        var (shift, turn, size) = (Vector2.Zero, 0f, Vector2.One);
        looks.RemoveAll(static p => !p.IsAlive() || p.IsOver);
        foreach (var player in looks)
        {
            var look = player.Look;
            var facing = teamSide == BattleSceneManager.TeamSide.Right ? -1 : 1;
            shift += new Vector2(look.X * facing, look.Y) / 100;
            turn += look.Turn * facing;
            size *= new Vector2(look.ScaleX, look.ScaleY);
            tint = tint * look.Tint * Color.White.WithAlpha(look.Alpha);
            light += new Vector3(look.Add.R, look.Add.G, look.Add.B);
            // The strongest grey wins, not the sum: 0.5 from a played unit and 0.3 from a look
            // give 0.5.
            share = Math.Max(share, look.Grey);
        }
        skeleton.color = tint.WithAlpha(tint.A * presence);
        skeleton.effect = new(light.X, light.Y, light.Z, share);
        var figure = skeleton.owner;
        // Adds only the difference to the last shift, because push and shake are in the same
        // position and assigning it would erase them.
        figure.localPosition += new Vector3(shift - lookShift, 0);
        lookShift = shift;
        figure.localRotation = turn;
        // Keeps the sign of X, with which SetTeamSide turns the figure.
        figure.localScale = new(MathF.CopySign(size.X, figure.localScale.X), size.Y);
    }

    protected override void OnFrame()
    {
        if (flashTime > 0)
        {
            flashTime -= Clock.Step;
            // Also runs when the time has just dropped to zero or less, which restores the normal
            // colour.
            UpdateUnitColor();
        }
        if (!isShaking)
            return;
        shakeTime += Clock.Step;
        // Not a continuous sine on purpose: this looks like single pushes instead of a swing.
        var next = MathF.Sin(Clock.Step);
        ShiftXUnitVisual(next - shakeValue);
        shakeValue = next;
    }

    protected override void OnAfterAnimation()
    {
        // When the last look ends, this Paint removes it and returns shift, turn and size to
        // neutral, so no later call is needed.
        if (looks.Count > 0)
            Paint();
    }

    public void ShiftUnitVisual(Vector3 offset) => skeleton.owner.localPosition += offset;

    public void ShiftXUnitVisual(float offset) => ShiftUnitVisual(new(offset, 0, 0));

    float Back => teamSide == BattleSceneManager.TeamSide.Left ? -1 : 1;

    /// Pushes the figure away from the enemy, up to a limit for all hits together.
    public void PushUnit(bool bigHit)
    {
        // What is left up to the limit caps the step: with 9.5 of 10 used, a big hit moves 0.5
        // instead of 1.
        var step = Math.Min(hitTranslationStep * (bigHit ? 2 : 1), maxHitTranslation - totalHitTranslation);
        totalHitTranslation += step;
        ShiftXUnitVisual(Back * step);
    }

    public void ResetPushUnit()
    {
        // Also undoes a push made before SetTeamSide, which negates the figure's X while Back
        // changes its sign.
        ShiftXUnitVisual(-Back * totalHitTranslation);
        totalHitTranslation = 0;
    }

    public void StartShake()
    {
        shakeValue = 0;
        shakeTime = 0;
        isShaking = true;
    }

    public void EndShake()
    {
        if (!isShaking)
            return;
        isShaking = false;
        ShiftXUnitVisual(-shakeValue);
        (shakeValue, shakeTime) = (0, 0);
        UpdateUnitColor();
    }
}
