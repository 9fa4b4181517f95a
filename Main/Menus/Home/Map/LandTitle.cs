using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Home.Map;

/// Keeps the name of a land between the buttons at the edges of the screen for as long as the land is there to be seen.
sealed class LandTitle(Label title, UiRegion land, float place) : Component
{
    /// What the buttons take, in a picture of 1600 by 900.
    const float left = 170,
        right = 420;

    float seen = float.NaN,
        shown;
    string words = "";

    protected override void OnFrame()
    {
        if (title.text.Length == 0 || Get<Canvas>()?.Viewer is not { } viewer)
            return;
        var scale = Math.Min(Screen.Size.X / 1600, Screen.Size.Y / 900);
        var start = viewer.ScreenToWorld(new(left * scale, 0)).X;
        if (start == seen && title.text == words && MathF.Abs(owner.localPosition.X - shown) < 0.001f)
            return;
        (seen, words) = (start, title.text);
        var end = viewer.ScreenToWorld(new(Screen.Size.X - right * scale, 0)).X;
        var half = title.Measure().X / 200;
        var origin = land.owner.position.X;
        var wanted = Between(origin + place, start + half, end - half);
        shown = Between(wanted, land.PreviousRegionAttachNode.position.X + half, land.NextRegionAttachNode.position.X - half) - origin;
        owner.localPosition = owner.localPosition with { X = shown };
    }

    static float Between(float value, float least, float most) => Math.Max(least, Math.Min(value, most));
}
