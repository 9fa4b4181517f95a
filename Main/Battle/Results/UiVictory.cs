using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// The chest opens, then its contents are shown one by one.
public sealed class UiVictory : Component
{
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

    /// Seconds until the rewards.
    public float transitionTime = 2,
        repeatedTransitionTime = 0.8f;
    public required SceneObject victoryObject1;
    public required SceneObject victoryObject2;
    public required SceneObject rewardContainer;
    public required List<SceneObject> starObjects;
    public required UIRewardAnimationController rewardAnimController;
    public required LoadedSkeleton chestOpening;

    BattleResultData resultData = null!;
    Routine? openChestRoutine;
    State state;
    long score;

    public bool CanClose() => state == State.ENDED;

    public void Init(BattleResultData data)
    {
        rewardAnimController.SetOnAnimationCompletedCallback(OnRewardAnimationComplete);
        resultData = data;
        victoryObject1.SetActive(true);
        victoryObject2.SetActive(false);
        var countsStars = data.battleConfig.battle.mode is BattleModeEnum.MIRROR or BattleModeEnum.FARMING or BattleModeEnum.SPECIAL;
        foreach (var (i, star) in starObjects.Index())
            star.SetActive(countsStars && i < data.numStars);
        SoundManager.instance?.PlayJingle(BattleSounds.Of(jingleVictory[(int)data.battleConfig.battle.mode]));
        state = State.CHEST_OPENING;
        openChestRoutine = StartRoutine(OpenChest());
    }

    /// Who has won here before knows the chest.
    bool IsRepeated => UserInfo.Get().BattleHistoryManager.GetBattleHistorySummary(resultData.battleConfig.battle)?.count > 1;

    IEnumerator OpenChest()
    {
        SoundManager.instance?.PlayMenuSound(BattleSounds.Of("chest-open"));
        chestOpening.Play("Open", then: () => chestOpening.Play("Opened", true));
        yield return Wait.Seconds(IsRepeated ? repeatedTransitionTime : transitionTime);
        ShowRewards();
        openChestRoutine = null;
    }

    public void ShowRewards()
    {
        (score, state) = (0, State.REWARDS_SHOWING);
        victoryObject1.SetActive(false);
        victoryObject2.SetActive(true);
        rewardAnimController.ClearRewardList();
        var items = GameDataManager.Current!.GetItemDataList();
        var shown = 0;
        foreach (var loot in resultData.loots)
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
            score += loot.quantity;
            if (cell != null && resultData.score != null)
                cell.owner.Add(
                    Skin.Button("", Tone.Blue, OpenScoreDetail, RectTransform.At(Anchor.UpperRight, 8, 14, 72, 70), 26, "sign-info")
                );
        }
        // A few things are shown large.
        rewardContainer.localScale = new(
            shown <= 3 ? 1.4f
            : shown == 4 ? 1.15f
            : 1
        );
        if (shown == 0)
            state = State.ENDED;
        else
            rewardAnimController.StartAnim(BattleSounds.First("reward-pop"));
    }

    /// Somebody new is more than a thing.
    static void AddRays(UIReward cell)
    {
        var rays = new SceneObject("Rays", Skin.Middle(420, 420), new Piece("rays") { raycastTarget = false }, new SlowTurn());
        cell.owner.Add(rays);
        rays.SiblingIndex = 0;
    }

    void OnRewardAnimationComplete() => state = State.ENDED;

    /// Everything at once.
    public void Skip()
    {
        if (state == State.CHEST_OPENING)
        {
            StopRoutine(openChestRoutine);
            ShowRewards();
        }
        rewardAnimController.SkipAnim();
        state = State.ENDED;
    }

    protected override void OnDestroy() => SoundManager.instance?.StopJingle();

    void OpenScoreDetail() => PopupManager.OpenPopup(ScoreDetailData.Of(score, resultData.score!));

    public static SceneObject Create(Action onContinue, out UiVictory victory)
    {
        SceneObject Ribbon(float y) =>
            Skin.Art("ribbon", RectTransform.At(Anchor.UpperCenter, 0, -y, 740, 106))
                .With(Skin.Text(Skin.Words("", 70), RectTransform.Fill(90, 90, 0, 24), "BATTLE_VICTORY"));
        SceneObject Star(float x, float y, float size) =>
            Skin.Art("star-great", RectTransform.At(Anchor.UpperCenter, x, -y, size, size), new Popping());
        List<SceneObject> stars = [Star(-212, 176, 176), Star(0, 134, 224), Star(212, 176, 176)];
        var chest = LoadedSkeleton.Create("things/chest", RectTransform.At(0, -206, 10, 10), out var opening);
        chest.localScale = new(1.35f);
        UiVictory made = null!;
        var first = new SceneObject("Chest", RectTransform.Fill())
        {
            // A touch anywhere hurries the chest along.
            new SceneObject("Hurry", RectTransform.Fill(), new Image { color = Color.Clear }, new Button(() => made.Skip())),
            new SceneObject("Rays", Skin.Middle(1300, 1300, 0, 20), new Piece("rays") { raycastTarget = false }, new SlowTurn()),
            Skin.Art("warm-glow", Skin.Middle(760, 760, 0, 30)),
            new SceneObject("Scene", Skin.Middle(1600, 900)) { Ribbon(44), stars[0], stars[2], stars[1], chest },
        };
        var grid = new SceneObject(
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
        var reveal = new UIRewardAnimationController();
        var second = new SceneObject("Contents", RectTransform.Fill(), reveal)
        {
            new SceneObject(
                "Rays",
                Skin.Middle(1300, 1300, 0, -20),
                new Piece("rays") { raycastTarget = false, color = Color.White.WithAlpha(0.6f) },
                new SlowTurn()
            ),
            Skin.Window("Window", Skin.Middle(1060, 530, 0, -35)).With(grid, Ribbon(-68)),
        };
        victory = made = new()
        {
            victoryObject1 = first,
            victoryObject2 = second,
            rewardContainer = grid,
            starObjects = stars,
            rewardAnimController = reveal,
            chestOpening = opening,
        };
        return new("Victory", RectTransform.Fill(), victory)
        {
            first,
            second,
            Skin.Button("BATTLE_CONTINUE", Tone.Green, onContinue, RectTransform.At(Anchor.LowerCenter, 0, 30, 380, 114), 54),
        };
    }

    /// Stars arrive one after the other, the great one last.
    sealed class Popping : Component
    {
        protected override void OnStart()
        {
            owner.localScale = new(0);
            _ = new Sequence(this)
            {
                0.7f + 0.25f * (owner.SiblingIndex % 3),
                new Tween(this, 0, 1, 0.35f, s => owner.localScale = new(s)) { ease = Ease.OutBack },
            };
        }
    }
}
