/*
 * Creates, ages and draws the particles of one effect. Play starts a pass; each Advance moves the
 * clock, has Emit create through Bear what has fallen due, then drops particles whose life is
 * over. Draw computes every picture from birth values and age and changes no state. Birth values
 * are in world space, so a moving emitter leaves its earlier particles behind.
 */
using System.Numerics;

namespace Tarnwick.Engine;

/// A running emitter. The state of a particle follows from its age alone, so it does not depend on the frame rate, and a seed always gives
/// the same picture.
public sealed class Particles
{
    struct Particle
    {
        public double born;
        public float life;
        public float size;
        public float turn;
        public float spin;
        public Vector2 from;
        public Vector2 velocity;
        public Sprite sprite;
        public bool mirrored;
    }

    /// <summary>
    /// Only the first Count entries are live; what lies behind them is stale and gets overwritten.
    /// </summary>
    Particle[] all = new Particle[16];
    Dice dice = Dice.Any;
    double now;
    double started;
    /// <summary>
    /// The part of a particle carried to the next frame: a rate of 25 with steps of 0.02 s adds
    /// 0.5, so every second frame bears one.
    /// </summary>
    float owed;
    /// <summary>
    /// Index of the next burst in this pass. Bursts must be sorted by time, as a later entry waits
    /// for the one before it.
    /// </summary>
    int bursts;

    /// <summary>
    /// Setting it also stops the emitter, so Play has to follow.
    /// </summary>
    public ParticleEffect? effect
    {
        get;
        set
        {
            field = value;
            Clear();
        }
    }

    /// The same seed gives the same particles; 0 is different every time.
    public int seed;

    /// A point in the world to which the particles are drawn.
    public Vector2? target;

    public int Count { get; private set; }

    /// Particles are still being created.
    public bool IsPlaying { get; private set; }

    /// Something is visible, or will be.
    public bool IsAlive => IsPlaying || Count > 0;

    /// <summary>
    /// Living particles stay, because the clock runs on and is not set back.
    /// </summary>
    public void Play()
    {
        dice = new(seed != 0 ? seed : Dice.Any.Below(int.MaxValue));
        IsPlaying = effect != null;
        started = now;
        owed = 0;
        bursts = 0;
    }

    /// No new particles are created; existing ones live to their end.
    public void Stop() => IsPlaying = false;

    /// Ends the effect and removes all particles.
    public void Clear() => (IsPlaying, Count) = (false, 0);

    /// Advances the effect. <paramref name="place"/> transforms from the emitter to the world.
    public void Advance(float seconds, Matrix3x2 place)
    {
        if (!IsAlive)
            return;
        now += seconds;
        if (IsPlaying)
            Emit(effect!, seconds, place);
        var kept = 0;
        for (var i = 0; i < Count; i++)
            if (now - all[i].born < all[i].life)
                all[kept++] = all[i];
        Count = kept;
    }

    void Emit(ParticleEffect effect, float seconds, Matrix3x2 place)
    {
        // One round for each pass that ended in this frame: with a duration of 1, a jump from 0 to
        // 2.5 ends two passes and leaves the third begun at 2.
        while (true)
        {
            for (; bursts < effect.bursts.Length && started + effect.bursts[bursts].Time <= now; bursts++)
            for (var i = 0; i < effect.bursts[bursts].Count; i++)
                Bear(effect, started + effect.bursts[bursts].Time, place);
            var end = started + effect.duration;
            if (now < end)
                break;
            // A looping effect without duration would never get past this frame, so it ends like a
            // single pass.
            if (!effect.loop || effect.duration <= 0)
            {
                // Only the part of the frame before the end of the effect counts.
                seconds = (float)Math.Max(0, seconds - (now - end));
                IsPlaying = false;
                break;
            }
            (started, bursts) = (end, 0);
        }
        owed += effect.rate * seconds;
        var last = IsPlaying ? now : Math.Min(now, started + effect.duration);
        // Births are spread back over the frame, oldest first: 2.5 owed at a rate of 100 gives
        // births 0.015 and 0.005 s before the last moment, and 0.5 stays owed.
        for (; owed >= 1; owed--)
            Bear(effect, last - (owed - 1) / effect.rate, place);
    }

    /// <summary>
    /// The order of the dice calls is part of the result: changing it changes the picture of every
    /// seed. A birth above the limit is dropped, not postponed.
    /// </summary>
    void Bear(ParticleEffect effect, double born, Matrix3x2 place)
    {
        if (Count >= effect.most)
            return;
        if (Count == all.Length)
            Array.Resize(ref all, Count * 2);
        var from = effect.shape switch
        {
            ParticleShape.Disc => dice.InCircle() * effect.extent,
            ParticleShape.Ring => Way(dice.Between(0, 360)) * effect.extent,
            ParticleShape.Box => new Vector2(dice.Between(-1, 1), dice.Between(-1, 1)) * effect.extent,
            _ => Vector2.Zero,
        };
        var way = Way(effect.direction.Pick(dice));
        // The exact middle has no outward direction and cannot be normalised, so it keeps the
        // drawn one.
        if (effect.outward && from != Vector2.Zero)
            way = Vector2.Normalize(from);
        var velocity = way * effect.speed.Pick(dice);
        var size = effect.size.Pick(dice) * Scale(place);
        all[Count++] = new()
        {
            born = born,
            life = effect.life.Pick(dice),
            size = size,
            turn = effect.turn.Pick(dice),
            spin = effect.spin.Pick(dice),
            from = Vector2.Transform(from, place),
            velocity = Vector2.TransformNormal(velocity, place),
            sprite = effect.sprites[dice.Below(effect.sprites.Length)],
            mirrored = place.GetDeterminant() < 0,
        };
    }

    static Vector2 Way(float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * (MathF.PI / 180));
        return new(cos, sin);
    }

    /// <summary>
    /// The mean scale by area: 2 by 8 gives 4. A mirrored matrix has a negative determinant, hence
    /// the absolute value.
    /// </summary>
    static float Scale(Matrix3x2 place) => MathF.Sqrt(MathF.Abs(place.GetDeterminant()));

    public void Draw(DrawList list, Matrix3x2 place, Color tone)
    {
        if (this.effect is not { } effect)
            return;
        // Particles have world positions; only gravity needs the emitter's scale.
        var gravity = effect.gravity * Scale(place);
        for (var i = 0; i < Count; i++)
        {
            ref readonly var particle = ref all[i];
            var age = (float)(now - particle.born);
            var share = age / particle.life;
            if (share is < 0 or >= 1)
                continue;
            var size = particle.size * (effect.sizeOverLife?.At(share) ?? 1);
            var color = Over(effect.colors, share) * tone;
            if (size <= 0 || color.A <= 0)
                continue;
            var at = Where(effect, particle, age, gravity, target);
            var turn = (particle.turn + particle.spin * age) * (MathF.PI / 180);
            var longer = 1f;
            if (effect.stretch > 0)
            {
                // Drag, gravity and pull all bend the path, so the current velocity is measured
                // between two close positions.
                const float Moment = 0.01f;
                var way = (at - Where(effect, particle, age - Moment, gravity, target)) / Moment;
                if (way != Vector2.Zero)
                    turn = MathF.Atan2(way.Y, way.X);
                longer += way.Length() * effect.stretch;
            }
            var scale = size / particle.sprite.size.Y;
            // The height sets the scale and the width follows. A stretched picture is aligned with
            // its flight instead of mirrored.
            var matrix =
                Matrix3x2.CreateScale(particle.mirrored && effect.stretch <= 0 ? -scale * longer : scale * longer, scale)
                * Matrix3x2.CreateRotation(turn)
                * Matrix3x2.CreateTranslation(at);
            Renderer.DrawSprite(list, particle.sprite, matrix, color, glow: effect.glow);
        }
    }

    static Vector2 Where(ParticleEffect effect, in Particle particle, float age, Vector2 gravity, Vector2? goal)
    {
        // Drag makes the speed decay, so the distance nears velocity / drag: at a drag of 2, half
        // a second's flight.
        var way = effect.drag > 0 ? (1 - MathF.Exp(-effect.drag * age)) / effect.drag : age;
        var at = particle.from + particle.velocity * way + gravity * (age * age / 2);
        if (goal == null)
            return at;
        // With a pullFrom of 0.3, a share of 0.65 gives a pull of 0.5, halfway to the goal.
        var pull = Math.Clamp((age / particle.life - effect.pullFrom) / Math.Max(0.001f, 1 - effect.pullFrom), 0, 1);
        return Vector2.Lerp(at, goal.Value, pull * pull * (3 - 2 * pull));
    }

    static Color Over(Color[] colors, float share)
    {
        if (colors.Length == 1)
            return colors[0];
        var at = share * (colors.Length - 1);
        // Three colours at a share of 0.75 give 1.5: halfway from the second to the third. The
        // limit keeps i + 1 inside the array.
        var i = Math.Min((int)at, colors.Length - 2);
        return Color.Lerp(colors[i], colors[i + 1], at - i);
    }
}
