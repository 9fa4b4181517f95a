using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// An event with its own castle and a featured hero.
public sealed class HeroEventData : RulesEventData, IDifficultyEvent
{
    [Short(nameof(lvlDelta), nameof(scoreBoost), nameof(currencyBoost))]
    public sealed class Difficulty(int lvlDelta, int scoreBoost, int currencyBoost) : IDifficultyEvent.Difficulty
    {
        public int lvlDelta = lvlDelta;
        public int scoreBoost = scoreBoost;
        public int currencyBoost = currencyBoost;

        public Difficulty()
            : this(0, 0, 0) { }
    }

    [Key("castle")]
    public CastleData castleData = null!;
    public UnitData? unit;
    public AssetReference? difficultyBg;
    public List<Difficulty> difficulties = [];
    public AdsConfig potionAd = new();

    public override string BaseLoca => "EVENT_HERO_" + eventKey;
    public override string TitleKey => "EVENT_HERO_TITLE";

    public override EventType GetEventType() => EventType.HERO;

    public override bool Efficiency => true;
    public override ItemData? ScoreItem => castleData.GetScoreCoin();
    public override ItemData? GachaItem => castleData.GetGachaCoin();
    public override List<BlessingData> StartingBlessings => castleData.GetStartingBlessings(internalId);

    public override List<BlessingData> GetStartingBlessings() => StartingBlessings;

    public override bool HeaderEventTimer => false;
    public override BattleModeEnum battleMode => BattleModeEnum.CASTLE;

    /// A single neutral one if the event defines none.
    public IReadOnlyList<IDifficultyEvent.Difficulty> Difficulties => difficulties.Count > 0 ? difficulties : [new Difficulty()];
    public AssetReference? DifficultyBg => difficultyBg;

    /// The rewards of a battle at a difficulty: harder ones give more points and coins.
    public IReadOnlyCollection<Loot> OnPath(int difficulty, IReadOnlyCollection<Loot> loots) =>
        difficulties.ElementAtOrDefault(difficulty) is not { } path
            ? loots
            :
            [
                .. from loot in loots
                let item = loot.simpleLootDataV2?.itemData
                let more = item == null ? 0
                : ReferenceEquals(item, ScoreItem) ? path.scoreBoost
                : ReferenceEquals(item, GachaItem) ? path.currencyBoost
                : 0
                select more == 0 ? loot : new(loot, more / 100f),
            ];

    /// A tutorial copy does not wait for the player to spend so few coins. Everything in its shop costs more.
    public const int fewCoins = 150;

    /// A tutorial copy stays until its tutorial is done and nothing is left to spend or to claim.
    public override bool TutoEventIsVisible() =>
        !Player.IsTutorialFinished(EventName)
        || GachaItem is { } coin && Player.GetQuantityOfItem(ItemType.EVENT, coin.internalId) > fewCoins
        || MissionList != null && Player.GetNumberOfClaimableMissions(MissionList.internalId) >= 1;

    public override List<int>? GetAdsIds() => boostAd.ID == -1 ? null : [boostAd.ID];

    public override List<string>? GetAdsPlacementIds() => With(base.GetAdsPlacementIds(), potionAd.GetIdForCurrentPlatform());

    public override EventState GetCurrentEventState(ScheduleEvent scheduleEvent)
    {
        if (!scheduleEvent.IsActiveAndRunning())
            return OutsideSchedule(scheduleEvent, EventState.HIDDEN);
        if (
            scheduleEvent.data is EventScheduleEventData data
            && IsAnnouncing(scheduleEvent.startTimeTicks, scheduleEvent.endTimeTicks, data.subEventStartTimeTicks)
        )
            return EventState.NOT_STARTED;
        return Player.IsCastleRunning(castleData.internalId) switch
        {
            true => EventState.RUNNING,
            false => AfterGameplay(scheduleEvent),
            null => Player.IsWaitingCastleRunning(castleData.internalId) ? EventState.RUNNING : EventState.ENDED,
        };
    }

    /// A castle that waits to be entered has replaced the one that the player was in.
    public override bool IsCurrentGameplayRunning() =>
        eventSharedData.isTutorial
        || Player.IsCastleRunning(castleData.internalId) == true && !Player.IsWaitingCastleRunning(castleData.internalId);

    public override bool IsGameplayRunning() => IsCurrentGameplayRunning() || Player.IsWaitingCastleRunning(castleData.internalId);

    public override bool IsEventEnteredAndRunning() =>
        eventSharedData.isTutorial || base.IsEventEnteredAndRunning() && Player.GetEnteredEvent(internalId)?.castleId != 0;
}
