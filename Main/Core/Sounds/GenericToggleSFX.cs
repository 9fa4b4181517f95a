/*
 * Plays one of the shared button sounds whenever the toggle on the same object changes.
 */
using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

public sealed class GenericToggleSFX(GenericButtonSfxEnum sound) : Component
{
    readonly GenericButtonSfxEnum sound = sound;

    protected override void OnStart() => Get<Toggle>()?.onValueChanged.Add(_ => SoundManager.instance.PlayGenericButtonSound(sound));
}
