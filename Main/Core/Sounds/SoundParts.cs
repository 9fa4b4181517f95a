using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Core;

/// The sounds that buttons share.
public enum GenericButtonSfxEnum
{
    Action,
    Open,
    Close,
    Select,
    Open_low_volume,
    Open_softer,
    Start_fight,
    Collect,
    PopupOpening,
    None,
}

/// Lets the button on the same object be heard.
public sealed class GenericButtonSFX(GenericButtonSfxEnum sound) : Component
{
    public GenericButtonSfxEnum sound = sound;

    protected override void OnStart() => Get<Button>()?.onClick.Add(() => SoundManager.instance?.PlayGenericButtonSound(sound));
}

public sealed class GenericToggleSFX(GenericButtonSfxEnum sound) : Component
{
    public GenericButtonSfxEnum sound = sound;

    protected override void OnStart() => Get<Toggle>()?.onValueChanged.Add(_ => SoundManager.instance?.PlayGenericButtonSound(sound));
}

/// A button with a sound of its own.
public sealed class SpecificButtonSFX(MenuSound specificAudio) : Component
{
    public MenuSound specificAudio = specificAudio;

    protected override void OnStart() =>
        Get<Button>()
            ?.onClick.Add(() =>
            {
                if (specificAudio.clip == null)
                    Log.Warning($"The specific sound is not set on the object: {owner.name}");
                else
                    SoundManager.instance?.PlayMenuSound(specificAudio);
            });
}
