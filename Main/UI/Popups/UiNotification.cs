using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// A short word that fades by itself, also while the game is paused.
public sealed class UiNotification : Component
{
    public required CanvasGroup canvasGroup;
    public required Label messageTmp;
    public float fadeDurationInSeconds = 3;

    /// How far it has faded by a share of its time.
    public Curve fadeCurve = new((0, 0), (0.73f, 0), (1, 1));

    float elapsedSeconds;

    public void Display(string message)
    {
        messageTmp.text = message;
        elapsedSeconds = 0;
    }

    protected override void OnFrame()
    {
        elapsedSeconds += Clock.UnscaledStep;
        if (elapsedSeconds > fadeDurationInSeconds) owner.Destroy();
        else canvasGroup.alpha = 1 - fadeCurve.At(elapsedSeconds / fadeDurationInSeconds);
    }

    public static SceneObject Create()
    {
        var words = Skin.Words("", 32);
        words.wrap = true;
        var group = new CanvasGroup { blocksRaycasts = false };
        return new("Toast", RectTransform.At(Anchor.UpperCenter, 0, -120, 900, 96), group, new Piece("panel-dusk") { raycastTarget = false }, new UiNotification { canvasGroup = group, messageTmp = words })
        {
            new SceneObject("Message", RectTransform.Fill(32, 32, 8, 14), words),
        };
    }
}
