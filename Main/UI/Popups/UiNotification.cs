using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// A short message that fades out, also while the game is paused.
public sealed class UiNotification : Component
{
    const float fadeDurationInSeconds = 3;
    const float height = 96;
    const float besideMessage = 72;
    const float narrowest = 320;
    const float widest = 820;

    /// The transparency over the share of that time.
    static readonly Curve fadeCurve = new((0, 0), (0.73f, 0), (1, 1));

    readonly CanvasGroup canvasGroup = new() { blocksRaycasts = false };
    public readonly Label messageTmp = AssetText.AddIcons(Skin.Words("", 34, smallest: 24));
    float elapsedSeconds;

    public void Display(string message)
    {
        messageTmp.text = message;
        // A short message covers no more than it must.
        owner.rect!.sizeDelta = new(Math.Clamp(messageTmp.Measure().X + besideMessage, narrowest, widest), height);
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

    /// Height of the header with the player's purse.
    const float header = 88;

    /// Slides in from the upper edge.
    protected override void OnStart()
    {
        var isHeaderFree = !Navigation.IsPopupActive && Header.instance?.owner.ActiveInHierarchy == true;
        var rest = -18 - World.All<ReservedEdge>().Select(e => e.Height).Append(isHeaderFree ? header : 0).Max();
        _ = new Tween(this, 112, rest, 0.25f, height => owner.rect!.anchoredPosition = new(0, height))
        {
            ease = Ease.OutCubic,
            unscaled = true,
        };
    }

    public static SceneObject Create()
    {
        var notification = new UiNotification();
        return new(
            "Toast",
            RectTransform.At(Anchor.UpperCenter, 0, 112, widest, height),
            notification.canvasGroup,
            new Piece("tooltip") { raycastTarget = false },
            notification
        )
        {
            new SceneObject("Message", RectTransform.Fill(32, 32, 8, 12), notification.messageTmp),
        };
    }
}

/// For a part at the upper edge that messages must not cover.
public sealed class ReservedEdge(float height) : Component
{
    public float Height => height;
}
