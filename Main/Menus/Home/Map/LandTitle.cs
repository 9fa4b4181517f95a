using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.Menus.Home.Map;

/// Keeps a region's name visible between the buttons at the edges of the screen, and above the battles that it passes.
sealed class LandTitle(Label title, CanvasGroup group, UiRegion land, Vector2 place) : Component
{
    /// Width taken by the buttons at the edges, in a picture of 1600 by 900.
    const float left = 170;
    const float right = 420;

    /// The room that a battle with its stars takes.
    const float above = 0.68f;
    const float below = 0.9f;
    const float beside = 0.6f;

    /// The distance over which the name rises above a battle.
    const float ramp = 0.8f;

    /// The next region's border overlaps the name by so much.
    const float border = 0.3f;

    /// How much of the name may be hidden behind the buttons.
    const float hidden = 0.4f;

    /// In seconds. The name fades out when the map has not moved for a while, and comes back when it moves.
    const float restUntilGone = 2;
    const float fadeOut = 0.5f;
    const float fadeIn = 0.15f;

    float seen = float.NaN;
    float shown;
    float rested;
    string words = "";
    int battles;

    protected override void OnFrame()
    {
        if (title.text.Length == 0 || Get<Canvas>()?.Viewer is not { } viewer)
            return;
        var scale = Math.Min(Screen.Size.X / 1600, Screen.Size.Y / 900);
        var start = viewer.ScreenToWorld(new(left * scale, 0)).X;
        rested = MathF.Abs(start - seen) < 0.001f ? rested + Clock.UnscaledStep : 0;
        group.alpha = Math.Clamp(group.alpha + Clock.UnscaledStep * (rested < restUntilGone ? 1 / fadeIn : -1 / fadeOut), 0, 1);
        if (start == seen && title.text == words && land.BattleNodes.Length == battles && MathF.Abs(owner.localPosition.X - shown) < 0.001f)
            return;
        seen = start;
        words = title.text;
        battles = land.BattleNodes.Length;
        var end = viewer.ScreenToWorld(new(Screen.Size.X - right * scale, 0)).X;
        var half = title.Measure().X / 200;
        var origin = land.owner.position.X;
        var wanted = Between(origin + place.X, start + half, end - half);
        shown =
            Between(wanted, land.PreviousRegionAttachNode.position.X + half, land.NextRegionAttachNode.position.X - border - half) - origin;
        // Hidden when the region is nearly out of view.
        title.Enabled = shown + origin > start + half - hidden && shown + origin < end - half + hidden;
        owner.localPosition = owner.localPosition with { X = shown, Y = place.Y + Rise(place with { X = shown }, half) };
    }

    float Rise(Vector2 at, float half)
    {
        var most = 0f;
        foreach (var battle in land.BattleNodes)
        {
            var node = battle.owner.localPosition;
            if (at.Y > node.Y + above || at.Y < node.Y - below)
                continue;
            var near = (half + beside + ramp - MathF.Abs(node.X - at.X)) / ramp;
            most = Math.Max(most, Math.Clamp(near, 0, 1) * (node.Y + above - at.Y));
        }
        return most;
    }

    static float Between(float value, float least, float most) => Math.Max(least, Math.Min(value, most));
}
