using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// The temple, where heroes borrow a level. It is the lowest level among the four strongest heroes that do not borrow one.
public sealed class LinkedLvlManager
{
    static readonly Notification.Type[] occasions = [Notification.Type.UNIT_INVENTORY_UPDATE, Notification.Type.UNIT_CONFIG_UPDATE];

    AccountLinkedLvlManager temple = new();
    readonly List<PlayableUnitConfig> linked = [];
    List<PlayableUnitConfig> highest = [];
    bool listen;

    static UnitManager Heroes => UserInfo.Get().UnitManager;

    public IReadOnlyDictionary<int, AccountLinkedLvlSlot> Slots => temple.slots;

    /// The level that heroes borrow; −1 while there are too few others.
    public int LinkedLvl { get; private set; } = -1;

    /// The heroes that decide the level, strongest first.
    public IReadOnlyList<PlayableUnitConfig> Highest => highest;

    public void Init(AccountLinkedLvlManager record)
    {
        LinkedLvl = -1;
        linked.Clear();
        if (!listen)
            foreach (var type in occasions)
                NotificationManager.instance?.AddListener(type, OnHeroes, false);
        listen = true;
        Update(record);
    }

    public void Reset()
    {
        foreach (var type in occasions)
            NotificationManager.instance?.RemoveListener(type, OnHeroes);
    }

    void OnHeroes(Notification notification) => RefreshHighest();

    /// Heroes that have left return to their own level, and new ones get the borrowed one.
    public void Update(AccountLinkedLvlManager record)
    {
        temple = record;
        var now = record.LinkedIds.Select(Heroes.GetUnitConfig).OfType<PlayableUnitConfig>().ToList();
        var left = linked.Except(now).ToList();
        foreach (var hero in left)
            hero.LinkedLvl = null;
        foreach (var hero in now)
            hero.LinkedLvl = LinkedLvl;
        var changed = left.Concat(now.Except(linked)).ToList();
        linked.Clear();
        linked.AddRange(now);
        RefreshHighest();
        foreach (var hero in changed)
            hero.ComputeStatsValues();
        if (changed.Count > 0)
            NotificationManager.Post(new Notification(Notification.Type.LINKED_LVL), true);
    }

    /// To be called when a hero was added or has gained a level.
    public void RefreshHighest()
    {
        highest =
        [
            .. Heroes
                .GetUnitList()
                .Where(h => !h.IsLinkedLvl && !h.IsMercenary())
                .OrderByDescending(h => h.level)
                .Take(GameConstants.linkedLvlCount),
        ];
        if (highest.Count == GameConstants.linkedLvlCount)
            UpdateLinkedLvl(highest[^1].level);
    }

    void UpdateLinkedLvl(int level)
    {
        if (LinkedLvl == level)
            return;
        LinkedLvl = level;
        foreach (var hero in linked)
        {
            hero.LinkedLvl = level;
            hero.ComputeStatsValues();
        }
    }
}
