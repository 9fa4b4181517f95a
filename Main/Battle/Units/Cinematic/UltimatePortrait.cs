using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// The hero's face on a band across the screen while an ultimate opens. It slides in, and is gone when the blow begins.
public sealed class UltimatePortrait : Component
{
    /// Portraits are drawn for a screen of this height.
    const float drawnFor = 1080;
    const string frame = "ultimate-frame";

    EffectPlayer? player;
    SkeletonGraphic? figure;
    SceneObject? picture;

    /// Whoever has no portrait opens without one.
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
            new SceneObject(
                "Band",
                RectTransform.Fill(),
                new EffectGraphic
                {
                    player = player,
                    place = "BottomBack",
                    raycastTarget = false,
                }
            ),
            new SceneObject("Figure", RectTransform.At(0, 0, 10, 10), figure),
            new SceneObject(
                "Frame",
                RectTransform.Fill(),
                new EffectGraphic
                {
                    player = player,
                    place = "TopFront",
                    raycastTarget = false,
                }
            ),
        };
        owner.Add(picture);
    }

    /// Keeps the pace of the battle, and goes in time.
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
        figure.owner.localScale = new(owner.rect!.Size.Y / drawnFor);
        if (moment > player.effect.Data.LoopEnd && player.effect.PlaceOf("portrait", moment) == null)
            figure.owner.SetActive(false);
    }

    public void Hide()
    {
        picture?.Destroy();
        (picture, player, figure) = (null, null, null);
    }
}
