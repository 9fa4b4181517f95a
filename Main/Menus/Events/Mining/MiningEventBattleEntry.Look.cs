using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Events;

public sealed partial class MiningEventBattleEntry
{
    const float beside = 0.76f;

    public required SceneObject card;
    public required CanvasGroup seen;

    /// Dusk and a lock over everything but the name.
    public required CanvasGroup lockedEntry;
    public required Piece titleBand;
    public float lockFadeSpeed = 1;

    void ShowLock(bool isLocked)
    {
        lockedEntry.owner.SetActive(isLocked);
        titleBand.Name = isLocked ? "title-off" : "title-honey";
    }

    public void DeActivateLockedBackground()
    {
        SoundAssets.Play("node-unlock");
        titleBand.Name = "title-honey";
        new Tween(this, 1, 0, lockFadeSpeed, alpha => lockedEntry.alpha = alpha) { completed = () => lockedEntry.owner.SetActive(false) };
    }

    /// The level in the middle is the largest, and only its neighbours are seen beside it.
    protected override void OnFrame()
    {
        var away = MathF.Abs(view.Position - levelIndex);
        card.localScale = new(1 - (1 - beside) * Math.Min(1, away));
        seen.alpha = Math.Clamp(2 - away, 0, 1);
    }

    public static MiningEventBattleEntry Create(IReadOnlyList<string> banners)
    {
        Label title = Skin.Words("", 48, wrap: false, smallest: 30);
        Piece picture = new(banners[0]) { raycastTarget = false },
            band = new("title-honey") { raycastTarget = false };
        CanvasGroup seen = new(),
            shade = new() { blocksRaycasts = false };
        var things = Skin.Scroll(
            Skin.At(24, 414, 432, 128),
            true,
            new Row { spacing = 14, childAlignment = Anchor.MiddleCenter },
            out var scroll
        );
        scroll.content.pivot = new(0.5f, 0.5f);
        var classes = ClassTraitList.Create(Skin.Middle(0, 76), 74, false, out var signs);
        scroll.content.owner.Add(classes);
        var card = new SceneObject("Card", Skin.Middle(480, 560))
        {
            Skin.Art("shadow", RectTransform.Fill(-36, -36, -24, -48)),
            new SceneObject("Paper", RectTransform.Fill(), new Piece("panel-paper")),
            Skin.Framed(Skin.At(14, 14, 452, 280), new SceneObject("Picture", RectTransform.Fill(), picture)),
            UIStarContainer.Create(Skin.At(60, 340, 360, 76), 76, out var stars),
            things,
            new SceneObject("Locked", RectTransform.Fill(3, 3, 3, 6), shade)
            {
                new SceneObject(
                    "Dusk",
                    RectTransform.Fill(),
                    new Piece("panel-paper") { color = Skin.Dusk.WithAlpha(0.8f), raycastTarget = false }
                ),
                Skin.Art("sign-lock", Skin.At(172, 68, 130, 140)),
            },
            new SceneObject("Band", Skin.At(-14, 252, 508, 84), band)
            {
                new SceneObject("Level", RectTransform.Fill(40, 40, 4, 12), title),
            },
        };
        stars.customMaxStars = 3;
        var entry = new MiningEventBattleEntry
        {
            levelTitle = title,
            levelBanner = picture,
            banners = banners,
            starContainer = stars,
            classTraitList = signs,
            rewardContainer = scroll.content.owner,
            card = card,
            seen = seen,
            lockedEntry = shade,
            titleBand = band,
        };
        _ = new SceneObject("Level", RectTransform.Fill(), seen, entry) { card };
        return entry;
    }
}
