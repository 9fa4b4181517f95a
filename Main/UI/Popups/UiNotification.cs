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
        if (elapsedSeconds > fadeDurationInSeconds)
            owner.Destroy();
        else
            canvasGroup.alpha = 1 - fadeCurve.At(elapsedSeconds / fadeDurationInSeconds);
    }

    /// Comes from the upper edge.
    protected override void OnStart()
    {
        var rest = -18 - World.All<ReservedEdge>().Select(e => e.Height).DefaultIfEmpty().Max();
        _ = new Tween(this, 112, rest, 0.25f, height => owner.rect!.anchoredPosition = new(0, height))
        {
            ease = Ease.OutCubic,
            unscaled = true,
        };
    }

    public static SceneObject Create()
    {
        var words = AssetText.AddIcons(Skin.Words("", 34, smallest: 24));
        var group = new CanvasGroup { blocksRaycasts = false };
        return new(
            "Toast",
            RectTransform.At(Anchor.UpperCenter, 0, 112, 820, 96),
            group,
            new Piece("tooltip") { raycastTarget = false },
            new UiNotification { canvasGroup = group, messageTmp = words }
        )
        {
            new SceneObject("Message", RectTransform.Fill(32, 32, 8, 12), words),
        };
    }
}

/// On something at the upper edge that has to stay in sight: notifications come to rest below it.
public sealed class ReservedEdge(float height) : Component
{
    public float Height => height;
}
