/*
 * Lets tests of the records run without the client's managers, against a player whose answers are
 * plain fields. RecordsFixture makes that player the current PlayerFacts and collects what is
 * logged; a test loads files with Load or Read, sets fields of the player and asks the records.
 * Content, facts and log are static, so Dispose has to clear them. Read has to come before Get and
 * Owns, which look into the content it made current.
 */
using System.Text;
using Tarnwick.Engine;
using Tarnwick.Records;
using Xunit;

namespace Tarnwick.Tests.Client;

/// A player whose state is set directly by tests.
public sealed class TestPlayer : PlayerFacts
{
    public long now = 1_700_000_000_000;
    public int level = 1;
    public int event_ = -1;
    public long created;
    public readonly Dictionary<(ItemType, int), long> items = [];
    public readonly Dictionary<CurrencyEnum, long> purse = [];
    public readonly Dictionary<int, int> battles = [];
    public readonly List<PlayableUnitConfig> heroes = [];
    public readonly Dictionary<int, EnteredEvent> events = [];
    public readonly HashSet<int> gameplay = [];
    /// <summary>
    /// Has three answers: running, not running, and null for a castle that is not listed.
    /// </summary>
    public readonly Dictionary<int, bool> castles = [];
    public readonly Dictionary<MissionObjectiveType, long> criteria = [];
    public readonly HashSet<int> claimed = [];
    public bool tutorialDone;
    public AdBoost? boost;
    public int floor;

    public override long ServerTime => now;
    public override int Level => level;
    public override long CreationTime => created;
    public override int CurrentEventId => event_;

    public override long GetQuantityOfItem(ItemType type, int itemId) => items.GetValueOrDefault((type, itemId));

    /// <summary>
    /// A stack with quantity 0 still counts as a stack, while GetQuantityOfItem cannot tell it from
    /// a missing one.
    /// </summary>
    public override bool HasItemStack(ItemType type, int itemId) => items.ContainsKey((type, itemId));

    /// <summary>
    /// Gems that were paid for count as HARD too: with 10 HARD and 5 HARD_PAID, HARD gives 15 and
    /// HARD_PAID gives 5.
    /// </summary>
    public override long GetCurrency(CurrencyEnum currency) =>
        purse.GetValueOrDefault(currency) + (currency == CurrencyEnum.HARD ? purse.GetValueOrDefault(CurrencyEnum.HARD_PAID) : 0);

    public override int GetBattleCount(int battleId) => battles.GetValueOrDefault(battleId);

    public override IReadOnlyList<PlayableUnitConfig> GetUnitList() => heroes;

    public override PlayableUnitConfig? GetUnitConfig(int heroId) => heroes.Find(h => h.unitData!.internalId == heroId);

    public override EnteredEvent? GetEnteredEvent(int eventId) => events.TryGetValue(eventId, out var entered) ? entered : null;

    /// <summary>
    /// This and the next method read the same set, so a test cannot make their answers differ.
    /// </summary>
    public override bool IsGameplayActive(int eventId) => gameplay.Contains(eventId);

    public override bool IsCurrentGameplayActive(int eventId) => gameplay.Contains(eventId);

    public override bool? IsCastleRunning(int castleId) => castles.TryGetValue(castleId, out var running) ? running : null;

    /// <summary>
    /// Looks only at the objective's type. The list and the objective's parameters make no
    /// difference, so two objectives of one type share a counter.
    /// </summary>
    public override long GetCriteriaCurrentValue(int missionListId, MissionObjective objective) =>
        criteria.GetValueOrDefault(objective.type);

    /// <summary>
    /// Mission ids share one set for all lists, so a test with several lists needs different ids.
    /// </summary>
    public override bool IsMissionClaimed(int missionListId, int missionId) => claimed.Contains(missionId);

    /// <summary>
    /// The same boost is given for any advert, just as one floor is given for any castle.
    /// </summary>
    public override AdBoost? GetBoost(int adId) => boost;

    public override int GetCastleFloor(int castleId) => floor;

    public override bool IsTutorialFinished(string sequence) => tutorialDone;
}

/// A small world in the form of the content sources, and a player.
public abstract class RecordsFixture : IDisposable
{
    protected readonly TestPlayer player = new();
    protected readonly List<string> log = [];

    protected RecordsFixture()
    {
        PlayerFacts.Current = player;
        // The event is static and would keep this object and its list alive, so Dispose has to
        // unsubscribe the same method.
        Log.Written += Note;
    }

    void Note(LogLevel level, string text) => log.Add(text);

    public virtual void Dispose()
    {
        Log.Written -= Note;
        PlayerFacts.Current = null;
        ShopFacts.Current = null;
        GameDataManager.Current = null;
        GC.SuppressFinalize(this);
    }

    /// <summary>
    /// Returns the errors instead of failing, for tests that expect some. The content becomes
    /// current even if it has errors. The names count from 1, so an error in the first argument is
    /// reported for \"file 1\".
    /// </summary>
    protected static (GameDataManager Catalogue, List<ContentError> Errors) Read(params string[] files)
    {
        var ids = 1000;
        var loader = new ContentLoader { GiveId = (_, _) => ids++ };
        for (var i = 0; i < files.Length; i++)
            loader.Add($"file {i + 1}", Encoding.UTF8.GetBytes(files[i]));
        var catalogue = loader.Load();
        GameDataManager.Current = catalogue;
        return (catalogue, loader.Errors);
    }

    /// <summary>
    /// For content that has to be free of errors; otherwise it works like Read.
    /// </summary>
    protected static GameDataManager Load(params string[] files)
    {
        var (catalogue, errors) = Read(files);
        Assert.Empty(errors);
        return catalogue;
    }

    protected static T Get<T>(string name)
        where T : DataAsset => GameDataManager.Current!.names.Find<T>(name) ?? throw new KeyNotFoundException(name);

    /// <summary>
    /// The hero's record has to be loaded before. Init takes the star before the level, the other
    /// way round than this method, and swapping them would still compile.
    /// </summary>
    protected PlayableUnitConfig Owns(string hero, int level = 1, int star = 1)
    {
        var config = new PlayableUnitConfig();
        config.Init(Get<PlayableUnitData>(hero), star, level, 0, [], 0);
        player.heroes.Add(config);
        return config;
    }

    protected const string Heroes = SmallWorld.Heroes;
}
