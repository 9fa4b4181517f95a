namespace Tarnwick.Engine;

/// Keeps the mix within the range of the sound device. Loud passages are gradually turned down, so that both volumes at their maximum do
/// not shout; what is left of the peaks is lowered just before it is heard, which takes a delay of two blocks (6 ms).
public sealed class Limiter
{
    const int Channels = 2;
    const int Block = 128;

    /// About -2 dB. Between two samples the device may reach a little higher.
    const float Ceiling = 0.8f;

    /// The mean square above which the volume rises only half as much, in decibels, as that of the mix: -20 dB.
    const double Loud = 0.01;
    static readonly double rise = Share(0.1f);
    static readonly double fall = Share(1);
    static readonly float recovery = (float)Share(0.1f);

    readonly float[] delayed = new float[2 * Block * Channels];
    int at;
    double power;
    double blockPower;
    float blockPeak;
    float lastAllowed = 1;
    float gain = 1;
    float nextGain = 1;

    /// How much of a change over some seconds happens in a block.
    static double Share(float seconds) => 1 - Math.Exp(-Block / (seconds * Audio.Rate));

    /// <paramref name="isMuted"/> fades the sound out, and in again.
    public void Apply(Span<float> stereo, bool isMuted = false)
    {
        foreach (ref var sample in stereo)
        {
            var step = at % (Block * Channels) / Channels / (float)Block;
            var arriving = sample;
            sample = delayed[at] * (gain + (nextGain - gain) * step);
            delayed[at] = arriving;
            blockPeak = Math.Max(blockPeak, Math.Abs(arriving));
            blockPower += arriving * arriving;
            at = (at + 1) % delayed.Length;
            if (at % (Block * Channels) == 0)
                EndBlock(isMuted);
        }
    }

    /// The block that is heard next must end with a gain that is low enough for itself and for the one after it.
    void EndBlock(bool isMuted)
    {
        blockPower /= Block * Channels;
        power += (blockPower - power) * (blockPower > power ? rise : fall);
        var wanted =
            isMuted ? 0
            : power > Loud ? (float)Math.Pow(Loud / power, 0.25)
            : 1;
        var allowed = blockPeak > Ceiling ? Ceiling / blockPeak : 1;
        gain = nextGain;
        nextGain = Math.Min(gain + (wanted - gain) * recovery, Math.Min(lastAllowed, allowed));
        (lastAllowed, blockPeak, blockPower) = (allowed, 0, 0);
    }
}
