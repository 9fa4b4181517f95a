/*
 * Builds the scene objects of three popups: a message, a confirmation with a cost button, and one
 * for which a word is typed. Each Template method makes the labels and buttons, then the popup
 * component that gets references to them, and last the tree in which they are shown. The buttons
 * exist before their popup, so their callbacks capture a local variable that is filled in later.
 */
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

static class MessagePopups
{
    [Template("popup/GENERIC_ERROR_POPUP")]
    static SceneObject Message()
    {
        Label title = Skin.Words("", 50),
            description = AssetText.AddIcons(Skin.Sentence("", 38, smallest: 24));
        // Null only until the assignment below. The lambdas read the variable when a button is
        // pressed, not when they are made, so they find the finished popup. A method group such as
        // popup.OnOk would already need the popup here.
        GenericErrorPopup popup = null!;
        SceneObject ok = Choice("BUTTON_OK", Tone.Green, () => popup.OnOk()),
            cancel = Choice("BUTTON_CANCEL", Tone.Rose, () => popup.OnCancel()),
            retry = Choice("BUTTON_RETRY", Tone.Green, () => popup.OnRetry());
        ok.Get<Button>()!.isMain = retry.Get<Button>()!.isMain = true;
        var actions = new SceneObject(
            "Actions",
            RectTransform.At(Anchor.LowerCenter, 0, 54, 740, 112),
            // What is asked for first goes on, and stands at the right.
            new Row
            {
                spacing = 24,
                childAlignment = Anchor.MiddleCenter,
                backwards = true,
            }
        )
        {
            // GenericErrorPopup.Add moves a button to the end when it shows it, so the caller's
            // order replaces this one. Retry and then cancel gives ok, retry, cancel; laid out
            // backwards, retry stands to the right of cancel.
            ok,
            cancel,
            retry,
        };
        var close = Skin.Cross(Skin.Corner);
        popup = new()
        {
            title = title,
            description = description,
            actionsContainer = actions,
            okButton = ok,
            cancelButton = cancel,
            retryButton = retry,
            closeButton = close,
        };
        // The window is 430 high, so its upper edge is 215 above the middle. Feet at -206 stand 9
        // below that edge, and the window comes after the figure to cover them.
        return new SceneObject("Message", RectTransform.Fill(), popup).With(
            Onlooker("blot", -312, -206),
            Skin.Window("Window", Skin.Middle(860, 430), title)
                .With(new SceneObject("Description", RectTransform.Fill(64, 64, 74, 176), description), actions, close)
        );
    }

    static SceneObject Choice(string key, Tone tone, Action press)
    {
        var button = Skin.Button(key, tone, press, Skin.Middle(330, 112), 42);
        // Stays inactive until GenericErrorPopup.Add switches it on for a caller who asks for it.
        button.SetActive(false);
        return button;
    }

    [Template("popup/CONFIRM_POPUP")]
    static SceneObject Confirm()
    {
        Label title = Skin.Words("", 50),
            description = AssetText.AddIcons(Skin.Sentence("", 38, smallest: 24));
        ConfirmPopup popup = null!;
        var cancel = Skin.CloseButton("BUTTON_CANCEL", Tone.Rose, Skin.Middle(330, 112));
        // Create gives two things: the scene object that goes into the row and, through the out
        // parameter, the component that the popup keeps as costButton.
        var accept = CostButton.Create("BUTTON_OK", Tone.Green, () => popup.Confirm(), Skin.Middle(410, 112), out var cost, 48, 2);
        popup = new()
        {
            title = title,
            desc = description,
            cancel = cancel,
            costButton = cost,
        };
        return new SceneObject("Confirm", RectTransform.Fill(), popup).With(
            Onlooker("tuft", 322, -180, looksBack: true),
            Skin.Window("Window", Skin.Middle(860, 430), title)
                .With(
                    new SceneObject("Description", RectTransform.Fill(64, 64, 74, 176), description),
                    new SceneObject(
                        "Actions",
                        RectTransform.At(Anchor.LowerCenter, 0, 54, 760, 112),
                        new Row { spacing = 24, childAlignment = Anchor.MiddleCenter }
                    )
                    {
                        cancel,
                        accept,
                    }
                )
        );
    }

    /// Somebody looks over the upper edge of the window. Before the content is there, nobody does.
    static SceneObject? Onlooker(string who, float x, float feet, bool looksBack = false) =>
        Assets.IsKnown("figures/" + who)
            ? new("Onlooker", Skin.Middle(0, 0, x, feet), new WindowMotion()) { Skin.Figure(who, Skin.Middle(0, 0), 0.9f, looksBack) }
            : null;

    [Template("popup/CONFIRM_TEXT_POPUP")]
    static SceneObject TypedConfirmation()
    {
        Label title = Skin.Print("", 54),
            description = Skin.Sentence("", 32, smallest: 26),
            hint = Skin.Print("", 44, Skin.Brown.WithAlpha(0.5f), align: HorizontalAlignment.Left),
            typed = Skin.Print("", 44, align: HorizontalAlignment.Left);
        ConfirmTextPopup popup = null!;
        var field = new InputField { textComponent = typed, placeholder = hint };
        field.onValueChanged.Add(text => popup.OnInputChange(text));
        // The buttons divide the window's width of 780 evenly: the first goes from 40 to 370, the
        // second from 410 to 740, which leaves 40 at both sides and between them.
        SceneObject confirm = Skin.Button("BUTTON_DELETE", Tone.Rose, () => popup.OnConfirm(), Skin.At(40, 470, 330, 112)),
            cancel = Skin.Button("BUTTON_KEEP", Tone.Green, () => popup.OnCancel(), Skin.At(410, 470, 330, 112));
        popup = new()
        {
            title = title,
            desc = description,
            placeholderText = hint,
            confirmButton = confirm.Get<Button>()!,
            cancelButton = cancel.Get<Button>()!,
        };
        return new("TypedConfirmation", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(780, 624), look: "panel-paper")
                .With(
                    new SceneObject("Title", Skin.At(40, 36, 700, 70), title),
                    new SceneObject("Description", Skin.At(50, 116, 680, 164), description),
                    new SceneObject("Input", Skin.At(90, 306, 600, 100), new Piece("input"), field)
                    {
                        new SceneObject("Words", RectTransform.Fill(30, 30, 8, 12), new RectMask())
                        {
                            // Hint and typed text fill the same rectangle, so the typed word
                            // begins where the hint does. The mask around them cuts off what is
                            // longer than the field.
                            new SceneObject("Hint", RectTransform.Fill(), hint),
                            new SceneObject("Typed", RectTransform.Fill(), typed),
                        },
                    },
                    confirm,
                    cancel
                ),
        };
    }
}
