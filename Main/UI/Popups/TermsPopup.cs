/*
 * Holds the player at the terms of use until both toggles are on. Create builds the window and
 * Init connects the toggles, whose changes run CheckActivationButton to swap the grey and the
 * green button and show the seal. Both buttons call TryAccept, which closes the popup and then
 * calls the listeners from AddLeaveListener. OnClose, registered as close callback, stores the
 * consent and starts the tracker.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// The terms of use. The player has to accept all of them.
public sealed class TermsPopup : BasePopup
{
    readonly SceneObject buttonToLeave;
    /// <summary>
    /// Lies in the same place as buttonToLeave, and only one of the two is active. It has the same
    /// callback, so that a press on it makes TryAccept tell what is missing.
    /// </summary>
    readonly SceneObject buttonGrey;

    /// On the corner of the paper once both toggles are on.
    readonly SceneObject seal = Skin.Art("wax-seal", Skin.At(720, 500, 130, 130));
    readonly Label dlcText = Skin.Sentence("", 30);
    public readonly Toggle[] toggles = [SwitchView.Create(Skin.At(24, 24, 124, 64)), SwitchView.Create(Skin.At(24, 24, 124, 64))];

    Action? onLeave;
    /// <summary>
    /// Set by the first accepted press, so that a second one doesn't run onLeave again.
    /// </summary>
    bool closing;

    TermsPopup()
    {
        buttonToLeave = Skin.Button("BUTTON_ACCEPT", Tone.Green, TryAccept, Skin.At(210, 424, 400, 116), 54);
        buttonToLeave.Need<Button>().isMain = true;
        buttonGrey = Skin.Button("BUTTON_ACCEPT", Tone.Off, TryAccept, Skin.At(210, 424, 400, 116), 54);
    }

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        // Closing counts as consent, because OnClose stores it, so a click must not close the
        // popup without TryAccept.
        canClickToClose = false;
        foreach (var toggle in toggles)
            toggle.onValueChanged.Add(_ => CheckActivationButton());
        // The listeners only hear changes, so the first state has to be set here.
        CheckActivationButton();
        // Divides by 1024 * 1024: a total of 1_572_864 gives 1.5, which is written with three
        // decimals. A size of 0 hides the line.
        var size = DLCManager.instance.totalDownloadSize / 1_048_576f;
        dlcText.text = TextProvider.GetText("POPUP_TERM_DLC", size.ToString("n3", TextProvider.nfi));
        dlcText.owner.Active = size > 0;
        AddOnCloseCallback(OnClose);
        NetworkHelper.instance.DisplayLoadingOverlay(false);
    }

    public void AddLeaveListener(Action listener) => onLeave += listener;

    bool CanClose => toggles.All(t => t.isOn);

    void CheckActivationButton()
    {
        buttonGrey.Active = !CanClose;
        buttonToLeave.Active = CanClose;
        seal.Active = CanClose;
    }

    public void TryAccept()
    {
        if (closing)
            return;
        if (!CanClose)
        {
            Notify("POPUP_TERM_UNCHECK");
            return;
        }
        closing = true;
        Close();
        onLeave?.Invoke();
    }

    static void OnClose()
    {
        UserHelper.SetFTUEValidateTerms(1);
        TrackingManager.InitializeTracker();
    }

    [Template("popup/TERM_POPUP")]
    static SceneObject Create()
    {
        var popup = new TermsPopup();
        return new("Terms", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(820, 590, 0, 40), Skin.Words(TextProvider.GetText("POPUP_TERM_TITLE"), 52))
                .With(
                    Line(94, "POPUP_TERM_TERMS", () => GameManager.instance.termsOfUseUrl, popup.toggles[0]),
                    Line(222, "POPUP_TERM_POLICY", () => GameManager.instance.policyUrl, popup.toggles[1]),
                    new SceneObject("Size", Skin.At(40, 350, 740, 60), popup.dlcText),
                    popup.buttonToLeave,
                    popup.buttonGrey,
                    popup.seal
                ),
        };

        // The address comes as a function, so it is read when BUTTON_READ is pressed and not when
        // the window is built.
        static SceneObject Line(float y, string key, Func<string> url, Toggle toggle)
        {
            var text = Skin.Sentence(TextProvider.GetText(key), 30, Skin.Ink, align: HorizontalAlignment.Left);
            return new("Agreement", Skin.At(50, y, 720, 112), new Piece("panel-inset"))
            {
                toggle.owner,
                new SceneObject("Text", Skin.At(172, 12, 400, 88), text),
                new SwitchWords(toggle).Over(Skin.At(160, 12, 412, 88)),
                Skin.Button("BUTTON_READ", Tone.Blue, () => GameManager.OpenUrl(url()), Skin.At(584, 12, 120, 88), 32),
            };
        }
    }
}
