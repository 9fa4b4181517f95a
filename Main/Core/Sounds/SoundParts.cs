using Tarnwick.Engine;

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

/// Ticks when a finger moves the knob of the slider past one of its marks.
public sealed class SliderSFX : Component
{
    const int marks = 10;

    static readonly MenuSound tick = SoundAssets.Sound("slider");
    int passed;

    protected override void OnStart()
    {
        var slider = Get<Slider>()!;
        slider.onValueChanged.Add(_ =>
        {
            var mark = (int)MathF.Round(slider.normalizedValue * marks);
            if (slider.IsPressed && mark != passed)
                SoundManager.instance?.PlayMenuSound(tick);
            passed = mark;
        });
    }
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
