using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// What must not happen by a slip of the finger: the player types a word first.
public sealed class ConfirmTextPopup : BasePopup
{
    public sealed class ConfirmTextNavigationLayerData(Action? onConfirm, Action? onCancel, string title, string desc, string confirmText)
        : NavigationLayerData(SceneType.MENU, ScreenType.CONFIRM_TEXT_POPUP)
    {
        public readonly string title = title;
        public readonly string desc = desc;
        public readonly string confirmText = confirmText;
        public readonly Action? onConfirm = onConfirm;
        public readonly Action? onCancel = onCancel;

        /// What the buttons say.
        public string confirmKey = "BUTTON_DELETE",
            cancelKey = "BUTTON_KEEP";

        /// The typed word saves something; else it destroys.
        public bool isSafe;
    }

    public required Label title;
    public required Label desc;
    public required Label placeholderText;
    public required Button confirmButton;
    public required Button cancelButton;

    ConfirmTextNavigationLayerData Record => (ConfirmTextNavigationLayerData)data!;

    public override void Init(NavigationLayerData navigationData)
    {
        data = navigationData;
        title.text = Record.title;
        desc.text = Record.desc;
        placeholderText.text = Record.confirmText;
        Dress(confirmButton, Record.confirmKey, Record.isSafe);
        Dress(cancelButton, Record.cancelKey, !Record.isSafe);
        confirmButton.interactable = false;
    }

    static void Dress(Button button, string key, bool isSafe)
    {
        button.owner.GetBelow<TextLocalizer>()!.UpdateKey(key);
        Skin.Dress(button, button.owner.Need<Piece>(), isSafe ? Tone.Green : Tone.Rose);
    }

    /// Letter by letter, capitals included.
    public void OnInputChange(string input) => confirmButton.interactable = input == Record.confirmText;

    public void OnConfirm()
    {
        var confirm = Record.onConfirm;
        Close();
        confirm?.Invoke();
    }

    public void OnCancel()
    {
        Record.onCancel?.Invoke();
        Close();
    }
}
