using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Shop;

public sealed partial class MenuItemOpening
{
    [Template("menu/ITEM_OPENING")]
    static SceneObject Create()
    {
        Label name = Skin.Print("", 52, wrap: false, smallest: 30, align: HorizontalAlignment.Left),
            sentence = Skin.Sentence("", 25, smallest: 18, align: HorizontalAlignment.Left),
            count = Skin.Words("", 44, wrap: false, align: HorizontalAlignment.Right);
        var water = PondLook.Water(out var pond);
        var reeds = PondLook.Reeds(out var before);
        var tad = PondLook.Frog(236, 664, 1.7f, "figures/tad", out var frog);
        var flower = Lotus.Create(PondLook.Spot(800, 520), out var lotus);
        flower.localScale = new(2.3f);
        var figure = UnitViewerImage.Create(Skin.Middle(190, 190, 0, -128), out var viewer);
        figure.SetActive(false);
        lotus.secret.Add(figure);
        var frame = new Piece("cell-common") { raycastTarget = false };
        var shard = LoadedImage.Create(Skin.At(50, 42, 146, 146), out var icon);
        var page = new SceneObject("Page", PondLook.Spot(800, 760, 980, 240), new Piece("panel-page") { raycastTarget = false })
        {
            new SceneObject("Frame", Skin.At(44, 36, 158, 158), frame),
            shard,
            new SceneObject("Count", Skin.At(60, 146, 140, 52), count),
            new SceneObject("Name", Skin.At(226, 22, 450, 52), name),
            new SceneObject("Sentence", Skin.At(226, 76, 710, 70), sentence),
            UIStarContainer.Create(Skin.At(694, 34, 240, 48), 44, out var stars),
            ShardProgressBar.Create(Skin.At(250, 154, 682, 44), stars, out var gauge),
        };
        page.SetActive(false);
        var mask = new SceneObject("Mask", RectTransform.Fill(), new Image { color = Skin.Night });
        mask.SetActive(false);
        var menu = new MenuItemOpening
        {
            bgDefault = pond,
            fgDefault = before,
            frog = frog,
            lotus = lotus,
            unitName = name,
            unitSentence = sentence,
            unitViewer = new() { viewer = viewer },
            page = page,
            shardProgressBar = gauge,
            rarity = new() { frame = frame },
            shardIcon = icon,
            shardCount = count,
            blackMask = mask,
            itemAppearSound = SoundAssets.Sound("wish"),
            itemOpeningSound = SoundAssets.Sound("flower-open"),
            transitionSound = SoundAssets.Sound("hero-transition"),
            newUnitSound = SoundAssets.Sound("hero-appears"),
        };
        return new("One wish", RectTransform.Fill(), menu)
        {
            water,
            new SceneObject(
                "Rays",
                PondLook.Spot(800, 370, 1400, 1400),
                new Piece("rays") { raycastTarget = false, color = Color.White.WithAlpha(0.6f) },
                new SlowTurn()
            ),
            flower,
            Skin.Art("lily-pad", PondLook.Spot(235, 654, 330, 128)),
            tad,
            reeds,
            page,
            mask,
        };
    }
}
