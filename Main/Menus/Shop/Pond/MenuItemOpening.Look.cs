/*
 * Builds the screen that reveals a single wish: a large lotus on the pond, the frog on its pad and
 * a page that describes the reward. The constructor creates the parts that start hidden and links
 * the stars with the progress bar; the template method stacks everything from back to front. The
 * order and the holders matter, since the base class replaces scenery and frog in place. A tap
 * anywhere is recorded in isRead.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Shop;

public sealed partial class MenuItemOpening
{
    /// <summary>
    /// Scaled by 2.3 where it is placed, so its reward and petals grow with it.
    /// </summary>
    readonly Lotus lotus = new(PondLook.Spot(800, 520));

    /// The hero whose shards were drawn, between the petals.
    readonly UnitViewerSimple unitViewer = new();
    /// <summary>
    /// Hidden at first, with frame, icon, count, name, sentence, stars and progress of the reward.
    /// </summary>
    readonly SceneObject page;
    readonly Piece frame = new("cell-common") { raycastTarget = false };
    readonly LoadedImage shardIcon = LoadedImage.Create(Skin.At(50, 42, 146, 146));
    readonly Label shardCount = Skin.Words("", 44, wrap: false, align: HorizontalAlignment.Right);
    readonly Label unitName = Skin.Print("", 52, wrap: false, smallest: 30, align: HorizontalAlignment.Left);
    readonly Label unitSentence = Skin.Sentence("", 25, smallest: 18, align: HorizontalAlignment.Left);
    readonly ShardProgressBar shardProgressBar;

    /// Invites to tap.
    readonly SceneObject next = new SceneObject(
        "Next",
        RectTransform.At(Anchor.MiddleRight, 100, 0, 84, 84),
        new Piece("sign-next") { raycastTarget = false },
        new Breathing()
    ).Hidden();

    /// Covers the pond while the player is led back to the shop.
    readonly SceneObject blackMask = new SceneObject("Mask", RectTransform.Fill(), new Image { color = Skin.Night }).Hidden();

    readonly MenuSound itemAppearSound = SoundAssets.Sound("wish");
    readonly MenuSound itemOpeningSound = SoundAssets.Sound("flower-open");
    readonly MenuSound transitionSound = SoundAssets.Sound("hero-transition");
    readonly MenuSound newUnitSound = SoundAssets.Sound("hero-appears");

    MenuItemOpening()
        : base(PondLook.Frog(236, 664, 1.7f, "figures/tad"))
    {
        canBack = false;
        // Routines do not run in a disabled menu, and the opening starts during the transition.
        disableDuringLoading = false;
        // Put into the lotus's secret holder, so that the hero is drawn behind the front petals
        // and moves with the flower. It is hidden at first; Lotus.Reveal activates the content it
        // is given.
        lotus.secret.Add(UnitViewerImage.Create(Skin.Middle(190, 190, 0, -128), out unitViewer.viewer).Hidden());
        // The stars are created before the progress bar because the bar takes them as an argument.
        page = new SceneObject("Page", PondLook.Spot(800, 760, 980, 240), new Piece("panel-page") { raycastTarget = false })
        {
            new SceneObject("Frame", Skin.At(44, 36, 158, 158), frame),
            shardIcon.owner,
            new SceneObject("Count", Skin.At(60, 146, 140, 52), shardCount),
            new SceneObject("Name", Skin.At(226, 22, 450, 52), unitName),
            new SceneObject("Sentence", Skin.At(226, 76, 710, 70), unitSentence),
            UIStarContainer.Create(Skin.At(694, 34, 240, 48), 44, out var stars),
            ShardProgressBar.Create(Skin.At(250, 154, 682, 44), stars, out shardProgressBar),
            next,
        }.Hidden();
    }

    [Template("menu/ITEM_OPENING")]
    static SceneObject Create()
    {
        var menu = new MenuItemOpening();
        // Background and foreground each get a holder of their own: LoadDecoration destroys the
        // usual picture and loads the offer's into its parent, so the depth is kept. The tap area
        // comes after the page and covers the whole screen, so taps on the page count too. The
        // mask is last, to cover everything.
        return new("One wish", RectTransform.Fill(), menu)
        {
            new SceneObject("Background", RectTransform.Fill()) { menu.bgDefault },
            new SceneObject(
                "Rays",
                PondLook.Spot(800, 370, 1400, 1400),
                new Piece("rays") { raycastTarget = false, color = Color.White.WithAlpha(0.6f) },
                new SlowTurn()
            ),
            menu.lotus.owner.Scaled(2.3f),
            Skin.Art("lily-pad", PondLook.Spot(235, 654, 330, 128)),
            menu.frog.owner,
            new SceneObject("Foreground", RectTransform.Fill()) { menu.fgDefault },
            menu.page,
            Skin.Area("Read", RectTransform.Fill(), () => menu.isRead = true),
            menu.blackMask,
        };
    }
}
