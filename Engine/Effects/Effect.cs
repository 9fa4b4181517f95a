/*
 * Draws an effect from its recipe and a time. It keeps no state from one call to the next, so
 * moments can be asked for in any sequence. Effect.Draw places each copy and hands it to the
 * layers: a layer with keys draws its sprites at PlaceAt, one without keys scatters particles, and
 * both end in Put. Matrices apply from left to right: the sprite's own, the recipe's space with y
 * down, the flip to y up, then the node. Look and PlaceOf read the same recipe for the unit and
 * for placeholders.
 */
using System.Numerics;

namespace Tarnwick.Engine;

/// An effect in a mood, with its sprites: draws the state at any moment.
public sealed class Effect
{
    readonly Layer[] layers;
    readonly EffectTracks? unit;

    public Effect(EffectData data, EffectMood mood, Func<string, Sprite?> sprite)
    {
        (Data, Mood) = (data, mood);
        layers = [.. data.layers.Select((l, i) => new Layer(l, i, data, mood, sprite))];
        if (data.unit != null)
            unit = new(data.unit, "#FFFFFF", mood);
    }

    public EffectData Data { get; }
    public EffectMood Mood { get; }

    /// The places on the unit where it draws, such as MiddleFront.
    public IEnumerable<string> Places =>
        layers.SelectMany(l => l.Spec.orbit == null ? [l.Spec.on] : new[] { l.Spec.on, Other(l.Spec.on) }).Distinct();

    /// <summary>
    /// Swaps the ending, so "MiddleFront" gives "MiddleBack" and the reverse. A place without
    /// either ending, such as "Bone", is its own other side.
    /// </summary>
    static string Other(string on) =>
        on.EndsWith("Front") ? on[..^5] + "Back"
        : on.EndsWith("Back") ? on[..^4] + "Front"
        : on;

    public bool HasLook => unit != null;

    /// <summary>
    /// The offset and the rotation change sign because the recipe has y down and turns clockwise.
    /// The common size s multiplies both sx and sy.
    /// </summary>
    public EffectLook Look(float time) =>
        unit == null
            ? EffectLook.None
            : new(
                unit.x.At(time),
                -unit.y.At(time),
                -unit.r.At(time),
                unit.s.At(time) * unit.sx.At(time),
                unit.s.At(time) * unit.sy.At(time),
                unit.a.At(time),
                unit.tint.At(time),
                unit.add.At(time),
                unit.grey.At(time)
            );

    /// Draws the layers of one place (null: all). <paramref name="node"/> transforms from points with y up to the list's units.
    /// <paramref name="extra"/> is by how much a loop has lengthened the effect; layers that emit continuously go on meanwhile, and only
    /// use <paramref name="going"/>, the time since the start. <paramref name="trail"/> tells where the node was some seconds ago.
    public void Draw(
        DrawList list,
        float time,
        Matrix3x2 node,
        string? on = null,
        float extra = 0,
        float? going = null,
        float alpha = 1,
        INodeTrail? trail = null
    )
    {
        // Counts down, so the first copy is drawn after the later ones.
        for (var copy = Data.copies - 1; copy >= 0; copy--)
        {
            // Steps of 2.4 radians and a square root for the distance fill the disc evenly. With 4
            // copies and a spread of 100, copy 1 lies at 100 * sqrt(1/4) = 50. The factor 0.7
            // below flattens the circle.
            var (sin, cos) = MathF.SinCos(copy * 2.4f);
            var far = copy == 0 ? 0 : Data.spread * MathF.Sqrt(copy / (float)Data.copies);
            var at = time - copy * Data.every;
            if (at < 0)
                continue;
            // Recipes are written with y down.
            var place = Matrix3x2.CreateTranslation(cos * far, sin * far * 0.7f) * Matrix3x2.CreateScale(1, -1);
            // The subtraction binds before ??, so without a going time the emitters use the copy's
            // own time.
            foreach (var layer in layers)
                layer.Draw(list, at, going - copy * Data.every ?? at, extra, place, node, on, alpha, trail);
        }
    }

    /// The transform of a placeholder such as "turns" or "portrait", in the node's space with y up; null while it is hidden.
    public Matrix3x2? PlaceOf(string art, float time)
    {
        // A hidden layer is passed over, so another with the same art can answer. Emitters have no
        // keys and are passed over too.
        foreach (var layer in layers)
            if (layer.Spec.art == art && layer.PlaceAt(time) is { } place)
                return Flip * place * Flip;
        return null;
    }

    /// <summary>
    /// Used on both sides of a matrix, it turns a transform with y down into the same one with y
    /// up.
    /// </summary>
    static readonly Matrix3x2 Flip = Matrix3x2.CreateScale(1, -1);

    /// One layer with everything precomputed that does not change.
    sealed class Layer
    {
        /// <summary>
        /// In the order of the tones below, because Draw pairs both arrays by index; the edge comes
        /// first and the core is drawn last.
        /// </summary>
        static readonly string[] bands = ["-edge", "", "-core"];

        public readonly EffectLayer Spec;
        readonly EffectTracks? tracks;
        public readonly Sprite?[] sprites;
        readonly Color[] tones;
        readonly string other;
        readonly int seed;
        readonly float end;
        readonly float longest;

        public Layer(EffectLayer spec, int index, EffectData effect, EffectMood mood, Func<string, Sprite?> sprite)
        {
            Spec = spec;
            // Without a seed the position in the recipe decides, so moving such a layer changes
            // how its particles fly.
            seed = spec.seed ?? index;
            other = Other(spec.on);
            var art = spec.art == "@bit" ? mood.bit : spec.art;
            sprites = spec.bands ? [.. bands.Select(b => sprite(art + b))] : [sprite(art)];
            tones = spec.bands
                ? [EffectTracks.Named(mood.edge, mood), EffectTracks.Named(mood.body, mood), EffectTracks.Named(mood.core, mood)]
                :
                [
                    .. (
                        spec.any.Length > 0 ? spec.any
                        : spec.colours.Length > 0 ? spec.colours
                        : [spec.tint]
                    ).Select(c => EffectTracks.Named(c, mood)),
                ];
            if (spec.keys != null)
                tracks = new(spec.keys, spec.tint, mood);
            // A count without an end makes a burst: the end equals the start and all particles are
            // born at once. A rate without an end runs for the whole effect.
            end =
                spec.end > 0 ? spec.end
                : spec.count > 0 ? spec.start
                : effect.duration;
            // No particle outlives this, so Scatter can skip those born earlier.
            longest = spec.life.Max();
        }

        /// <summary>
        /// Applied after the turn, so a lying picture rotates within the ground instead of tilting
        /// its flattened shape.
        /// </summary>
        Matrix3x2 Lying => Matrix3x2.CreateScale(1, Spec.lie ? 0.36f : 1);

        /// The transform of a sprite in the recipe's space.
        public Matrix3x2? PlaceAt(float time)
        {
            // Null before the first key, after the last one, and for emitters.
            if (tracks == null || time < tracks.start || time > tracks.end)
                return null;
            var s = Spec.s * tracks.s.At(time);
            var place =
                Matrix3x2.CreateScale(s * tracks.sx.At(time), s * tracks.sy.At(time))
                * Turn(Spec.r + tracks.r.At(time))
                * Lying
                * Matrix3x2.CreateTranslation(Spec.x + tracks.x.At(time), Spec.y + tracks.y.At(time));
            if (Spec.orbit is not [var wide, var high, var seconds, var start])
                return place;
            // With y down a positive sine is the near side: the layer is lower and up to 15
            // percent larger there, and as much smaller at the far side. The scale comes before
            // the place, so it also scales the layer's own offset.
            var (sin, cos) = MathF.SinCos((time / seconds + start) * MathF.Tau);
            return Matrix3x2.CreateScale(1 + sin * 0.15f) * place * Matrix3x2.CreateTranslation(cos * wide, sin * high);
        }

        public void Draw(
            DrawList list,
            float time,
            float going,
            float extra,
            Matrix3x2 place,
            Matrix3x2 node,
            string? on,
            float alpha,
            INodeTrail? trail
        )
        {
            if (tracks == null)
            {
                // A burst follows the recipe's time and repeats when a loop jumps back. An emitter
                // with a rate follows the unbroken time, so its living particles do not vanish at
                // the jump.
                if (on == null || on == Spec.on)
                    Scatter(list, Spec.count > 0 ? time : going, extra, place, node, alpha, trail);
                return;
            }
            if (on != null)
            {
                // The same sine as in PlaceAt: on the far half of its circle the layer belongs to
                // the other place, so each moment is drawn by one of the two.
                var here = Spec.orbit is { } o && MathF.Sin((time / o[2] + o[3]) * MathF.Tau) < 0 ? other : Spec.on;
                if (here != on)
                    return;
            }
            if (PlaceAt(time) is not { } own)
                return;
            alpha *= tracks.a.At(time);
            if (alpha <= 0.01f)
                return;
            own = own * place * node;
            for (var i = 0; i < sprites.Length; i++)
                if (sprites[i] is { } sprite)
                    Put(list, sprite, own, (Spec.bands ? tones[i] : tracks.tint.At(time)), alpha);
        }

        /// Each particle follows from its number and the time alone: no state is kept between frames.
        void Scatter(DrawList list, float time, float extra, Matrix3x2 place, Matrix3x2 node, float alpha, INodeTrail? trail)
        {
            if (sprites[0] is not { } sprite)
                return;
            // An emitter with a rate continues as long as the loop does; a burst happens once.
            var last = Spec.count > 0 ? end : end + extra;
            // Seconds between births. A count of 4 from 0 to 1 gives 0, 0.25, 0.5 and 0.75; a
            // burst gives 0.
            var each = Spec.count > 0 ? (end - Spec.start) / Spec.count : 1 / Spec.rate;
            var to = Spec.count > 0 ? Spec.count : (int)((last - Spec.start) * Spec.rate);
            // Skips particles that must be gone, so long loops stay cheap. At time 3 with a
            // longest life of 0.5 and births every 0.25, it starts at (3 - 0.5) / 0.25 = 10.
            var from = each > 0 ? Math.Max(0, (int)((time - longest - Spec.start) / each)) : 0;
            for (var i = from; i < to; i++)
            {
                var born = Spec.start + i * each;
                if (born > time)
                    break;
                // The numbers are drawn in a fixed order: life, angle, speed, x, y, turn, spin,
                // size. A draw added in between changes every value after it.
                var dice = new Dice(seed * 1000 + i);
                float age = time - born,
                    life = age / dice.Between(Spec.life);
                // Not a break: lives differ in length, so later particles may still be visible.
                if (life >= 1)
                    continue;
                var (sin, cos) = MathF.SinCos(
                    (Spec.angle[0] + (Spec.angle[^1] - Spec.angle[0]) * Even(ref dice, i, 0.382f)) * (MathF.PI / 180)
                );
                // Drag lets the speed decay exponentially, and the way is its integral: speed 100
                // with drag 2 never gets beyond 50 points. Zero drag needs its own case, as it
                // would divide zero by zero.
                float speed = dice.Between(Spec.speed),
                    slower = MathF.Exp(-Spec.drag * age),
                    way = speed * (Spec.drag > 0 ? (1 - slower) / Spec.drag : age);
                var x = Spec.x + (Even(ref dice, i, 0.618f) - 0.5f) * Spec.w + cos * way;
                var y = Spec.y + (dice.Next() - 0.5f) * Spec.h + sin * way + Spec.gravity * age * age / 2;
                var turn = dice.Between(Spec.turn) + dice.Between(Spec.spin) * age;
                // The direction is that of the current velocity, drag and gravity included; the
                // drawn turn is added to it.
                if (Spec.along)
                    turn += MathF.Atan2(sin * speed * slower + Spec.gravity * age, cos * speed * slower) * (180 / MathF.PI);
                var size = Spec.s * Over(Spec.size, life) * (0.75f + dice.Next() * 0.5f);
                var own = Matrix3x2.CreateScale(size) * Turn(turn) * Lying * Matrix3x2.CreateTranslation(x, y) * place;
                var tone = Spec.any.Length > 0 ? tones[i % tones.Length] : Over(tones, life);
                // With a trail the particle uses the node's place at its birth and stays behind a
                // flying effect; otherwise it moves with the node.
                Put(list, sprite, own * (trail?.Before(age) ?? node), tone, alpha * Over(Spec.fade, life));
            }
        }

        /// <summary>
        /// Steps through 0 to 1 by a share of the golden ratio, so that even a few particles spread
        /// out, with a jitter of up to half the range. Dice goes by ref, or the caller would draw
        /// the same number again.
        /// </summary>
        static float Even(ref Dice dice, int i, float step) => (i * step + dice.Next() * 0.5f + 0.25f) % 1;

        void Put(DrawList list, Sprite sprite, Matrix3x2 place, Color tone, float alpha)
        {
            if (alpha <= 0.01f)
                return;
            // Additive light is not tinted by the light of the stage.
            var colour = Spec.glow ? tone : tone * list.light;
            // The sprite has y up, so it is flipped first; otherwise the later flip would show it
            // upside down.
            list.Sprite(sprite, Flip * place, colour.WithAlpha(tone.A * Math.Min(1, alpha)).Pack(Spec.glow ? 1 : 0));
        }

        static Matrix3x2 Turn(float degrees) => Matrix3x2.CreateRotation(degrees * (MathF.PI / 180));

        /// <summary>
        /// Needs at least one value. For [1, 1, 0] a share of 0.75 gives k = 1.5, halfway between
        /// the last two: 0.5.
        /// </summary>
        static float Over(float[] row, float share)
        {
            var k = share * (row.Length - 1);
            var i = (int)k;
            return i + 1 < row.Length ? row[i] + (row[i + 1] - row[i]) * (k - i) : row[^1];
        }

        static Color Over(Color[] row, float share)
        {
            var k = share * (row.Length - 1);
            var i = (int)k;
            return i + 1 < row.Length ? Color.Lerp(row[i], row[i + 1], k - i) : row[^1];
        }
    }

    /// Random numbers that are always the same for the same seed.
    struct Dice(int seed)
    {
        /// <summary>
        /// Relies on unsigned overflow wrapping around, here and in Next.
        /// </summary>
        uint state = (uint)seed * 2654435761u + 0x9E3779B9u;

        public float Next()
        {
            state += 0x9E3779B9u;
            var z = state;
            z = (z ^ z >> 16) * 0x85EBCA6Bu;
            z = (z ^ z >> 13) * 0xC2B2AE35u;
            // Keeps 24 bits, which a float holds exactly, so the result is at least 0 and always
            // below 1.
            return (z >> 8 ^ z >> 24 & 0xFF) / 16777216f;
        }

        /// <summary>
        /// A single value returns itself but still uses up a number, so widening one range leaves
        /// the later draws as they were.
        /// </summary>
        public float Between(float[] range) => range[0] + (range[^1] - range[0]) * Next();
    }
}

/// Remembers where a moving node was, so that particles stay behind it.
public interface INodeTrail
{
    Matrix3x2 Before(float seconds);
}
