/*
 * Builds the scene of the temple menu and plays its two changing displays, the lenders and the
 * celebration of a newly linked hero. Create makes the menu first and then hangs its fields into
 * the tree. ShowLenders redraws the figures on the clouds, while PlayLink starts the celebration
 * and leaves it to FadeLink to hide it again. Both find parts by their position among the
 * children, so the order in Create must match the indexes used here.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Home.Temple;

public sealed partial class MenuLinkedLvl
{
    /// Feet and size of the heroes who lend their level, the strongest first.
    static readonly (float X, float Y, float Size)[] clouds = [(200, 836, 0.8f), (590, 836, 0.8f), (190, 456, 0.74f), (610, 456, 0.74f)];

    /// <summary>
    /// Used for the cell size and again by WideRows, which counts on exactly two rows of this
    /// height.
    /// </summary>
    const float nicheHeight = 295;
    /// <summary>
    /// The smallest gap between rows. WideRows adds a share of the spare height to it.
    /// </summary>
    const float nicheGap = 7;

    readonly Label lvlText = Skin.Words("", 86, wrap: false);

    /// Shown while there are fewer than four lenders.
    readonly UiStrip countError = new() { text = Skin.Words("", 32) };
    readonly ProgressText countText = new()
    {
        text = Skin.Words("", 42, wrap: false, align: HorizontalAlignment.Right),
        color = Skin.Cream,
    };
    readonly UnitFilter uiFilter = UnitFilter.Create(Skin.At(20, 120, 780, 88), new Row { spacing = 2 });
    public readonly SceneObject slotContainer = new(
        "Niches",
        RectTransform.Fill(20, 20, 284, 6),
        new GridLayout
        {
            cellSize = new(244, nicheHeight),
            spacing = new(16, nicheGap),
            childAlignment = Anchor.UpperLeft,
        },
        new WideRows()
    );
    /// <summary>
    /// Holds one place per entry of clouds, in reverse order, each with the cloud as its first
    /// child.
    /// </summary>
    readonly SceneObject lenders = new("Lenders", RectTransform.At(Anchor.LowerCenter, 0, 0, 780, 900));

    /// Shown when a hero has been put into a slot.
    readonly SceneObject linkedAnim = new("Borrowed", RectTransform.Fill(), new RectMask(), new CanvasGroup { blocksRaycasts = false })
    {
        Active = false,
    };
    readonly UnitMiniItem animUnit = UnitMiniItem.Create(260);
    readonly AnimatedCount animLvl = new() { text = Skin.Words("", 62, Skin.Lent, false), duration = 1.1f };

    /// <summary>
    /// The heroes whose figures are drawn now, kept so that ShowLenders can tell whether it has to
    /// rebuild them.
    /// </summary>
    readonly List<PlayableUnitConfig> shownLenders = [];

    void ShowLenders()
    {
        var enough = Temple.Highest.Count == GameConstants.linkedLvlCount;
        countError.Reset(enough ? "" : "LINKED_LVL_COUNT_ERROR", GameConstants.linkedLvlCount.ToString());
        // UseSlot also puts this text into the title of the hero selection, so it has to be up to
        // date before a slot is tapped.
        lvlText.text = enough ? Temple.LinkedLvl.ToString() : "?";
        // The comparison includes the order, so two lenders who swap ranks are redrawn. The level
        // above is set before this return because it can change while the heroes stay the same.
        if (shownLenders.SequenceEqual(Temple.Highest))
            return;
        shownLenders.Clear();
        shownLenders.AddRange(Temple.Highest);
        foreach (var (i, hero) in shownLenders.Index())
        {
            // Create added the clouds in reverse, so the places are counted from the end: hero 0
            // takes the last child, which was built from clouds[0], and hero 3 takes the first of
            // the four.
            var place = lenders.Children[^(i + 1)];
            // The first child is the cloud and stays. ToList copies the rest, so that destroying a
            // figure can't disturb the loop.
            foreach (var before in place.Children.Skip(1).ToList())
                before.Destroy();
            // The figure grows with its cloud: a size of 0.8 gives a scale of 1.12, and 0.74 gives
            // 1.036.
            place.Add(Skin.Figure(hero.unitData!.unitNameReference, Skin.Middle(0, 0), clouds[i].Size * 1.4f));
        }
    }

    /// Counts from the hero's own level to the linked one.
    void PlayLink(PlayableUnitConfig hero)
    {
        animUnit.Init(hero, false, null);
        animUnit.Show(false);
        // A count still running for an earlier hero is stopped before the new start value is
        // shown.
        animLvl.StopAnim();
        animLvl.Text = TextProvider.GetText("LEVEL_SHORT");
        animLvl.DisplayValue(hero.level);
        animLvl.Increment = new(hero.level, hero.GetLevel(), true);
        linkedAnim.Active = true;
        SoundAssets.Play("link");
        var group = linkedAnim.Need<CanvasGroup>();
        // FadeLink leaves the group at 0, so a second celebration would be invisible without this.
        group.alpha = 1;
        // Child 1 is "Celebrated" and child 0 the dimming layer, which must keep covering the
        // whole sky while the card grows.
        _ = new Tween(this, 0.6f, 1, 0.3f, size => linkedAnim.Children[1].localScale = new(size)) { ease = Ease.OutBack, unscaled = true };
        // The growth ends at 0.3, the count runs from 0.45 for 1.1 and so ends at about 1.55, and
        // the fade at 2.2 leaves the final level readable for a moment.
        Delay(animLvl.StartAnim, 0.45f);
        Delay(FadeLink, 2.2f);
    }

    void FadeLink()
    {
        var group = linkedAnim.Need<CanvasGroup>();
        // The layer is switched off only when the fade has completed, as switching it off earlier
        // would cut the fade short.
        _ = new Tween(this, 1, 0, 0.4f, alpha => group.alpha = alpha) { completed = () => linkedAnim.Active = false, unscaled = true };
    }

    [Template("menu/LINKED_LVL_MENU")]
    static SceneObject Create()
    {
        // The menu has to exist before the tree, because its fields are the parts placed below and
        // its lenders need their clouds first.
        var menu = new MenuLinkedLvl();
        // Lower clouds are drawn in front of the others.
        foreach (var (x, y, size) in clouds.Reverse())
            menu.lenders.Add(
                new SceneObject("Lender", Skin.At(x, y, 0, 0))
                {
                    Skin.Art("cloud-stand", Skin.Middle(340 * size, 114 * size, 0, 20 * size)),
                }
            );
        return new("Temple", RectTransform.Fill(), menu, menu.countText)
        {
            Skin.Ground("temple"),
            // Everything left of the wall.
            new SceneObject("Sky", RectTransform.Fill(0, 820))
            {
                menu.lenders,
                new SceneObject("Level", RectTransform.At(Anchor.LowerCenter, 10, 180, 360, 360))
                {
                    Skin.Art("warm-glow", RectTransform.Fill()),
                    Skin.Art("star-great", Skin.Middle(220, 220, 0, -6)),
                    Skin.Text(menu.lvlText, Skin.Middle(170, 100, 0, 2)),
                },
                new SceneObject(
                    "Missing",
                    RectTransform.At(Anchor.LowerCenter, 0, 30, 600, 100),
                    new Piece("panel-glass") { raycastTarget = false },
                    menu.countError
                )
                {
                    // The label lies one level below the strip component that writes to it, so
                    // both places must refer to the same countError.
                    new SceneObject("Text", RectTransform.Fill(24, 24, 10, 10), menu.countError.text),
                },
                menu.linkedAnim.With(
                    new SceneObject("Dim", RectTransform.Fill(), new Image { color = Skin.Dim, raycastTarget = false }),
                    new SceneObject("Celebrated", Skin.Middle(600, 620, 0, 20))
                    {
                        new SceneObject("Rays", Skin.Middle(860, 860), new Piece("rays") { raycastTarget = false }, new SlowTurn()),
                        Skin.Art("warm-glow", Skin.Middle(620, 620)),
                        new SceneObject("Card", Skin.Middle(260, 286, 0, -60)) { menu.animUnit.owner },
                        new SceneObject("Level", Skin.Middle(420, 100, 0, 150), menu.animLvl.text, menu.animLvl),
                    }
                ),
            },
            new SceneObject(
                "Wall",
                new RectTransform
                {
                    anchorMin = new(1, 0),
                    anchorMax = new(1, 1),
                    pivot = new(1, 0.5f),
                    sizeDelta = new(820, 0),
                },
                new Image { color = Color.Hex("#211F50").WithAlpha(0.88f) }
            )
            {
                new SceneObject("Edge", Skin.At(0, 0, 4, 2000), new Image { color = Color.Hex("#7C62C4"), raycastTarget = false }),
                menu.uiFilter.owner,
                Skin.Text(
                    Skin.Words("", 36, wrap: false, align: HorizontalAlignment.Left),
                    Skin.At(26, 222, 500, 52),
                    "LINKED_LVL_RESTING"
                ),
                Skin.Text(menu.countText.text, Skin.At(586, 222, 200, 52)),
                menu.slotContainer,
            },
        };
    }

    /// Spreads the rows over the height of the window.
    sealed class WideRows : Component
    {
        /// <summary>
        /// Spreads once at the start as well, since the size may already be final and no change
        /// event would follow.
        /// </summary>
        protected override void OnStart()
        {
            owner.rect!.SizeChanged += Spread;
            Spread();
        }

        /// <summary>
        /// Takes back the subscription made in OnStart, and does nothing if the rect is already
        /// gone.
        /// </summary>
        protected override void OnDestroy() => owner.rect?.SizeChanged -= Spread;

        void Spread()
        {
            // A height of 900 leaves 900 - 590 - 7 = 303 free: the row gap becomes 7 + 101 = 108
            // and the third padding value 50. Below 597 nothing is free, and the gap stays at 7.
            var free = Math.Max(0, owner.rect!.Size.Y - 2 * nicheHeight - nicheGap);
            var grid = owner.Need<GridLayout>();
            // Only Y is replaced, so the gap of 16 between columns stays.
            grid.spacing = grid.spacing with { Y = nicheGap + free / 3 };
            grid.padding = new(0, 0, (int)(free / 6), 0);
        }
    }
}
