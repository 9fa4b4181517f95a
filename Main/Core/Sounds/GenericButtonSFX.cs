using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// Lets the button on the same object be heard.
public sealed class GenericButtonSFX(GenericButtonSfxEnum sound) : Component
{
    public GenericButtonSfxEnum sound = sound;

    protected override void OnStart() => Get<Button>()?.onClick.Add(() => SoundManager.instance?.PlayGenericButtonSound(sound));
}
