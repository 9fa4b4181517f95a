namespace Tarnwick.Main.Core;

/// A sound of a battle. If too many sounds play at once, the most important ones are kept.
public sealed class BattleAudio : MenuSound
{
    public SoundManager.AudioPriority priority;

    /// The sound that follows this one, for sounds that play in sequence, such as the notes of a scale.
    public BattleAudio? next;
}
