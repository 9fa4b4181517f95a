using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Shop;

public sealed partial class MenuMultipleGachaOpening
{
    /// Where the flowers stand on the water, round the pond from the upper right on.
    static readonly Vector2[] places =
    [
        new(922, 272),
        new(1196, 346),
        new(1316, 500),
        new(1206, 664),
        new(906, 752),
        new(560, 752),
        new(298, 704),
        new(142, 500),
        new(278, 346),
        new(556, 272),
    ];

    static readonly BellagioSequence[] sequencePlacementOpen = [new(0), new(9, clockwise: false), new(0, 9), new(5, 4)];

    [Template("menu/MULTIPLE_GACHA_OPENING")]
    static SceneObject Create()
    {
        MenuMultipleGachaOpening menu = null!;
        var holders = Array.ConvertAll(places, place => new SceneObject("Place", PondLook.Spot(place.X, place.Y)));
        var water = PondLook.Water(out var pond);
        var reeds = PondLook.Reeds(out var before);
        var tad = PondLook.Frog(740, 534, 1.6f, "figures/tad", out var frog);
        var rings = new SceneObject("Rings", RectTransform.Fill());
        SceneObject flowers = new("Flowers", RectTransform.Fill()),
            openAll = Skin.Button("BUTTON_OPEN_ALL", Tone.Green, () => menu.OpenAll(), Skin.AtBottomRight(24, 24, 350, 112), 54),
            close = Skin.Button("BUTTON_CONTINUE", Tone.Blue, CloseMenu, Skin.AtBottomRight(24, 24, 350, 112), 54);
        // From the back to the front, the frog in his place among them.
        foreach (var far in holders.Where(h => h.rect!.anchoredPosition.Y > -84))
            flowers.Add(far);
        flowers.With(
            Skin.Art("lily-pad", PondLook.Spot(740, 520, 348, 135)),
            tad,
            Skin.Area("Frog", PondLook.Spot(740, 430, 220, 220), () => menu.OpenRandomFlower())
        );
        foreach (var near in holders.Where(h => h.Parent == null).OrderByDescending(h => h.rect!.anchoredPosition.Y))
            flowers.Add(near);
        close.SetActive(false);
        menu = new()
        {
            bgDefault = pond,
            fgDefault = before,
            frog = frog,
            gacha10Placements = holders,
            buttonOpenAll = openAll,
            backgroundClose = close,
            parentParticle = rings,
            itemOpeningSound = SoundAssets.Sound("wish"),
            itemLegendaryOpeningSound = SoundAssets.Sound("reward-legendary"),
            openAllSound = SoundAssets.Sound("flowers-all"),
            allOpenedSound = SoundAssets.Sound("flowers-done"),
            randomOpenSound = SoundAssets.Sound("frog"),
        };
        menu.headers.Add(new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT));
        pond.Add(new SceneObject("Surface", RectTransform.Fill(), new Image { color = Color.Clear }, new WaterSurface { rings = rings }));
        return new("Many wishes", RectTransform.Fill(), menu) { water, rings, flowers, reeds, openAll, close };
    }
}

/// The water answers a touch with rings.
public sealed class WaterSurface : Component, IPointerDown
{
    const float timeToDestroyParticle = 0.9f;

    public required SceneObject rings;

    public void OnPointerDown(PointerEvent e)
    {
        var picture = new Piece("touch-ring") { raycastTarget = false, color = Color.White.WithAlpha(0.7f) };
        var ring = new SceneObject("Ring", Skin.Middle(160, 70), picture);
        rings.Add(ring);
        ring.position = new(e.ToWorld(e.position), ring.position.Z);
        _ = new Tween(picture, 0, 1, timeToDestroyParticle, share =>
            (ring.localScale, picture.color) = (new(0.4f + share), Color.White.WithAlpha(0.7f * (1 - share)))
        )
        {
            ease = Ease.OutSine,
            completed = ring.Destroy,
        };
    }
}
