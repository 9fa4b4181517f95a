using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// Plays its own sound when the button on the same object is pressed.
public sealed class SpecificButtonSFX(MenuSound specificAudio) : Component
{
    readonly MenuSound specificAudio = specificAudio;

    protected override void OnStart() =>
        Get<Button>()
            ?.onClick.Add(() =>
            {
                if (specificAudio.clip == null)
                    Log.Warning($"The specific sound is not set on the object: {owner.name}");
                else
                    SoundManager.instance.PlayMenuSound(specificAudio);
            });
}
