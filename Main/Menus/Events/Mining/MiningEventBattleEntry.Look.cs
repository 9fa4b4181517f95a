/*
 * Builds the card of a mine's level and animates it. Create nests picture, stars, rewards, lock
 * and title band in the card and adds the entry to the outer object, which also holds the canvas
 * group. In each frame OnFrame measures how far the carousel is from levelIndex and derives size
 * and opacity from that. ShowLock sets the locked look at once, DeActivateLockedBackground fades
 * it out.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Events;

public sealed partial class MiningEventBattleEntry
{
    /// <summary>
    /// Scale of a card that is one level or more away from the middle.
    /// </summary>
    const float beside = 0.76f;

    readonly CarouselView view;
    readonly SceneObject card = new("Card", Skin.Middle(480, 560));
    readonly CanvasGroup seen = new();
    readonly Label levelTitle = Skin.Words("", 48, wrap: false, smallest: 30);
    readonly Piece titleBand = new("title-honey") { raycastTarget = false };

    /// At least two pictures, so that neighbours differ.
    readonly IReadOnlyList<string> banners;
    readonly Piece levelBanner;
    readonly UIStarContainer starContainer = new() { size = 76, customMaxStars = 3 };
    readonly ClassTraitList classTraitList;
    readonly ScrollView rewards = Skin.Scroll(
        Skin.At(24, 414, 432, 128),
        true,
        new Row { spacing = 14, childAlignment = Anchor.MiddleCenter }
    );

    /// A shade and a lock over everything but the name.
    readonly CanvasGroup lockedEntry = new() { blocksRaycasts = false };

    MiningEventBattleEntry(CarouselView view, IReadOnlyList<string> banners)
    {
        this.view = view;
        this.banners = banners;
        // Only a start value until Init sets the drawn picture, but it means that the list must
        // not be empty.
        levelBanner = new(banners[0]) { raycastTarget = false };
        rewards.content.pivot = new(0.5f, 0.5f);
        // Shares the row with the rewards. InitRewards puts its cells in front of it.
        rewards.content.owner.Add(ClassTraitList.Create(Skin.Middle(0, 76), 74, false, out classTraitList));
    }

    void ShowLock(bool isLocked)
    {
        lockedEntry.owner.Active = isLocked;
        // The band lies above the shade of the lock, so it has to show the locked state with its
        // own picture.
        titleBand.Name = isLocked ? "title-off" : "title-honey";
    }

    public void DeActivateLockedBackground()
    {
        SoundAssets.Play("node-unlock");
        titleBand.Name = "title-honey";
        // The object is switched off only after the fade, as doing so earlier would cut the fade
        // short.
        new Tween(this, 1, 0, 1, alpha => lockedEntry.alpha = alpha) { completed = () => lockedEntry.owner.Active = false };
    }

    /// The level in the middle is the largest. Only its neighbours are visible beside it.
    protected override void OnFrame()
    {
        // At position 2.5, level 2 is 0.5 away and gets the scale 1 - 0.24 * 0.5 = 0.88. From a
        // distance of 1 on, it stays at 0.76.
        var away = MathF.Abs(view.Position - levelIndex);
        card.localScale = new(1 - (1 - beside) * Math.Min(1, away));
        // Fully visible up to one level away and gone at two: a distance of 1.5 gives 0.5. A card
        // at 0 must not catch presses either.
        seen.alpha = Math.Clamp(2 - away, 0, 1);
        seen.blocksRaycasts = seen.alpha > 0;
    }

    public static MiningEventBattleEntry Create(CarouselView view, IReadOnlyList<string> banners)
    {
        var entry = new MiningEventBattleEntry(view, banners);
        // The outer object keeps its size while only the card inside is scaled, so the shrinking
        // does not change the space a level takes in the carousel.
        return new SceneObject("Level", RectTransform.Fill(), entry.seen)
        {
            entry.card.With(
                Skin.Art("shadow", RectTransform.Fill(-36, -36, -24, -48)),
                new SceneObject("Paper", RectTransform.Fill(), new Piece("panel-paper")),
                Skin.Framed(Skin.At(14, 14, 452, 280), new SceneObject("Picture", RectTransform.Fill(), entry.levelBanner)),
                new SceneObject("Stars", Skin.At(60, 340, 360, 76), entry.starContainer),
                entry.rewards.owner,
                new SceneObject("Locked", RectTransform.Fill(3, 3, 3, 6), entry.lockedEntry)
                {
                    new SceneObject(
                        "Dusk",
                        RectTransform.Fill(),
                        new Piece("panel-paper") { color = Skin.Dusk.WithAlpha(0.8f), raycastTarget = false }
                    ),
                    Skin.Art("sign-lock", Skin.At(172, 68, 130, 140)),
                },
                new SceneObject("Band", Skin.At(-14, 252, 508, 84), entry.titleBand)
                {
                    new SceneObject("Level", RectTransform.Fill(40, 40, 4, 12), entry.levelTitle),
                }
            ),
        }.Add(entry);
    }
}
