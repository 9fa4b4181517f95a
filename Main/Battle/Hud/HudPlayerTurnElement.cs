/*
 * Slides a ribbon in from the left, holds it in the middle and lets it leave to the right while it
 * fades. Play resets the clock and activates the object, OnFrame advances the clock, and Show
 * works out position and opacity from it. When the time is up, the object deactivates itself.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Battle;

/// A ribbon that crosses the screen and shows whose turn begins.
public sealed class HudPlayerTurnElement : Component
{
    const float seconds = 1.1f;

    readonly CanvasGroup group = new() { blocksRaycasts = false };
    /// <summary>
    /// Starts at the end, so that OnStart hides a ribbon that has not been played yet.
    /// </summary>
    float time = seconds;

    public void Play()
    {
        time = 0;
        owner.Active = true;
        // Places the ribbon at once, so it does not appear for a moment where the last run ended.
        Show();
    }

    public void Stop() => owner.Active = false;

    protected override void OnStart()
    {
        if (time >= seconds)
            Stop();
    }

    protected override void OnFrame()
    {
        time += Clock.Step;
        if (time >= seconds)
            Stop();
        else
            Show();
    }

    void Show()
    {
        var share = time / seconds;
        // The first quarter brings the ribbon in and the last takes it out. At share 0.125, coming
        // is 0.875 and leaving 0, so the opacity is 0.875 and X is -32.5. At the end X is 260 and
        // the opacity 0.
        var (coming, leaving) = (Ease.OutCubic(Math.Min(1, share / 0.25f)), Ease.InCubic(Math.Max(0, (share - 0.75f) / 0.25f)));
        group.alpha = coming - leaving;
        owner.rect!.anchoredPosition = owner.rect.anchoredPosition with { X = (coming - 1 + leaving) * 260 };
    }

    public SceneObject Build(string ribbon, string key) =>
        new(key, RectTransform.At(Anchor.UpperCenter, 0, -130, 620, 106), group, this)
        {
            Skin.Art(ribbon, RectTransform.Fill()),
            Skin.Text(Skin.Words("", 52), RectTransform.Fill(90, 90, 0, 22), key),
        };
}
