/*
 * Makes the player type a given word before the confirming button can be pressed. Create builds
 * the window with empty texts and connects the input field; Init then fills it from a
 * ConfirmTextNavigationLayerData, names the buttons and arranges them. Each change of the input
 * goes to OnInputChange, which compares it with confirmText and switches the confirm button.
 * Record reads the texts and callbacks from data, so Init has to run before input or a press is
 * handled.
 */
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// A confirmation for which the player has to type a word.
public sealed class ConfirmTextPopup : BasePopup
{
    /// <summary>
    /// After construction only the button keys and isSafe can still be set. Init reads the keys
    /// once, so they have to be set before the popup opens.
    /// </summary>
    public sealed class ConfirmTextNavigationLayerData(Action? onConfirm, Action? onCancel, string title, string desc, string confirmText)
        : NavigationLayerData(SceneType.MENU, ScreenType.CONFIRM_TEXT_POPUP)
    {
        public readonly string title = title;
        public readonly string desc = desc;
        public readonly string confirmText = confirmText;
        public readonly Action? onConfirm = onConfirm;
        public readonly Action? onCancel = onCancel;

        /// The texts of the buttons.
        public string confirmKey = "BUTTON_DELETE";
        public string cancelKey = "BUTTON_KEEP";

        /// The answer that the player types loses nothing, but the other one does.
        public bool isSafe;
    }

    readonly Label title = Skin.Print("", 54);
    readonly Label desc = Skin.Sentence("", 32, smallest: 26);
    readonly Label placeholderText = Skin.Print("", 44, Skin.Brown.WithAlpha(0.5f), align: HorizontalAlignment.Left);
    readonly SceneObject confirmButton;
    readonly SceneObject cancelButton;

    ConfirmTextPopup()
    {
        // Both buttons start at the same place, x = 40, because only the record tells which of
        // them is the safe one that Init moves to the right.
        confirmButton = Skin.Button("BUTTON_DELETE", Tone.Rose, OnConfirm, Skin.At(40, 470, 330, 112));
        cancelButton = Skin.Button("BUTTON_KEEP", Tone.Green, OnCancel, Skin.At(40, 470, 330, 112));
    }

    ConfirmTextNavigationLayerData Record => (ConfirmTextNavigationLayerData)data!;

    public override void Init(NavigationLayerData navigationData)
    {
        // Record casts data, so data has to be set before the first text is read.
        data = navigationData;
        title.text = Record.title;
        desc.text = Record.desc;
        placeholderText.text = Record.confirmText;
        confirmButton.GetBelow<TextLocalizer>()!.UpdateKey(Record.confirmKey);
        cancelButton.GetBelow<TextLocalizer>()!.UpdateKey(Record.cancelKey);
        // With isSafe false, the default, cancel is the safe button: it goes to x = 410 and
        // confirm stays at 40. With isSafe true it is the other way round.
        var (safe, other) = Record.isSafe ? (confirmButton, cancelButton) : (cancelButton, confirmButton);
        Skin.Choices(safe, other);
        // The safe choice is at the right.
        safe.rect!.anchoredPosition = new(410, -470);
        confirmButton.Need<Button>().interactable = false;
    }

    /// The text has to match exactly.
    public void OnInputChange(string input) => confirmButton.Need<Button>().interactable = input == Record.confirmText;

    /// Also at the end of the word Enter gives the safe answer.
    void OnEnter()
    {
        // With isSafe false Enter does nothing here, so a word that deletes something still needs
        // a press on the button.
        if (Record.isSafe && Input.WasPressed(Key.Enter))
            confirmButton.Need<Button>().Click();
    }

    /// Nobody misses the word.
    public override void GoBack() => Dismiss();

    /// The popup stays open: what is confirmed leaves the screen by itself.
    public void OnConfirm() => Record.onConfirm?.Invoke();

    /// <summary>
    /// Unlike OnConfirm this closes the popup itself, after the callback. Without a callback it
    /// only closes.
    /// </summary>
    public void OnCancel()
    {
        Record.onCancel?.Invoke();
        Close();
    }

    [Template("popup/CONFIRM_TEXT_POPUP")]
    static SceneObject Create()
    {
        var popup = new ConfirmTextPopup();
        var typed = Skin.Print("", 44, align: HorizontalAlignment.Left);
        var field = new InputField { textComponent = typed, placeholder = popup.placeholderText };
        field.onValueChanged.Add(popup.OnInputChange);
        // The event brings the text but not the reason why editing ended, so OnEnter checks the
        // key itself.
        field.onEndEdit.Add(_ => popup.OnEnter());
        return new("TypedConfirmation", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(780, 624), look: "panel-paper")
                .With(
                    new SceneObject("Title", Skin.At(40, 36, 700, 70), popup.title),
                    new SceneObject("Description", Skin.At(50, 116, 680, 164), popup.desc),
                    new SceneObject("Input", Skin.At(90, 306, 600, 100), new Piece("input"), field)
                    {
                        new SceneObject("Words", RectTransform.Fill(30, 30, 8, 12), new RectMask())
                        {
                            new SceneObject("Hint", RectTransform.Fill(), popup.placeholderText),
                            new SceneObject("Typed", RectTransform.Fill(), typed),
                        },
                    },
                    popup.confirmButton,
                    popup.cancelButton
                ),
        };
    }
}
