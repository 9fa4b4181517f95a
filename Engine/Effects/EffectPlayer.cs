using System.Numerics;

namespace Tarnwick.Engine;

/// Plays an effect. Its layers are drawn by one <see cref="EffectPlace"/> for each place on the unit, which may be attached to other
/// objects than the player.
public sealed class EffectPlayer : Component
{
    public required Effect effect;
    public float speed = 1;
    public bool unscaledTime;

    /// Raised when the result of the skill is to be shown.
    public event Action? EffectFx;

    public event Action? Ended;

    float left = float.MaxValue;

    /// Seconds since the start; also increases while the effect loops.
    public float Time { get; private set; }

    public bool IsOver { get; private set; }

    /// How long the effect has looped beyond the first pass.
    public float Extra => Math.Max(0, Math.Min(Time, left) - effect.Data.LoopEnd);

    /// The current time within the recipe.
    public float Moment
    {
        get
        {
            var data = effect.Data;
            if (data.loop == null || Time < data.LoopEnd)
                return Time;
            if (Time >= left)
                return data.LoopEnd + Time - Math.Max(left, data.LoopEnd);
            return data.LoopStart + (Time - data.LoopStart) % (data.LoopEnd - data.LoopStart);
        }
    }

    /// How the effect changes the unit at the moment.
    public EffectLook Look => effect.Look(Moment);

    /// Ends a status effect: the loop stops and the effect disappears.
    public void Leave()
    {
        if (left < float.MaxValue)
            return;
        left = Math.Max(Time, effect.Data.LoopStart);
        // An effect that has not reached its loop skips the rest of its beginning.
        if (Time < effect.Data.LoopEnd)
            Time = left = effect.Data.LoopEnd;
    }

    public void Restart()
    {
        Time = 0;
        left = float.MaxValue;
        IsOver = false;
    }

    /// Advances the effect by hand, for instance from a state machine.
    public void Advance(float seconds)
    {
        if (IsOver)
            return;
        var data = effect.Data;
        var before = Time;
        Time += seconds * speed;
        var result = data.effectFx >= 0 ? data.effectFx : data.duration;
        if (before <= result && Time > result)
            EffectFx?.Invoke();
        if (data.loop != null && Time < left || Moment < data.duration + (data.copies - 1) * data.every)
            return;
        IsOver = true;
        Ended?.Invoke();
    }

    protected override void OnAnimate() => Advance(unscaledTime ? Clock.UnscaledStep : Clock.Step);

    /// An object with an effect and one child for each of its places, which the caller attaches to the nodes of a unit.
    public static SceneObject Create(Effect effect, float scale = 0.01f)
    {
        var player = new EffectPlayer { effect = effect };
        var root = new SceneObject(effect.Data.name, player);
        foreach (var place in effect.Places)
            root.Add(
                new SceneObject(
                    place,
                    new EffectPlace
                    {
                        player = player,
                        place = place,
                        scale = scale,
                    }
                )
            );
        return root;
    }
}

/// Draws the part of an effect that belongs to one place of a unit: MiddleFront, MiddleBack, BottomFront, BottomBack, TopFront, TopBack or
/// Bone.
public sealed class EffectPlace : Renderer, INodeTrail
{
    const int Longest = 64;

    public required EffectPlayer player;

    /// Null draws everything.
    public string? place;

    /// World units for each point of the art.
    public float scale = 0.01f;

    readonly (double Time, Matrix3x2 Place)[] trail = new (double, Matrix3x2)[Longest];
    int written;

    public override void Draw(DrawList list)
    {
        if (player.IsOver)
            return;
        var node = Matrix3x2.CreateScale(scale) * owner.World;
        player.effect.Draw(list, player.Moment, node, place, player.Extra, player.Time, 1, player.effect.Data.fly != null ? this : null);
    }

    protected override void OnAfterAnimation()
    {
        if (player.effect.Data.fly != null)
            trail[written++ % Longest] = (player.Time, Matrix3x2.CreateScale(scale) * owner.World);
    }

    Matrix3x2 INodeTrail.Before(float seconds)
    {
        var wanted = player.Time - seconds;
        for (var i = written - 1; i >= Math.Max(0, written - Longest); i--)
            if (trail[i % Longest].Time <= wanted || i == 0 || i == written - Longest)
                return trail[i % Longest].Place;
        return Matrix3x2.CreateScale(scale) * owner.World;
    }
}

/// Draws an effect on a canvas, around the middle of its rectangle: for effects of the interface, such as flying coins and frames.
public sealed class EffectGraphic : Graphic
{
    public required EffectPlayer player;

    /// Null draws everything.
    public string? place;

    public override void Draw(DrawList list, float alpha)
    {
        if (!player.IsOver)
            player.effect.Draw(
                list,
                player.Moment,
                Matrix3x2.CreateTranslation(owner.rect!.Area.Center) * owner.World,
                place,
                player.Extra,
                player.Time,
                alpha * color.A
            );
    }
}
