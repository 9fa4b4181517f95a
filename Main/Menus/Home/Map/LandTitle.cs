using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.Menus.Home.Map;

/// Keeps the name of a land between the buttons at the edges of the screen for as long as the land is there to be seen, and above the battles that it passes.
sealed class LandTitle(Label title, CanvasGroup group, UiRegion land, Vector2 place) : Component
{
    /// What the buttons take, in a picture of 1600 by 900.
    const float left = 170,
        right = 420;

    /// Of a battle, with its stars, and how far from it the name begins to rise.
    const float above = 0.68f,
        below = 0.9f,
        beside = 0.6f,
        ramp = 0.8f;

    /// The next land's border is no straight line, and lies above the name.
    const float border = 0.3f;

    /// So much of the name may lie behind the buttons.
    const float hidden = 0.4f;

    /// In seconds: the name fades away once the map has rested so long, and comes back as soon as it moves.
    const float restUntilGone = 2,
        fadeOut = 0.5f,
        fadeIn = 0.15f;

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
        // Of a land that is nearly out of sight nobody needs the name.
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
