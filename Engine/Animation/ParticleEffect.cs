using System.Numerics;

namespace Tarnwick.Engine;

/// A range from which each particle draws a value. A single number is a fixed value.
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

/// How an emitter's particles are created, move and look. Lengths are units of the object that carries it, angles degrees
/// counter-clockwise. It is immutable, so many emitters may share one.
public sealed class ParticleEffect
{
    /// Each particle uses one of them.
    public required Sprite[] sprites;

    /// Seconds in which particles are created; a looping effect then starts again.
    public float duration = 1;
    public bool loop;

    /// Particles a second.
    public float rate;

    /// Several at once, at given times of the duration.
    public (float Time, int Count)[] bursts = [];

    public ParticleShape shape;

    /// Radius of a disc or ring, or half the sides of a box.
    public Vector2 extent;

    public Spread life = 1;
    public Spread speed = 1;

    /// The direction of flight: 0 is right, 90 up. The default is any direction.
    public Spread direction = (0, 360);

    /// Particles fly away from the middle of the shape instead.
    public bool outward;

    public Vector2 gravity;

    /// About the share of its speed that a particle loses in a second.
    public float drag;

    /// The height of the picture.
    public Spread size = 0.2f;

    /// Multiplied with the size, from the start (0) to the end (1) of a particle's life. Solid things shrink; they do not fade.
    public Curve? sizeOverLife;

    public Spread turn;

    /// Degrees a second.
    public Spread spin;

    /// Turns the picture along the direction of flight and lengthens it by this share for each unit of speed.
    public float stretch;

    /// Evenly spread over the life of a particle.
    public Color[] colors = [Color.White];

    /// The share of light that is added: at 1 a particle only brightens what lies behind it.
    public float glow;

    /// After this share of their life particles are drawn to the emitter's <see cref="Particles.target"/>, which they reach at their end.
    public float pullFrom = 0.3f;

    /// The highest number of particles at a time.
    public int most = 500;
}
