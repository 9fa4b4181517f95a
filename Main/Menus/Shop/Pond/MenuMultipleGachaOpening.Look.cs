/*
 * Builds the scene for several draws and holds its fixed parts: places, orders of opening, sounds
 * and buttons. Create makes the menu first, then stacks its parts from back to front, with the
 * water rings between the background and the flowers. Flowers sorts the places by depth around the
 * frog. WaterSurface lies in the background and adds its rings to the layer that the menu lends
 * it.
 */
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Shop;

public sealed partial class MenuMultipleGachaOpening
{
    /// Where the flowers stand, clockwise from the upper right.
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

    /// <summary>
    /// A pair needs its second start just before its first on the circle, or some places come twice
    /// and others are left out. With ten places, new(5, 4) gives 5, 4, 6, 3, 7, 2, 8, 1, 9, 0.
    /// </summary>
    static readonly BellagioSequence[] sequencePlacementOpen = [new(0), new(9, clockwise: false), new(0, 9), new(5, 4)];

    /// In the order of <see cref="places"/>; each holds one flower at most.
    readonly SceneObject[] gacha10Placements = Array.ConvertAll(places, place => new SceneObject("Place", PondLook.Spot(place.X, place.Y)));
    readonly SceneObject rings = new("Rings", RectTransform.Fill());
    readonly SceneObject buttonOpenAll;

    /// Closes the screen. It appears once all flowers are open.
    readonly SceneObject backgroundClose = Skin.Button("BUTTON_CONTINUE", Tone.Blue, CloseMenu, Skin.AtBottomRight(24, 24, 350, 112), 54)
        .Hidden();

    readonly MenuSound itemOpeningSound = SoundAssets.Sound("wish");
    readonly MenuSound itemLegendaryOpeningSound = SoundAssets.Sound("reward-legendary");
    readonly MenuSound openAllSound = SoundAssets.Sound("flowers-all");
    readonly MenuSound allOpenedSound = SoundAssets.Sound("flowers-done");
    readonly MenuSound randomOpenSound = SoundAssets.Sound("frog");

    MenuMultipleGachaOpening()
        : base(PondLook.Frog(740, 534, 1.6f, "figures/tad"))
    {
        headers.Add(new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT));
        // Made here because OpenAll belongs to the instance, which a field initializer cannot
        // refer to.
        buttonOpenAll = Skin.Button("BUTTON_OPEN_ALL", Tone.Green, OpenAll, Skin.AtBottomRight(24, 24, 350, 112), 54);
    }

    [Template("menu/MULTIPLE_GACHA_OPENING")]
    static SceneObject Create()
    {
        var menu = new MenuMultipleGachaOpening();
        menu.bgDefault.Add(
            new SceneObject("Surface", RectTransform.Fill(), new Image { color = Color.Clear }, new WaterSurface { rings = menu.rings })
        );
        return new("Many wishes", RectTransform.Fill(), menu)
        {
            new SceneObject("Background", RectTransform.Fill()) { menu.bgDefault },
            menu.rings,
            menu.Flowers(),
            new SceneObject("Foreground", RectTransform.Fill()) { menu.fgDefault },
            menu.buttonOpenAll,
            menu.backgroundClose,
        };
    }

    /// From back to front, the frog among them.
    SceneObject Flowers()
    {
        var flowers = new SceneObject("Flowers", RectTransform.Fill());
        // The frog's foot is at 534, and 450 - 534 = -84 with Y counted upward. A place at 500
        // gives -50 and is drawn behind the frog.
        foreach (var far in gacha10Placements.Where(h => h.rect!.anchoredPosition.Y > -84))
            flowers.Add(far);
        flowers.With(
            Skin.Art("lily-pad", PondLook.Spot(740, 520, 348, 135)),
            frog.owner,
            Skin.Area("Frog", PondLook.Spot(740, 430, 220, 220), OpenRandomFlower)
        );
        // The places not added above still have no parent. Sorting reads them all before the first
        // is added, and puts 664 before 752, so that lower flowers cover higher ones.
        foreach (var near in gacha10Placements.Where(h => h.Parent == null).OrderByDescending(h => h.rect!.anchoredPosition.Y))
            flowers.Add(near);
        return flowers;
    }
}

/// Shows rings where the water is touched.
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
        // The scale goes from 0.4 to 1.4 while the alpha falls from 0.7 to 0. The ring is then
        // destroyed, so that touches do not pile up objects.
        _ = new Tween(picture, 0, 1, timeToDestroyParticle, share =>
            (ring.localScale, picture.color) = (new(0.4f + share), Color.White.WithAlpha(0.7f * (1 - share)))
        )
        {
            ease = Ease.OutSine,
            completed = ring.Destroy,
        };
    }
}
