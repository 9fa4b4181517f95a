using Tarnwick.Engine;
using Tarnwick.Main.Network;
using Tarnwick.Main.Player;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// The terms of use. Nothing goes on before all of them are agreed to.
public sealed class TermsPopup : BasePopup
{
    public required SceneObject buttonToLeave;
    public required SceneObject buttonGrey;
    public required SceneObject seal;
    public Label? dlcText;
    public required List<Toggle> toggles;

    Action? onLeave;
    bool closing;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        canClickToClose = false;
        foreach (var toggle in toggles)
            toggle.onValueChanged.Add(_ => CheckActivationButton());
        CheckActivationButton();
        if (dlcText != null)
        {
            var size = DLCManager.instance!.totalDownloadSize;
            dlcText.text = TextProvider.GetText("POPUP_TERM_DLC", MathF.Ceiling(size / 1_048_576f).ToString("n0", TextProvider.nfi));
            // What is there already need not be announced.
            dlcText.owner.SetActive(size > 0);
        }
        AddOnCloseCallback(OnClose);
        NetworkHelper.instance!.DisplayLoadingOverlay(false);
    }

    public void AddLeaveListener(Action listener) => onLeave += listener;

    bool CanClose => toggles.TrueForAll(t => t.isOn);

    void CheckActivationButton()
    {
        buttonGrey.SetActive(!CanClose);
        buttonToLeave.SetActive(CanClose);
        seal.SetActive(CanClose);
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
        TermsPopup popup = null!;
        var size = Skin.Sentence("", 30);
        var toggles = new List<Toggle>();
        SceneObject accept = Skin.Button("BUTTON_ACCEPT", Tone.Green, () => popup.TryAccept(), Skin.At(210, 424, 400, 116), 54),
            grey = Skin.Button("BUTTON_ACCEPT", Tone.Off, () => popup.TryAccept(), Skin.At(210, 424, 400, 116), 54);
        // On the corner of the paper, once both are agreed to.
        var seal = Skin.Art("wax-seal", Skin.At(720, 500, 130, 130));
        var window = Skin.Window("Window", Skin.Middle(820, 590, 0, 40), Skin.Words(TextProvider.GetText("POPUP_TERM_TITLE"), 52))
            .With(
                Line(94, "POPUP_TERM_TERMS", () => GameManager.instance!.termsOfUseUrl),
                Line(222, "POPUP_TERM_POLICY", () => GameManager.instance!.policyUrl),
                new SceneObject("Size", Skin.At(40, 350, 740, 60), size),
                accept,
                grey,
                seal
            );
        accept.Get<Button>()!.isMain = true;
        popup = new()
        {
            buttonToLeave = accept,
            buttonGrey = grey,
            seal = seal,
            dlcText = size,
            toggles = toggles,
        };
        return new("Terms", RectTransform.Fill(), popup) { window };

        SceneObject Line(float y, string key, Func<string> url)
        {
            var text = Skin.Sentence(TextProvider.GetText(key), 30, Skin.Ink, align: HorizontalAlignment.Left);
            var toggle = SwitchView.Create(Skin.At(24, 24, 124, 64), out var control);
            toggles.Add(control);
            return new("Agreement", Skin.At(50, y, 720, 112), new Piece("panel-inset"))
            {
                toggle,
                new SceneObject("Text", Skin.At(172, 12, 400, 88), text),
                Skin.Area("Words", Skin.At(160, 12, 412, 88), () => control.isOn = !control.isOn),
                Skin.Button("BUTTON_READ", Tone.Blue, () => GameManager.OpenUrl(url()), Skin.At(584, 12, 120, 88), 32),
            };
        }
    }
}
