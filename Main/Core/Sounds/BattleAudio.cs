namespace Tarnwick.Main.Core;

/// A sound of a battle: when too many are heard, the weightier ones stay.
public sealed class BattleAudio : MenuSound
{
    public SoundManager.AudioPriority priority;

    /// The recording that follows this one. Some sounds are steps of a scale, heard one after the other.
    public BattleAudio? next;
}
