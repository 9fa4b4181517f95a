using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// Plays a sound when the button on the same object is pressed.
public sealed class GenericButtonSFX(GenericButtonSfxEnum sound) : Component
{
    public GenericButtonSfxEnum sound = sound;

    protected override void OnStart() => Get<Button>()?.onClick.Add(() => SoundManager.instance.PlayGenericButtonSound(sound));
}
