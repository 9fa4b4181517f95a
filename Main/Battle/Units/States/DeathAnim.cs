/*
 * Runs the grave as a small state machine: the public methods set a stage, and OnAfterAnimation
 * waits for that stage's end and raises the matching event. Dying goes through Rising to Standing,
 * a short display through Closing to Standing, and a revival through Opening to Waiting. Without a
 * picture, Rising and Opening end at the next pass, so listeners still get their events.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.Battle;

/// The grave of a dead unit. It opens when the unit is revived.
public sealed class DeathAnim : Component
{
    enum Stage
    {
        Waiting,
        Rising,
        Standing,
        Closing,
        Opening,
    }

    const string recipe = "grave";

    EffectPlayer? player;
    Stage stage;
    double closesAt;
    bool hasTriggered;

    public event Action? OnDyingAnimationDone;
    public event Action? OnDeadAnimationDone;
    public event Action? OnResurrectAnimationDone;
    public event Action? OnResurrectAnimationTrigger;

    public static SceneObject Create() => new("Grave", new DeathAnim());

    protected override void OnCreate()
    {
        if (BattleEffects.Find(recipe) is not { } effect)
            return;
        var picture = EffectPlayer.Create(effect);
        // Layers whose name ends with "Back" lie behind the grave's own depth and the others in
        // front of it, which leaves room for a figure in between.
        foreach (var layer in picture.Children)
            layer.localPosition = new(0, 0, layer.name.EndsWith("Back") ? 0.02f : -0.02f);
        player = picture.Get<EffectPlayer>();
        owner.Add(picture);
    }

    public void PlayDyingAnim()
    {
        stage = Stage.Rising;
        player?.Restart();
        BattleSounds.Play(BattleSounds.Of("death"));
        BattleSounds.Play(BattleSounds.Of("grave"), 0.2f);
    }

    /// Shows the grave only for a moment, for units that cannot stay as skeletons.
    public void Close() => (stage, closesAt) = (Stage.Closing, Clock.Now + 0.6);

    public void PlayResurrectAnim()
    {
        (stage, hasTriggered) = (Stage.Opening, false);
        player?.Leave();
    }

    public void effect_fx()
    {
        // OnAfterAnimation calls this on each pass once the moment is reached, so the flag limits
        // the event to once per opening.
        if (hasTriggered)
            return;
        hasTriggered = true;
        OnResurrectAnimationTrigger?.Invoke();
    }

    protected override void OnAfterAnimation()
    {
        if (stage == Stage.Rising && (player == null || player.Time >= player.effect.Data.LoopStart))
        {
            // The stage changes before the event, so a handler that starts another stage, for
            // example with Close, is not overwritten.
            stage = Stage.Standing;
            OnDyingAnimationDone?.Invoke();
        }
        else if (stage == Stage.Closing && Clock.Now >= closesAt)
        {
            stage = Stage.Standing;
            OnDeadAnimationDone?.Invoke();
        }
        else if (stage == Stage.Opening)
        {
            if (player == null || player.Moment >= player.effect.Data.effectFx)
                effect_fx();
            // Without a player this comparison is false, and the opening ends at once.
            if (player?.IsOver == false)
                return;
            stage = Stage.Waiting;
            OnResurrectAnimationDone?.Invoke();
        }
    }
}
