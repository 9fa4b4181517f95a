/*
 * Holds the settings by which a sound varies and is limited, and copies them between sounds. Pitch
 * and volume are drawn anew on each call; both ranges start as 1 to 1, so nothing varies until
 * they are widened. The limits and the reset time are only stored here, not enforced.
 */
namespace Tarnwick.Records.Core;

/// How the pitch and volume of a sound vary, and how often it can play at the same time.
public abstract class BaseSound
{
    public enum SoundConditionType
    {
        NONE,
        LOCAL,
        GLOBAL,
        BOTH,
    }

    public MinMaxRange pitchRandomizer = new(1f, 1f);
    public MinMaxRange volumeRandomizer = new(1f, 1f);
    public SoundConditionType soundConditionType = SoundConditionType.BOTH;
    public int maxLocalSound = 2;
    public int maxGlobalSound = 2;
    public float timeToResetSound = 1;

    public float GetRandomPitch() => pitchRandomizer.GetRandomFloat();

    public float GetRandomVolume() => volumeRandomizer.GetRandomFloat();

    /// <summary>
    /// A setting added to this class must be added here too, or the other sound keeps its own
    /// value.
    /// </summary>
    public void CopyTo(BaseSound other)
    {
        other.pitchRandomizer = pitchRandomizer;
        other.volumeRandomizer = volumeRandomizer;
        other.soundConditionType = soundConditionType;
        other.maxLocalSound = maxLocalSound;
        other.maxGlobalSound = maxGlobalSound;
        other.timeToResetSound = timeToResetSound;
    }
}
