/*
 * Plays the victory page in two stages: a chest that opens, then a page with the rewards and the
 * cheering team. Init starts the OpenChest routine, which waits and calls ShowRewards; Skip takes
 * the same step at once. The state field tells which stage is running, and CanClose lets the
 * screen go only after the last one. ShowRewards also sums up the event score, which the info
 * button later passes to ScoreDetailData.
 */
using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// The chest opens, then the rewards appear one after the other.
public sealed class UiVictory : Component
{
    /// <summary>
    /// Runs from top to bottom. If there is no reward to show, REWARDS_SHOWING turns into ENDED
    /// within the same call.
    /// </summary>
    enum State
    {
        NOT_STARTED,
        CHEST_OPENING,
        REWARDS_SHOWING,
        ENDED,
    }

    /// By `BattleModeEnum`.
    static readonly string[] jingleVictory =
    [
        "jingle-victory",
        "jingle-victory-mirror",
        "jingle-victory-bean",
        "jingle-victory-castle",
        "jingle-victory-event",
        "jingle-victory-event",
    ];

    /// Seconds from the opening of the chest until the rewards appear.
    const float transitionTime = 2;

    readonly SceneObject chest;
    readonly SceneObject contents;
    readonly SceneObject rewardContainer = new(
        "Rewards",
        RectTransform.Fill(48, 48, 92, 44),
        new GridLayout
        {
            cellSize = new(170, 176),
            spacing = new(20, 16),
            childAlignment = Anchor.MiddleCenter,
            centresLastRow = true,
            keepsPlaces = true,
        }
    );
    readonly SceneObject window = Skin.Window("Window", Skin.Middle(1060, 530, 0, 36));
    readonly SceneObject winners = new("Winners", Skin.Middle(1600, 900));
    readonly SceneObject[] starObjects = [Star(-212, -176, 176), Star(0, -134, 224), Star(212, -176, 176)];
    readonly UIRewardAnimationController rewardAnimController = new();
    readonly LoadedSkeleton chestOpening;
    readonly BattleResultScreen screen;

    /// <summary>
    /// Kept so that Skip can stop the routine before it shows the rewards a second time.
    /// </summary>
    Routine? openChestRoutine;
    State state;
    /// <summary>
    /// Sum of the score items among the loots, counted anew by ShowRewards.
    /// </summary>
    long score;

    public UiVictory(BattleResultScreen screen)
    {
        this.screen = screen;
        foreach (var star in starObjects)
            star.Add(new Popping());
        var figure = LoadedSkeleton.Create("things/chest", RectTransform.At(0, -206, 10, 10), out chestOpening);
        figure.localScale = new(1.35f);
        // The stars are added as left, right, middle, because Popping takes its delay from the
        // sibling index and the large middle one is to come last.
        chest = new("Chest", RectTransform.Fill())
        {
            Rays(20, Color.White),
            Skin.Art("warm-glow", Skin.Middle(760, 760, 0, 30)),
            new SceneObject("Scene", Skin.Middle(1600, 900))
            {
                Ribbon(44),
                new SceneObject("Stars", RectTransform.Fill()) { starObjects[0], starObjects[2], starObjects[1] },
                figure,
            },
        };
        contents = new("Contents", RectTransform.Fill(), rewardAnimController)
        {
            Rays(-20, Color.White.WithAlpha(0.6f)),
            winners,
            window.With(rewardContainer, Ribbon(-68)),
        };
    }

    /// <summary>
    /// The state alone is not enough: the animation controller must also report that the rewards
    /// were seen.
    /// </summary>
    public bool CanClose() => state == State.ENDED && rewardAnimController.IsSeen;

    BattleResultData Record => screen.Record;

    public void Init()
    {
        rewardAnimController.SetOnAnimationCompletedCallback(OnRewardAnimationComplete);
        chest.Active = true;
        contents.Active = false;
        var mode = Record.battleConfig.battle.mode;
        // Only these three modes award stars. The array runs from left to right, so two stars
        // light the left and the middle one.
        foreach (var (i, star) in starObjects.Index())
            star.Active = mode is BattleModeEnum.MIRROR or BattleModeEnum.FARMING or BattleModeEnum.SPECIAL && i < Record.numStars;
        // The mode is used as index, so the jingle list must follow the order of BattleModeEnum
        // and needs an entry for each mode played here.
        SoundManager.instance.PlayJingle(BattleSounds.Of(jingleVictory[(int)mode]));
        state = State.CHEST_OPENING;
        openChestRoutine = StartRoutine(OpenChest());
    }

    IEnumerator OpenChest()
    {
        SoundManager.instance.PlayMenuSound(BattleSounds.Of("chest-open"));
        // The opened pose loops until the page replaces the chest.
        chestOpening.Play("Open", then: () => chestOpening.Play("Opened", true));
        yield return Wait.Seconds(transitionTime);
        ShowRewards();
        openChestRoutine = null;
    }

    /// <summary>
    /// Runs once for each victory, either from OpenChest or from Skip, since both reach it only
    /// while the chest is opening. A second run would add the cells and the winners again.
    /// </summary>
    public void ShowRewards()
    {
        (score, state) = (0, State.REWARDS_SHOWING);
        chest.Active = false;
        contents.Active = true;
        rewardAnimController.ClearRewardList();
        var items = GameDataManager.Current!.GetItemDataList();
        var shown = 0;
        // Leaves out loots with quantity 0, loots from other sources than the battle, and items
        // missing from the game data.
        foreach (var loot in Record.loots)
        {
            if (
                loot.quantity == 0
                || (ReceivableSourceEnum)loot.source is not (ReceivableSourceEnum.BATTLE or ReceivableSourceEnum.CASTLE_BATTLE)
                || !items.TryGetValue(loot.instanceId, out var item)
            )
                continue;
            var cell = RewardUtils.Create(true, item, loot.quantity, rewardContainer, () => UIReward.Create(170), false, true);
            if (cell != null)
                shown++;
            if (cell != null && item is UnitItemData)
                AddRays(cell);
            rewardAnimController.AddReward(cell);
            if (item is not EventItemData { isScore: true })
                continue;
            // Counted even if no cell was made, so the total does not depend on what is displayed.
            score += loot.quantity;
            // The button reads the score field when pressed, so it shows the sum of all score
            // items and not just of those up to this cell.
            if (cell != null && Record.score != null)
                cell.visualItemDataHolder!.Add(
                    Skin.Button(
                        "",
                        Tone.Blue,
                        () => OpenScoreDetail(item),
                        RectTransform.At(Anchor.UpperRight, 8, 14, 72, 70),
                        26,
                        "sign-info"
                    )
                );
        }
        ShowPage(shown);
        ShowWinners();
        // Without a cell there is no animation to wait for, so the page can be closed at once.
        if (shown == 0)
            state = State.ENDED;
        else
            rewardAnimController.StartAnim(BattleSounds.First("reward-pop"));
    }

    /// As high as its rewards, of which a few are shown larger. The stars stay above it.
    void ShowPage(int shown)
    {
        // Five cells of 170 with gaps of 20 take 930, which fits the 964 that the container has
        // inside the window.
        const int inRow = 5;
        var size =
            shown <= 3 ? 1.4f
            : shown == 4 ? 1.15f
            : 1;
        // Rounds up: 5 rewards need one row, 6 need two. An empty page keeps the height of one
        // row.
        var rows = Math.Max(1, (shown + inRow - 1) / inRow);
        rewardContainer.localScale = new(size);
        // A row takes 192, the cell height of 176 plus the gap of 16. Two rewards give 130 + 192 *
        // 1.4 = 398.8, seven give 130 + 2 * 192 = 514.
        window.rect!.sizeDelta = new(1060, 130 + rows * 192 * size);
        // Repeats the stars that Init activated, since the originals vanish with the chest.
        foreach (var (i, star) in starObjects.Index())
            if (star.Active)
                window.Add(Star((i - 1) * 132, i == 1 ? 190 : 168, 126));
    }

    /// The team cheers on both sides of the page, and no longer on the field behind it.
    void ShowWinners()
    {
        BattleRunner.Instance?.HideFighters();
        (float X, float Y, float Size)[] places = [(-610, 190, 0.9f), (610, 190, 0.9f), (-700, 330, 1.05f), (700, 330, 1.05f)];
        // Zip stops at the shorter list, so at most four heroes appear, alternating between left
        // and right.
        foreach (var (hero, place) in Record.battleConfig.playerUnitList.OfType<PlayableUnitConfig>().Zip(places))
        {
            var data = hero.unitData!;
            var figure = Skin.Figure(data.unitNameReference, Skin.Middle(0, 0, place.X, place.Y), place.Size, place.X > 0);
            var skeleton = figure.Need<LoadedSkeleton>();
            // Mood and skin belong to the loaded body, so they are set in this callback and not on
            // the figure directly.
            skeleton.whenThere = body =>
            {
                body.mood = "happy";
                if (data.visualSkin.Length > 0)
                    body.SetSkin(data.visualSkin);
            };
            skeleton.PlayOutOfStep("Cheer");
            winners.Add(figure);
        }
    }

    /// A new hero gets rays.
    static void AddRays(UIReward cell)
    {
        var rays = new SceneObject("Rays", Skin.Middle(420, 420), new Piece("rays") { raycastTarget = false }, new SlowTurn());
        cell.owner.Add(rays);
        // Puts the rays before the other children of the cell, so that the item comes after them.
        rays.SiblingIndex = 0;
    }

    void OnRewardAnimationComplete() => state = State.ENDED;

    /// Shows all rewards at once.
    public void Skip()
    {
        if (state == State.CHEST_OPENING)
        {
            // Otherwise the waiting routine would still call ShowRewards after this method did.
            StopRoutine(openChestRoutine);
            ShowRewards();
        }
        // The rewards must be on the page by now, so a skipped chest goes through ShowRewards
        // first.
        rewardAnimController.SkipAnim();
        state = State.ENDED;
    }

    protected override void OnDestroy() => SoundManager.instance.StopJingle();

    /// <summary>
    /// The score may be asserted here because the button exists only where Record.score is set.
    /// </summary>
    void OpenScoreDetail(ItemData item) => Navigation.OpenPopup(ScoreDetailData.Of(score, Record.score!, item.iconRef));

    /// <summary>
    /// Takes the distance below the upper edge: 44 becomes -44, and -68 lifts the ribbon above the
    /// window.
    /// </summary>
    static SceneObject Ribbon(float y) =>
        Skin.Art("ribbon", RectTransform.At(Anchor.UpperCenter, 0, -y, 740, 106))
            .With(Skin.Text(Skin.Words("", 70), RectTransform.Fill(90, 90, 0, 24), "BATTLE_VICTORY"));

    static SceneObject Star(float x, float y, float size) => Skin.Art("star-great", RectTransform.At(Anchor.UpperCenter, x, y, size, size));

    static SceneObject Rays(float y, Color color) =>
        new("Rays", Skin.Middle(1300, 1300, 0, y), new Piece("rays") { raycastTarget = false, color = color }, new SlowTurn());

    /// <summary>
    /// The button stands beside chest and contents, so it remains when one replaces the other, and
    /// an early press can skip.
    /// </summary>
    public SceneObject Build()
    {
        var next = Skin.Button("BATTLE_CONTINUE", Tone.Green, screen.OnContinue, RectTransform.At(Anchor.LowerCenter, 0, 30, 380, 114), 54);
        next.Need<Button>().isMain = true;
        return new("Victory", RectTransform.Fill(), this) { chest, contents, next };
    }

    /// Stars appear one after the other, the large one last.
    sealed class Popping : Component
    {
        protected override void OnStart()
        {
            // Hidden at first, or the star would be seen at full size during its delay.
            owner.localScale = new(0);
            // Sibling indexes 0, 1 and 2 start after 0.7, 0.95 and 1.2 seconds. The last star is
            // done at 1.55, before the chest gives way after 2 seconds.
            _ = new Sequence(this)
            {
                0.7f + 0.25f * owner.SiblingIndex,
                new Tween(this, 0, 1, 0.35f, s => owner.localScale = new(s)) { ease = Ease.OutBack },
            };
        }
    }
}
