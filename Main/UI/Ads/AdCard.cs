using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// Shown in place of an advert: a stage with a performing hero, and the remaining time.
sealed class AdCard(float seconds, Action<AdsShowCompletionState> finished) : Component
{
    readonly ProgressBar bar = Skin.Bar("violet", Skin.Middle(520, 40, 430, 150));
    float passed;

    protected override void OnFrame()
    {
        // Unscaled time lets the advert run out even while the game's time scale is 0.
        passed += Clock.UnscaledStep;
        // The last frame usually overshoots, as with 5.02 of 5 seconds, so the share is held at 1.
        bar.Value = Math.Min(1, passed / seconds);
        if (passed >= seconds)
            finished(AdsShowCompletionState.COMPLETED);
    }

    /// <summary>
    /// Without a hero the stage stays empty, the ADS_CARD_MEANWHILE line is left out and general
    /// texts replace the name and description.
    /// </summary>
    public static SceneObject Create(PlayableUnitData? hero, float seconds, Action<AdsShowCompletionState> finished)
    {
        var card = new AdCard(seconds, finished);
        var leave = Skin.Button(
            "ADS_CARD_LEAVE",
            Tone.Rose,
            () => finished(AdsShowCompletionState.SKIPPED),
            Skin.Middle(340, 104, 430, 260),
            42
        );
        // It costs the reward.
        (leave.Need<Button>().isDear, leave.Need<Button>().isAside) = (true, true);
        Label name = Skin.Words(hero?.GetNameLoca() ?? TextProvider.GetText("ADS_CARD_TITLE"), 60, smallest: 36),
            text = Skin.Sentence(hero?.GetDescriptionLoca() ?? TextProvider.GetText("ADS_CARD_TEXT"), 32, Skin.Cream, smallest: 22);
        return new("Advert", new Canvas { sortingLayer = SortingLayer.AboveAll, sortingOrder = 15 }, card)
        {
            new SceneObject("Dark", RectTransform.Fill(), new Image { color = Skin.Night }),
            new SceneObject("Backdrop", RectTransform.Fill(), new Piece("backdrop")),
            Skin.Framed(
                Skin.Middle(830, 700, -300),
                Skin.Art("theatre", RectTransform.Fill()),
                hero == null ? null : Performer.Create(hero)
            ),
            hero == null
                ? null
                : Skin.Text(Skin.Words("", 30, Skin.Honey, smallest: 20), Skin.Middle(560, 44, 430, -236), "ADS_CARD_MEANWHILE"),
            Skin.Text(name, Skin.Middle(560, 84, 430, -170)),
            Skin.Text(text, Skin.Middle(540, 220, 430, -4)),
            card.bar.owner,
            leave,
        };
    }

    /// Turns to the audience and plays all animations of the hero.
    sealed class Performer : Component
    {
        static readonly string[] programme = ["Idle Variant", "Action A", "Action B"];
        int number;

        protected override void OnStart() => Rest();

        /// <summary>
        /// Idle runs for half a second before Act takes over, and Act returns here when its
        /// animation ends.
        /// </summary>
        void Rest()
        {
            Get<LoadedSkeleton>()!.Play("Idle", true);
            DelayReal(Act, 0.5f);
        }

        /// <summary>
        /// The remainder keeps the index within the list: 0, 1, 2, then 3 % 3 = 0 again.
        /// </summary>
        void Act() => Get<LoadedSkeleton>()!.Play(programme[number++ % programme.Length], then: Rest);

        /// <summary>
        /// The hero must have a prefabAssetReference, because its key is read without a check.
        /// </summary>
        public static SceneObject Create(PlayableUnitData hero)
        {
            var figure = LoadedSkeleton.Create(hero.prefabAssetReference!.Key, Skin.Middle(0, 0, 0, 226), out _);
            figure.Need<SkeletonGraphic>().scale = 1.7f;
            figure.Add(new Performer());
            return figure;
        }
    }
}
