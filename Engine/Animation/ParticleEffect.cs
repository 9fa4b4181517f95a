using System.Numerics;

namespace Tarnwick.Engine;

/// A value that each particle draws anew between two limits. One number stands for itself.
public readonly record struct Spread(float From, float To)
{
    public static implicit operator Spread(float value) => new(value, value);

    public static implicit operator Spread((float From, float To) limits) => new(limits.From, limits.To);

    public float Pick(Dice dice) => dice.Between(From, To);
}

public enum ParticleShape
{
    Point,
    Disc,
    Ring,
    Box,
}

/// How an emitter's particles are born, move and look. Lengths are units of the object that carries it, angles degrees counter-clockwise.
/// It holds nothing that changes, so any number of emitters may share one.
public sealed class ParticleEffect
{
    /// Each particle takes one of them.
    public required Sprite[] sprites;

    /// Seconds in which particles are born; a looping effect then begins again.
    public float duration = 1;
    public bool loop;

    /// Particles a second.
    public float rate;

    /// Many at once, at moments of the duration.
    public (float Time, int Count)[] bursts = [];

    public ParticleShape shape;

    /// Radius of a disc or ring, or half the sides of a box.
    public Vector2 extent;

    public Spread life = 1;
    public Spread speed = 1;

    /// Where they fly: 0 is right, 90 up. The default is every way.
    public Spread direction = (0, 360);

    /// They fly away from the middle of the shape instead.
    public bool outward;

    public Vector2 gravity;

    /// How much of its speed a particle loses in a second, about.
    public float drag;

    /// The height of the picture.
    public Spread size = 0.2f;

    /// Multiplied with the size, from birth (0) to death (1). Things of this world shrink away; they do not fade.
    public Curve? sizeOverLife;

    public Spread turn;

    /// Degrees a second.
    public Spread spin;

    /// Points along its way and grows longer by this share for each unit of speed.
    public float stretch;

    /// Passed through in equal parts over the life.
    public Color[] colors = [Color.White];

    /// The share of added light: 1 only brightens what lies behind.
    public float glow;

    /// The particles stay with their object instead of staying behind when it moves.
    public bool local;

    /// From this share of their life on they are drawn to the emitter's <see cref="Particles.target"/>, which they reach at their end.
    public float pullFrom = 0.3f;

    /// More are not alive at a time.
    public int most = 500;
}
