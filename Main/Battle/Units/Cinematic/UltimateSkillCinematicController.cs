using System.Numerics;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Battle;

/// Follows the opening and the end of an ultimate.
public interface IUltimateSkillCinematicListener
{
    void OnUltimateSkillCinematicStart(float fadeAnimDuration);
    void OnUltimateSkillCinematicEndAnimationStart(float fadeAnimDuration);
    void OnUltimateSkillCinematicEnd();
}

/// Opens an ultimate: the field goes dark and slow, those who take part stand out, the hero's portrait slides in. Then the blow falls, and the light comes back.
public sealed class UltimateSkillCinematicController : Component
{
    enum AnimStep
    {
        FADE_OUT,
        ACTION,
        FADE_IN,
    }

    /// Towards the viewer, in front of the dark.
    public const float Z_SHIFT = -32;

    const float slowest = 0.1f;

    public required BattleRunner battle;

    /// The dark; its object follows the camera.
    public required SpriteRenderer image;
    public required UltimatePortrait portrait;
    public string auraFx = "ultimate-aura";
    public float fadeOutTime = 2;
    public float fadeInTime = 2;
    public float cameraZoomInTime = 1;
    public float cameraZoomOutTime = 0.25f;

    readonly List<SlotSelecter> targets = [];
    readonly List<IUltimateSkillCinematicListener> ultimateSkillCinematicListeners = [];
    SlotSelecter? launcher;
    SkillEffectFx? auraEffectFx;
    AnimStep animStep;
    bool running;
    bool strikesFromAfar;
    float timer;

    /// For the scene of a battle. An ultimate comes often, so it opens faster than it could.
    public static SceneObject Create(BattleRunner battle, out UltimateSkillCinematicController controller)
    {
        var dark = new SpriteRenderer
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
        return new("UltimateSkillCinematic", controller)
        {
            new SceneObject("Dark", dark) { localPosition = new(0, 0, Z_SHIFT / 2), Active = false },
            new SceneObject("Portrait", new Canvas { sortingLayer = SortingLayer.AboveDefault, takesPresses = false }, portrait),
        };
    }

    Unit? Hero => launcher?.unitOnSpot is { } unit && unit.IsAlive() ? unit : null;

    public void StartAnimation(SlotSelecter launcher, SlotSelecter target, SkillResult result)
    {
        if (running)
            EndAnimation();
        (this.launcher, strikesFromAfar) = (launcher, result.skill?.IsFlagSet(SkillInfoFlags.Distance) != false);
        ShiftUnitPositionIfNeeded(launcher);
        ShiftUnitPositionIfNeeded(target);
        Shift(result);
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
        image.owner.SetActive(true);
        StartCameraFocus();
        BattleSounds.Play(BattleSounds.Of("ultimate"));
        foreach (var listener in ultimateSkillCinematicListeners.ToArray())
            listener.OnUltimateSkillCinematicStart(fadeOutTime);
    }

    void Shift(SkillResult result)
    {
        foreach (var effects in result.unitEffects)
            ShiftUnitPositionIfNeeded(effects.unitSlot.clientRef as SlotSelecter);
    }

    void ShiftUnitPositionIfNeeded(SlotSelecter? slot)
    {
        if (slot == null || targets.Contains(slot))
            return;
        slot.ShiftZValue(Z_SHIFT);
        targets.Add(slot);
    }

    void LaunchAuraFx() => auraEffectFx = Hero is { } unit ? BattleEffects.Play(auraFx, unit) : null;

    PlayerCamera? FocusCamera =>
        Hero is { } unit && unit.ShouldDisplayUltimatePortait() && unit.currentUnitVisual?.hasUltimateCameraAnimation == true
            ? Camera.Main?.Get<PlayerCamera>()
            : null;

    void StartCameraFocus()
    {
        if (FocusCamera is { } camera && Hero!.currentUnitVisual is { } hero)
            camera.StartFocus(hero.GetUltimateCameraFollowNode(), hero.ultimateCameraZoom, cameraZoomInTime);
    }

    void EndCameraFocus() => FocusCamera?.EndFocus(cameraZoomOutTime);

    protected override void OnFrame()
    {
        if (!running)
            return;
        // A pause holds everything, also what keeps real speed.
        if (battle.globalTimeScale <= 0)
            portrait.SetPace(0);
        else if (animStep == AnimStep.FADE_OUT)
            RunFadeOut();
        else if (animStep == AnimStep.FADE_IN)
            RunFadeIn();
    }

    void RunFadeOut()
    {
        timer += Clock.UnscaledStep * battle.battleTimeScale;
        var share = timer / fadeOutTime;
        var pace = share >= 1 ? 1 : Math.Max(1 - 2 * share, slowest);
        SetDark(Math.Min(1, share));
        portrait.Follow(battle.battleTimeScale, fadeOutTime - timer);
        battle.SetTimeScale(pace);
        // The hero alone keeps real speed.
        Hero?.currentUnitVisual?.animator.speed = 1 / pace;
        auraEffectFx?.SetScaleTime(1 / pace);
        if (share < 1)
            return;
        animStep = AnimStep.ACTION;
        // Who strikes from afar stays where it is, and its targets would be outside the picture.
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
        EndAnimation();
        foreach (var listener in ultimateSkillCinematicListeners.ToArray())
            listener.OnUltimateSkillCinematicEnd();
    }

    /// From 0 in daylight to 1 while the blow falls.
    public float Darkness { get; private set; }

    /// Not quite black: the scenery stays as a shape.
    void SetDark(float share)
    {
        Darkness = Math.Clamp(share, 0, 1);
        image.color = image.color.WithAlpha(Darkness * 0.86f);
    }

    /// The blow has been struck.
    public void StartFadeInStep()
    {
        if (!running)
            return;
        (animStep, timer) = (AnimStep.FADE_IN, 0);
        EndCameraFocus();
        foreach (var listener in ultimateSkillCinematicListeners.ToArray())
            listener.OnUltimateSkillCinematicEndAnimationStart(fadeInTime);
    }

    void EndAnimation()
    {
        foreach (var slot in targets)
            if (slot.IsAlive())
                slot.ShiftZValue(-Z_SHIFT);
        battle.ShiftFXNodes(-Z_SHIFT);
        targets.Clear();
        SetDark(0);
        (running, auraEffectFx) = (false, null);
        image.owner.SetActive(false);
        portrait.Hide();
    }

    /// For a battle that begins anew: nobody is told.
    public void ForceStop()
    {
        if (running)
            EndAnimation();
    }

    public void AddUltimateSkillCinematicListener(IUltimateSkillCinematicListener listener) =>
        ultimateSkillCinematicListeners.Add(listener);

    public void RemoveUltimateSkillCinematicListener(IUltimateSkillCinematicListener listener) =>
        ultimateSkillCinematicListeners.Remove(listener);

    protected override void OnAfterAnimation()
    {
        if (!running || Camera.Main is not { } camera)
            return;
        var place = camera.owner.position;
        image.owner.position = new(place.X, place.Y + camera.lift, image.owner.position.Z);
        image.owner.localScale = new(camera.size * 2 * camera.Aspect * 1.1f, camera.size * 2 * 1.1f);
    }
}
