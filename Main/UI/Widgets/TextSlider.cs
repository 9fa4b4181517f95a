/*
 * Keeps a slider, a number field and two repeat buttons on the same quantity. The slider holds the
 * only stored value: typing and the buttons write to it, and its change event leads to
 * OnSliderChange, which updates the text and the buttons. Create wires the parts together, and
 * Init then sets the range, the start value and the labels.
 */
using System.Globalization;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Chooses a quantity by a slider, a text field or buttons.
public sealed class TextSlider : Component
{
    public required Slider slider;
    public required InputField inputQuantity;
    public RepeatButton? minusButton;
    public RepeatButton? plusButton;

    /// Labels below the slider.
    public Label[] graduations = [];

    public int Value => (int)slider.value;

    protected override void OnCreate()
    {
        slider.onValueChanged.Add(_ => OnSliderChange());
        // Ending the edit also passes on an empty text, which the listener below skips; OnInput
        // then puts the slider's number back.
        inputQuantity.onEndEdit.Add(OnInput);
        // What is typed counts at once, so that no button can spend another number than the one that is shown.
        inputQuantity.onValueChanged.Add(typed =>
        {
            if (typed != "")
                OnInput(typed);
        });
        minusButton?.onButtonActionCallback = _ => AddToQuantity(-1);
        plusButton?.onButtonActionCallback = _ => AddToQuantity(1);
    }

    public void Init(long min, long max, long current)
    {
        slider.minValue = min;
        slider.maxValue = max;
        slider.value = current;
        // With two labels the step is the whole range, so 1 to 10 gives 1 and 10. Fewer than two
        // labels get 0, which avoids a division by zero.
        var step = graduations.Length > 1 ? (max - min) / (graduations.Length - 1) : 0;
        foreach (var (i, label) in graduations.Index())
            label.text = (min + i * step).ToString(CultureInfo.CurrentCulture);
        // The buttons depend on the range too, so they are refreshed even if the value stayed the
        // same.
        OnSliderChange();
    }

    public void AddOnValueChangedCallback(Action<float> listener) => slider.onValueChanged.Add(listener);

    /// <summary>
    /// Changes only the slider; its listener brings the text and the buttons up to date.
    /// </summary>
    public void AddToQuantity(int amount) => slider.value += amount;

    /// Ignores input that is not a number.
    public void OnInput(string typed)
    {
        if (long.TryParse(typed, out var number))
            slider.value = Math.Clamp(number, slider.minValue, slider.maxValue);
        // Needed even when the slider does not move: if it is at its maximum of 99 and 500 is
        // typed, the clamped value is still 99 and the text must return to it.
        OnSliderChange();
    }

    public void OnSliderChange()
    {
        // Written without notification, since a normal change would come back here through
        // OnInput.
        var text = Value.ToString(CultureInfo.InvariantCulture);
        // Otherwise the caret would jump while somebody types.
        if (inputQuantity.text != text)
            inputQuantity.SetTextWithoutNotify(text);
        // In a range of 1 to 10, a value of 1 blocks minus and leaves plus free; if both ends are
        // equal, both are blocked.
        Allow(minusButton, Value > slider.minValue);
        Allow(plusButton, Value < slider.maxValue);

        static void Allow(RepeatButton? button, bool allowed)
        {
            if (button?.ButtonComp is { } control)
                control.interactable = allowed;
        }
    }

    /// What is typed first replaces the old number.
    public static InputField NumberField(Label typed) =>
        new()
        {
            textComponent = typed,
            accepts = char.IsAsciiDigit,
            characterLimit = 9,
            selectsAll = true,
        };

    public static SceneObject Create(RectTransform rect, out TextSlider quantity)
    {
        var width = rect.sizeDelta.X;
        var typed = Skin.Print("", 38);
        var input = NumberField(typed);
        var bar = Skin.Slider(Skin.At(116, 96, width - 232, 36), out var slider);
        // Value cuts off fractions, so the slider is kept to whole numbers.
        slider.wholeNumbers = true;
        RepeatButton minus = new(),
            plus = new();
        // The click actions are empty because the RepeatButton components added below do the
        // counting.
        SceneObject less = Skin.Button("", Tone.Blue, () => { }, Skin.At(0, 70, 96, 88), 40, "sign-back"),
            more = Skin.Button("", Tone.Blue, () => { }, Skin.At(width - 96, 70, 96, 88), 40, "sign-next");
        less.Add(minus);
        more.Add(plus);
        Label least = Skin.Print("", 26, wrap: false, smallest: 16),
            most = Skin.Print("", 26, wrap: false, smallest: 16);
        quantity = new()
        {
            slider = slider,
            inputQuantity = input,
            minusButton = minus,
            plusButton = plus,
            graduations = [least, most],
        };
        return new("Quantity", rect, quantity)
        {
            new SceneObject("Input", Skin.At(width / 2 - 90, 0, 180, 70), new Piece("input"), input)
            {
                new SceneObject("Typed", RectTransform.Fill(12, 12, 4, 8), typed),
            },
            less,
            bar,
            more,
            new SceneObject("Least", Skin.At(80, 150, 100, 34), least),
            new SceneObject("Most", Skin.At(width - 180, 150, 100, 34), most),
        };
    }
}
