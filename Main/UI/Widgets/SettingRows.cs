/*
 * Builds each control, connects it to its setting and places it over a common row of icon and
 * translated name. Volume rows read and write through the two functions they are given, which
 * Music and Effects bind to the SoundManager. Switch and Choice store nothing themselves and leave
 * that to the caller's action.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.UI;

/// Builds rows with the name of a setting at the left and its control at the right. The pause of a battle uses them too.
public static class SettingRows
{
    /// The width of the control.
    public static SceneObject Row(string icon, string key, RectTransform rect, float taken)
    {
        var words = Skin.Print("", 36, align: HorizontalAlignment.Left, wrap: false, smallest: 24);
        return new(key, rect, new Piece("panel-inset"))
        {
            Skin.Art(icon, RectTransform.At(Anchor.MiddleLeft, 14, 0, 80, 80)),
            new SceneObject("Label", RectTransform.Fill(108, taken), words, new TextLocalizer(key)),
        };
    }

    /// <summary>
    /// The slider takes 52% of rect.sizeDelta.X, so rect must carry its width there. For a width of
    /// 1000 the slider is 520 wide and the words end 590 from the right: 520, the margin of 40 and
    /// a gap of 30.
    /// </summary>
    static SceneObject Volume(string icon, string key, RectTransform rect, Func<float> read, Action<float> write, Action? sample = null)
    {
        var bar = Skin.Slider(RectTransform.At(Anchor.MiddleRight, -40, 0, rect.sizeDelta.X * 0.52f, 36), out var slider);
        slider.value = read();
        // Added before the sample, which also waits 0.12 seconds, so the sample sounds in the
        // volume just written.
        slider.onValueChanged.Add(write);
        // Plays when the knob is released.
        if (sample != null)
            slider.onValueChanged.Add(_ => bar.Get<Slider>()!.DelayReal(sample, 0.12f));
        return Row(icon, key, rect, rect.sizeDelta.X * 0.52f + 70).With(bar);
    }

    public static SceneObject Music(RectTransform rect) =>
        Volume(
            "menus/Music",
            "SETTINGS_MUSIC",
            rect,
            () => SoundManager.instance.MusicVolume,
            v => SoundManager.instance.SetMusicVolume(v)
        );

    /// Plays a short sound in the new volume.
    public static SceneObject Effects(RectTransform rect) =>
        Volume(
            "menus/Effects",
            "SETTINGS_EFFECTS",
            rect,
            () => SoundManager.instance.SfxVolume,
            v => SoundManager.instance.SetSfxVolume(v),
            () => SoundManager.instance.PlayGenericButtonSound(GenericButtonSfxEnum.Select)
        );

    public static SceneObject Switch(string icon, string key, RectTransform rect, bool on, Action<bool> write) =>
        Switch(icon, key, rect, on, write, out _);

    public static SceneObject Switch(string icon, string key, RectTransform rect, bool on, Action<bool> write, out Toggle toggle)
    {
        var look = SwitchView.Create(RectTransform.At(Anchor.MiddleRight, -36, 0, 124, 64), out toggle);
        // Set before the listeners are added, so showing the present value neither writes it nor
        // plays a sound.
        toggle.isOn = on;
        toggle.onValueChanged.Add(write);
        toggle.onValueChanged.Add(now => SoundAssets.Play(now ? "switch-on" : "switch-off"));
        // The switch ends 160 from the right edge, 36 of margin and 124 of width. The name stops
        // 12 before that.
        return Row(icon, key, rect, 172).With(new SwitchWords(toggle).Over(RectTransform.Fill(0, 160)), look);
    }

    /// <summary>
    /// The label of the button is handed out so that the caller can change its words when press has
    /// changed the choice.
    /// </summary>
    public static SceneObject Choice(string icon, string key, RectTransform rect, string buttonKey, Action press, out Label label)
    {
        var row = Row(icon, key, rect, 312);
        row.Add(Skin.Button(buttonKey, Tone.Blue, press, RectTransform.At(Anchor.MiddleRight, -30, 0, 270, 88), out label, 32));
        return row;
    }
}
