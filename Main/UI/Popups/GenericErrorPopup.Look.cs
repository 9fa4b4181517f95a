/*
 * Builds the look of GenericErrorPopup: its labels, three hidden buttons, a row for them and the
 * closing cross. Create makes the popup first, because its field initializers and constructor make
 * these parts, and then hangs them into the window. The Add methods of the class later show the
 * buttons that the caller wants.
 */
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

public sealed partial class GenericErrorPopup
{
    public readonly Label title = Skin.Words("", 50);
    public readonly Label description = AssetText.AddIcons(Skin.Sentence("", 38, smallest: 24));
    public readonly SceneObject okButton;
    public readonly SceneObject cancelButton;
    public readonly SceneObject retryButton;
    readonly SceneObject closeButton = Skin.Cross(Skin.Corner);

    /// The buttons in the order in which they were added.
    readonly SceneObject actionsContainer = new(
        "Actions",
        RectTransform.At(Anchor.LowerCenter, 0, 54, 740, 112),
        new Row { spacing = 24, childAlignment = Anchor.MiddleCenter }
    );

    /// <summary>
    /// The buttons are made here and not in field initializers, because their callbacks are
    /// instance methods, which an initializer can't refer to.
    /// </summary>
    GenericErrorPopup()
    {
        okButton = Choice("BUTTON_OK", Tone.Green, OnOk);
        cancelButton = Choice("BUTTON_CANCEL", Tone.Rose, OnCancel);
        retryButton = Choice("BUTTON_RETRY", Tone.Green, OnRetry);
        okButton.Need<Button>().isMain = true;
        retryButton.Need<Button>().isMain = true;
        cancelButton.Need<Button>().isDear = true;
    }

    /// <summary>
    /// Hidden, so that a button which the caller doesn't add stays out of the message. Two of them
    /// with the gap take 330 + 24 + 330 = 684 of the row's 740.
    /// </summary>
    static SceneObject Choice(string key, Tone tone, Action press) => Skin.Button(key, tone, press, Skin.Middle(330, 112), 42).Hidden();

    [Template("popup/GENERIC_ERROR_POPUP")]
    static SceneObject Create()
    {
        var popup = new GenericErrorPopup();
        return new SceneObject("Message", RectTransform.Fill(), popup).With(
            Skin.Onlooker("blot", -312, -206),
            Skin.Window("Window", Skin.Middle(860, 430), popup.title)
                .With(
                    new SceneObject("Description", RectTransform.Fill(64, 64, 74, 176), popup.description),
                    popup.actionsContainer.With(popup.okButton, popup.cancelButton, popup.retryButton),
                    popup.closeButton
                )
        );
    }
}
