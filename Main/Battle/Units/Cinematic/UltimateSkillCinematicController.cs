/*
 * Runs the cinematic of an ultimate as a small state machine driven by OnFrame. StartAnimation
 * brings the participants in front of a dark cover and starts the fade out; when that ends, the
 * hero's action starts and the machine waits until StartFadeInStep is called. The fade in then
 * ends in EndAnimation, which undoes the depth shifts, and the listeners are told. The running
 * flag, the step and the timer are shared by all of this, and the list of shifted slots ensures
 * that each is moved back exactly once.
 */
using System.Numerics;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Battle;

/// Gets the events of an ultimate's cinematic.
public interface IUltimateSkillCinematicListener
{
    void OnUltimateSkillCinematicStart(float fadeAnimDuration);
    void OnUltimateSkillCinematicEndAnimationStart(float fadeAnimDuration);
    /// <summary>
    /// Raised only after a complete fade in, not when ForceStop or a new StartAnimation cuts the
    /// cinematic short.
    /// </summary>
    void OnUltimateSkillCinematicEnd();
}

/// The cinematic of an ultimate: the field becomes dark and slow, the participants are highlighted and the hero's portrait slides in. After
/// the hits the light returns.
public sealed class UltimateSkillCinematicController : Component
{
    enum AnimStep
    {
        FADE_OUT,
        /// <summary>
        /// OnFrame does nothing in this step while the battle is not paused; only StartFadeInStep
        /// or an early end leaves it.
        /// </summary>
        ACTION,
        FADE_IN,
    }

    /// The depth offset that brings units in front of the dark cover.
    public const float Z_SHIFT = -32;

    /// <summary>
    /// Also limits the compensating speed 1 / pace to 10 and keeps it from dividing by zero.
    /// </summary>
    const float slowest = 0.1f;

    public required BattleRunner battle;

    /// The dark cover.
    public required SpriteRenderer image;
    public required UltimatePortrait portrait;
    const string auraFx = "ultimate-aura";
    public float fadeOutTime = 2;
    public float fadeInTime = 2;
    const float cameraZoomInTime = 1;
    const float cameraZoomOutTime = 0.25f;

    /// <summary>
    /// The slots currently shifted forward, each once. EndAnimation relies on it to move back just
    /// these.
    /// </summary>
    readonly List<SlotSelecter> targets = [];
    readonly List<IUltimateSkillCinematicListener> ultimateSkillCinematicListeners = [];
    SlotSelecter? launcher;
    SkillEffectFx? auraEffectFx;
    AnimStep animStep;
    bool running;
    /// <summary>
    /// Also true when the result has no skill, because the comparison with false lets null through.
    /// </summary>
    bool strikesFromAfar;
    /// <summary>
    /// Seconds since the current fade began, in real time multiplied by the battle speed.
    /// </summary>
    float timer;

    /// Creates the controller for a battle. It is faster than the default because ultimates are frequent.
    public static SceneObject Create(BattleRunner battle, out UltimateSkillCinematicController controller)
    {
        var dark = new DarkCover
        {
            sprite = new()
            {
                name = "dark",
                texture = Texture.White,
                source = new(0, 0, 1, 1),
                size = Vector2.One,
            },
            color = Skin.Night.WithAlpha(0),
        };
        var portrait = new UltimatePortrait();
        controller = new()
        {
            battle = battle,
            image = dark,
            portrait = portrait,
            fadeOutTime = 1.6f,
            fadeInTime = 0.6f,
        };
        // The cover lies at half the shift, -16, and thus between the shifted participants and
        // units left at their normal depth.
        return new("UltimateSkillCinematic", controller)
        {
            new SceneObject("Dark", dark) { localPosition = new(0, 0, Z_SHIFT / 2), Active = false },
            new SceneObject("Portrait", new Canvas { sortingLayer = SortingLayer.AboveDefault, takesPresses = false }, portrait),
        };
    }

    /// <summary>
    /// Looked up anew at each use, because the unit may die or be replaced during the cinematic.
    /// Callers must expect null.
    /// </summary>
    Unit? Hero => launcher?.unitOnSpot is { } unit && unit.IsAlive() ? unit : null;

    public void StartAnimation(SlotSelecter launcher, SlotSelecter target, SkillResult result)
    {
        // The previous participants must go back before new ones are added, as both use the same
        // list.
        if (running)
            EndAnimation();
        (this.launcher, strikesFromAfar) = (launcher, result.skill?.IsFlagSet(SkillInfoFlags.Distance) != false);
        ShiftUnitPositionIfNeeded(launcher);
        ShiftUnitPositionIfNeeded(target);
        Shift(result);
        // Linked results add their own slot and the units they affect, but links within them are
        // not followed.
        foreach (var linked in result.linkedSkillResults)
        {
            ShiftUnitPositionIfNeeded(linked.unitSlot?.clientRef as SlotSelecter);
            if (linked.skillResult != null)
                Shift(linked.skillResult);
        }
        battle.ShiftFXNodes(Z_SHIFT);
        if (Hero?.ShouldDisplayUltimatePortait() == true)
            portrait.Show(Hero.currentUnitVisual?.ultimateGraph);
        LaunchAuraFx();
        timer = 0;
        running = true;
        animStep = AnimStep.FADE_OUT;
        image.owner.Active = true;
        StartCameraFocus();
        BattleSounds.Play(BattleSounds.Of("ultimate"));
        // The copy lets a listener add or remove listeners while it is being called.
        foreach (var listener in ultimateSkillCinematicListeners.ToArray())
            listener.OnUltimateSkillCinematicStart(fadeOutTime);
    }

    void Shift(SkillResult result)
    {
        foreach (var effects in result.unitEffects)
            ShiftUnitPositionIfNeeded(effects.unitSlot.clientRef as SlotSelecter);
    }

    /// <summary>
    /// The same slot can be launcher, target and affected unit at once. Without the check it would
    /// be shifted to -64 but moved back by only 32. A clientRef that is no SlotSelecter arrives as
    /// null and is skipped.
    /// </summary>
    void ShiftUnitPositionIfNeeded(SlotSelecter? slot)
    {
        if (slot == null || targets.Contains(slot))
            return;
        slot.ShiftZValue(Z_SHIFT);
        targets.Add(slot);
    }

    void LaunchAuraFx() => auraEffectFx = Hero is { } unit ? BattleEffects.Play(auraFx, unit) : null;

    PlayerCamera? FocusCamera =>
        Hero is { currentUnitVisual.hasUltimateCameraAnimation: true } unit && unit.ShouldDisplayUltimatePortait()
            ? Camera.Main?.Get<PlayerCamera>()
            : null;

    void StartCameraFocus()
    {
        if (FocusCamera is { } camera && Hero!.currentUnitVisual is { } hero)
            camera.StartFocus(hero.GetUltimateCameraFollowNode(), hero.ultimateCameraZoom, cameraZoomInTime);
    }

    /// <summary>
    /// May be called twice for ranged ultimates, before the hits and at the fade in; PlayerCamera
    /// ignores the second call while it is returning or already back.
    /// </summary>
    void EndCameraFocus() => FocusCamera?.EndFocus(cameraZoomOutTime);

    protected override void OnFrame()
    {
        if (!running)
            return;
        // A pause also stops what otherwise runs in real time.
        if (battle.globalTimeScale <= 0)
            portrait.SetPace(0);
        else if (animStep == AnimStep.FADE_OUT)
            RunFadeOut();
        else if (animStep == AnimStep.FADE_IN)
            RunFadeIn();
    }

    void RunFadeOut()
    {
        // Unscaled time is needed here, or the slow motion set below would slow down its own
        // timer.
        timer += Clock.UnscaledStep * battle.battleTimeScale;
        var share = timer / fadeOutTime;
        // Slows down during the first 45 percent, then holds 0.1 until the end. With a fade of 1.6
        // seconds, 0.4 seconds give a share of 0.25, a pace of 0.5 and a hero speed of 2. The last
        // pass uses 1, which returns the battle, the animator and the aura to normal speed before
        // the action starts.
        var pace = share >= 1 ? 1 : Math.Max(1 - 2 * share, slowest);
        SetDark(Math.Min(1, share));
        portrait.Follow(battle.battleTimeScale, fadeOutTime - timer);
        battle.SetTimeScale(pace);
        // Only the hero moves in real time.
        Hero?.currentUnitVisual?.animator.speed = 1 / pace;
        auraEffectFx?.SetScaleTime(1 / pace);
        if (share < 1)
            return;
        // Set before StartAction, so that a fade in requested from within that call is not
        // overwritten.
        animStep = AnimStep.ACTION;
        portrait.Hide();
        // A unit with a ranged ultimate does not move, and its targets would be outside the picture.
        if (strikesFromAfar)
            EndCameraFocus();
        Hero?.StartAction();
    }

    void RunFadeIn()
    {
        timer += Clock.UnscaledStep * battle.battleTimeScale;
        SetDark(1 - timer / fadeInTime);
        if (timer < fadeInTime)
            return;
        // Cleaning up first means that listeners see a finished cinematic and can start the next
        // one without having it ended here.
        EndAnimation();
        foreach (var listener in ultimateSkillCinematicListeners.ToArray())
            listener.OnUltimateSkillCinematicEnd();
    }

    /// From 0 (normal light) to 1 (during the hits).
    public float Darkness { get; private set; }

    /// Not completely black, so that the scenery remains visible.
    void SetDark(float share)
    {
        // The last frame of a fade usually overshoots, so the share can leave the range.
        // UltimateSkillCinematicAlphaController reads this value too and makes foreground layers
        // transparent by the same amount.
        Darkness = Math.Clamp(share, 0, 1);
        image.color = image.color.WithAlpha(Darkness * 0.86f);
    }

    /// Called after the hits.
    public void StartFadeInStep()
    {
        if (!running)
            return;
        (animStep, timer) = (AnimStep.FADE_IN, 0);
        EndCameraFocus();
        foreach (var listener in ultimateSkillCinematicListeners.ToArray())
            listener.OnUltimateSkillCinematicEndAnimationStart(fadeInTime);
    }

    /// <summary>
    /// Must run once for each start, as the effect nodes are shifted back unconditionally; callers
    /// therefore check running first. Slots that no longer exist are skipped.
    /// </summary>
    void EndAnimation()
    {
        foreach (var slot in targets)
            if (slot.IsAlive())
                slot.ShiftZValue(-Z_SHIFT);
        battle.ShiftFXNodes(-Z_SHIFT);
        targets.Clear();
        SetDark(0);
        (running, auraEffectFx) = (false, null);
        image.owner.Active = false;
        portrait.Hide();
    }

    /// Stops without events, for a restart of the battle.
    public void ForceStop()
    {
        if (running)
            EndAnimation();
    }

    public void AddUltimateSkillCinematicListener(IUltimateSkillCinematicListener listener) =>
        ultimateSkillCinematicListeners.Add(listener);

    public void RemoveUltimateSkillCinematicListener(IUltimateSkillCinematicListener listener) =>
        ultimateSkillCinematicListeners.Remove(listener);

    /// Covers what the camera sees at the moment of drawing, so that no edge stays bright while the camera moves.
    sealed class DarkCover : SpriteRenderer
    {
        public override void Draw(DrawList list)
        {
            // Maps a unit square around the origin to the screen and then back into the world
            // through the inverted view. On a screen of 1600 by 900, the corner (-0.5, -0.5)
            // becomes (0, 0) and (0.5, 0.5) becomes (1600, 900) before the last step. Without a
            // main camera or an invertible view, nothing is drawn.
            if (sprite != null && Camera.Main is { } camera && Matrix3x2.Invert(camera.View, out var toWorld))
                DrawSprite(list, sprite, Matrix3x2.CreateTranslation(0.5f, 0.5f) * Matrix3x2.CreateScale(Screen.Size) * toWorld, color);
        }
    }
}
