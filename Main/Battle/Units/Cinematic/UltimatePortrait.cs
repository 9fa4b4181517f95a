using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// The hero's portrait, on a band across the screen, at the start of an ultimate. It disappears before the first hit.
public sealed class UltimatePortrait : Component
{
    /// Portraits are made for a screen of this height.
    const float drawnFor = 1080;
    const string frame = "ultimate-frame";

    EffectPlayer? player;
    SkeletonGraphic? figure;
    SceneObject? picture;
    SceneObject? band;
    SceneObject? edges;

    public bool IsShown => player != null;

    /// Units without a portrait skip this part.
    public void Show(SkeletonData? portrait)
    {
        Hide();
        if (portrait == null || BattleEffects.Find(frame) is not { } effect)
            return;
        player = new() { effect = effect, unscaledTime = true };
        figure = new() { data = portrait, raycastTarget = false };
        figure.Skeleton!.Tracks.Set("SlideIn", false);
        picture = new("Cut-in", RectTransform.Fill(), player)
        {
            (band = Part("Band", "BottomBack")),
            new SceneObject("Figure", RectTransform.At(0, 0, 10, 10), figure),
            (edges = Part("Frame", "TopFront")),
        };
        owner.Add(picture);
    }

    SceneObject Part(string name, string place) =>
        new(
            name,
            RectTransform.Fill(),
            new EffectGraphic
            {
                player = player!,
                place = place,
                raycastTarget = false,
            }
        );

    /// Uses the speed of the battle, and disappears in time.
    public void Follow(float speed, float left)
    {
        if (player == null || figure == null)
            return;
        var data = player.effect.Data;
        SetPace(speed);
        if (left <= data.duration - data.LoopEnd)
            player.Leave();
        if (player.IsOver)
            Hide();
    }

    public void SetPace(float speed)
    {
        player?.speed = speed;
        figure?.Skeleton!.Tracks.timeScale = speed;
    }

    protected override void OnAfterAnimation()
    {
        if (player == null || figure == null)
            return;
        var moment = player.Moment;
        var away = moment > player.effect.Data.LoopEnd && player.effect.PlaceOf("portrait", moment) is { } place ? place.M31 : 0;
        figure.owner.rect!.anchoredPosition = new(away, 0);
        var window = owner.rect!.Size;
        figure.owner.localScale = new(window.Y / drawnFor);
        // The band fills the width of any window, with its frame along the edges.
        var stretch = window / new Vector2(1600, 900);
        (band!.localScale, edges!.localScale) = (new(Math.Max(stretch.X, stretch.Y)), stretch);
        if (moment > player.effect.Data.LoopEnd && player.effect.PlaceOf("portrait", moment) == null)
            figure.owner.Active = false;
    }

    public void Hide()
    {
        picture?.Destroy();
        picture = null;
        band = null;
        edges = null;
        player = null;
        figure = null;
    }
}
