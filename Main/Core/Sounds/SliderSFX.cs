using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// Plays a sound each time the player moves the slider past one of its steps.
public sealed class SliderSFX : Component
{
    const int marks = 10;

    // Not shared: at the title of a first start the sound is not there yet.
    readonly MenuSound tick = SoundAssets.Sound("slider");
    int passed;

    protected override void OnStart()
    {
        var slider = Get<Slider>()!;
        slider.onValueChanged.Add(_ =>
        {
            var mark = (int)MathF.Round(slider.normalizedValue * marks);
            if (slider.IsPressed && mark != passed)
                SoundManager.instance.PlayMenuSound(tick);
            passed = mark;
        });
    }
}
