using Tarnwick.Main.Core;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Player;

/// The celestial temple: who borrows a level there, and who lends it. The level is that of the weakest of the four strongest heroes who borrow none.
public sealed class LinkedLvlManager
{
    AccountLinkedLvlManager temple = new();
    readonly List<PlayableUnitConfig> linked = [];
    List<PlayableUnitConfig> highest = [];
    bool listen;

    static UnitManager Heroes => UserInfo.Get().UnitManager;

    public IReadOnlyDictionary<int, AccountLinkedLvlSlot> Slots => temple.slots;

    /// Those who lend the level, the strongest first.
    public IReadOnlyList<PlayableUnitConfig> Highest => highest;

    public void Init(AccountLinkedLvlManager record)
    {
        PlayableUnitConfig.LinkedLvl = -1;
        linked.Clear();
        if (!listen)
            foreach (var type in (Notification.Type[])[Notification.Type.UNIT_INVENTORY_UPDATE, Notification.Type.UNIT_CONFIG_UPDATE])
                NotificationManager.instance?.AddListener(type, _ => RefreshHighest(), false);
        listen = true;
        Update(record);
    }

    /// Whoever has left returns to the own level at once, and whoever has come in takes the lent one.
    public void Update(AccountLinkedLvlManager record)
    {
        temple = record;
        var now = record.LinkedIds.Select(Heroes.GetUnitConfig).OfType<PlayableUnitConfig>().ToList();
        var left = linked.Except(now).ToList();
        foreach (var hero in left)
            hero.IsLinkedLvl = false;
        foreach (var hero in now)
            hero.IsLinkedLvl = true;
        var changed = left.Concat(now.Except(linked)).ToList();
        linked.Clear();
        linked.AddRange(now);
        RefreshHighest();
        foreach (var hero in changed)
            hero.ComputeStatsValues();
        if (changed.Count > 0)
            NotificationManager.Post(new Notification(Notification.Type.LINKED_LVL), true);
    }

    /// Somebody has grown, or come.
    public void RefreshHighest()
    {
        highest =
        [
            .. Heroes
                .GetUnitList()
                .Where(h => !h.IsLinkedLvl && !h.IsMercenary())
                .OrderByDescending(h => h.RealLevel)
                .Take(GameConstants.linkedLvlCount),
        ];
        if (highest.Count == GameConstants.linkedLvlCount)
            UpdateLinkedLvl(highest[^1].RealLevel);
    }

    void UpdateLinkedLvl(int level)
    {
        if (PlayableUnitConfig.LinkedLvl == level)
            return;
        PlayableUnitConfig.LinkedLvl = level;
        foreach (var hero in linked)
            hero.ComputeStatsValues();
    }
}
