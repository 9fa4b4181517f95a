/*
 * Holds the state of the logged-in account and is where server data enters it. Load replaces the
 * state from a whole account, either in one go or over several frames through LoadInParts.
 * TakeLoots applies the changes of a single response: it corrects outdated amounts, then
 * UpdateChanges passes each change to the manager concerned. ReadCount connects the two, as it
 * tells whether the account was loaded again while a response waited. Both ways report a new level
 * through TakeLevel.
 */
using System.Collections;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// The player's complete state, from one login to the next. All rewards and costs are applied here.
public sealed class UserInfo
{
    public long CreationTime { get; private set; }
    public CurrencyManager CurrencyManager { get; } = new();
    public UnitManager UnitManager { get; } = new();
    public LinkedLvlManager LinkedLvlManager { get; } = new();
    public InventoryManager InventoryManager { get; private set; } = new();
    public IdleManager IdleManager { get; private set; } = new();
    public AccountShopManager AccountShopManager { get; private set; } = new();
    public BattleHistoryManager BattleHistoryManager { get; } = new();
    public TeamManager TeamManager { get; private set; } = new();
    public MinigameStatusManager MinigameStatusManager { get; } = new();
    public DailyLoginManager DailyLoginManager { get; } = new();
    public CastleHistoryManager CastleHistoryManager { get; } = new();
    public EventHistoryManager EventHistoryManager { get; } = new();
    public MissionsStatusManager MissionsStatusManager { get; } = new();
    public RefreshItemManager RefreshItemManager { get; } = new();
    public AccountBoostManager BoostManager { get; } = new();
    public GuildManager GuildManager { get; } = new();
    public Guidance Guidance { get; } = new();

    /// <summary>
    /// The next account gets an object of its own, so a reference kept across a change of account
    /// shows the old one.
    /// </summary>
    public static UserInfo Get() => User.instance.UserInfo;

    /// <summary>
    /// The name as it was received. Empty means that none was chosen; the getter of Name then
    /// supplies the default text, which is never stored here.
    /// </summary>
    string name = "";

    /// Until the player chooses a name, everybody reads the default one in their own language.
    public string Name
    {
        get => name.Length > 0 ? name : TextProvider.GetText(PlayerData.Nameless);
        set => name = value;
    }

    public int Level { get; private set; }
    public string AccountId { get; private set; } = "";
    public int NameChangedCount { get; set; }

    /// <summary>
    /// Values below 1 become 1, so setting 0 or -1 gives picture 1.
    /// </summary>
    public int ProfilePicture
    {
        get;
        set => field = Math.Max(1, value);
    } = 1;

    /// <summary>
    /// Marks the level in the public profile as changed, even if the value is the same, but neither
    /// uploads it nor raises events. TakeLevel does that for a rise.
    /// </summary>
    public void SetLevel(int value)
    {
        Level = value;
        UserGeneratedContentHelper.SetDirty(UGCDataDirty.Level);
    }

    /// <summary>
    /// The id is also saved through UserHelper, because the public profile takes it from
    /// LoadAccountUid and not from this property.
    /// </summary>
    public void SetAccountId(string id)
    {
        AccountId = id;
        UserHelper.SaveAccountUid(id);
    }

    /// <summary>
    /// Uses SetLevel so that the first level does not count as a rise. If Level were still 0 when
    /// an account of level 7 is loaded, TakeLevel would report a rise from 0 to 7.
    /// </summary>
    public void Init(long creationTime, string accountId, int lvl)
    {
        CreationTime = creationTime;
        SetLevel(lvl);
        SetAccountId(accountId);
    }

    /// How often the whole account was loaded.
    public int ReadCount { get; private set; }

    internal void Load(Account account)
    {
        // The work is done by the iteration itself. Calling LoadInParts without walking through
        // the result would load nothing.
        foreach (var _ in LoadInParts(account)) { }
    }

    /// The same with pauses, which give each frame a part of the work.
    internal IEnumerable LoadInParts(Account account)
    {
        var player = account.player;
        // Raised before the first pause, so a response from before this load is recognised as
        // older even between the parts.
        ReadCount++;
        ProfilePicture = account.playerProfile.selectedProfilePicture;
        Name = player.name;
        NameChangedCount = player.nameChangedCount;
        // The level may have risen in a response that was lost.
        TakeLevel(player.level);
        CurrencyManager.SetCurrencies(player.currencies, ReceivableSourceEnum.LOADING);
        yield return null;
        UnitManager.Init(player.unitInventory, Heroes);
        // Has to follow the heroes, because AddPlayerUnits sets their LinkedLvl to null.
        LinkedLvlManager.Init(player.accountCelestialTempleManager);
        yield return null;
        // Only the item inventories are taken from the record, and a new manager is made around
        // them. References to the previous InventoryManager no longer show the current state.
        SetInventoryManager(new() { itemInventories = player.inventoryManager.itemInventories });
        RefreshItemManager.Init(player.refreshItemManager);
        BoostManager.Init(player.accountBoostManager);
        SetIdleManager(player.idleManager);
        (AccountShopManager, TeamManager) = (player.shopManager, player.teamManager);
        UpdateShop(player.shopManager.shopUnlockRecordList);
        var history = player.accountBattleHistoryManager;
        BattleHistoryManager.battleHistorySummaries = history.battleHistorySummaries;
        BattleHistoryManager.SetTowersTaken(history.takenTowers);
        BattleHistoryManager.SetCurrentMirrorRefreshInfo(history.mirrorInstantRefreshedToday, history.mirrorInstantRefreshedTime);
        CastleHistoryManager.SetCastleHistory(player.accountCastleManager.accountCastleMap);
        EventHistoryManager.SetEventHistory(player.accountEventManager.enteredEvents);
        yield return null;
        MinigameStatusManager.SetMinigameCompleted(player.accountMinigameManager.minigames);
        DailyLoginManager.SetDailyLoginStatus(player.accountDailyLoginManager.dailyCalendarMap);
        MissionsStatusManager.SetMissionsStatus(player.accountMissionsManager.missions);
        yield return null;
    }

    /// <summary>
    /// Without game data this is empty, and AddPlayerUnits then skips each hero. The catalogue must
    /// therefore be there before an account is loaded.
    /// </summary>
    static IReadOnlyDictionary<int, PlayableUnitData> Heroes =>
        GameDataManager.Current?.GetPlayableUnitDataList() ?? new Dictionary<int, PlayableUnitData>();

    public void SetInventoryManager(InventoryManager manager)
    {
        InventoryManager = manager;
        manager.Load();
    }

    public void SetIdleManager(IdleManager manager)
    {
        IdleManager = manager;
        NotificationManager.Post(new Notification(Notification.Type.IDLE_MANAGER_UPDATE), true);
    }

    /// Applies all rewards and costs of a response.
    public void TakeLoots(BaseLootResponse response, TrackingTransactionData? tracking = null, bool boundingText = false)
    {
        // A response without readBefore is taken as current. One that noted 3 while ReadCount is
        // now 4 has waited across a load, so its amounts are corrected before anything is applied.
        if (response.readBefore is { } before && before != ReadCount && response.changes != null)
            KeepNewer(response.changes);
        response.SortChanges();
        if (response.castle != null)
            CastleHistoryManager.Take(response.castle);
        UpdateEnergies(response.energyMap);
        UpdateChanges(response.changes, response.baseSource ?? default, boundingText);
        UpdateShop(response.shopUnlockRecordList);
        tracking?.RecordEvent();
    }

    /// Responses can wait until a reward was shown. If the account was loaded in the meantime, its amounts already include the changes and
    /// are newer.
    void KeepNewer(List<ChangeTracer> changes)
    {
        // Currencies and criteria can be dropped whole. Item changes stay in the list with the
        // present quantity, because UpdateChanges also raises ItemCame and the unlock notification
        // for them.
        changes.RemoveAll(c => c is CurrencyChangeTracer or MissionCriteriaChangeTracer);
        foreach (var item in changes.OfType<ItemChangeTracer>())
            item.newValue = InventoryManager.GetQuantityOfItem((ItemType)item.itemType, item.itemId);
    }

    /// Sets when the refills of the events' energies started.
    public void UpdateEnergies(Dictionary<int, Dictionary<int, AccountEventEnergy>>? energyMap)
    {
        // A missing map counts as empty. Events that were not entered are passed over, and for the
        // others the new map replaces the old one instead of being merged into it.
        foreach (var (eventId, energies) in energyMap ?? [])
            if (EventHistoryManager.enteredEvents.TryGetValue(eventId, out var run))
                run.energyItemMap = energies;
    }

    /// Sets the entries that unlock offers for a limited time.
    public void UpdateShop(List<UnlockExpireItems>? unlocked) => ShopManager.instance.UpdateUnlock(unlocked);

    public void UpdateChanges(List<ChangeTracer>? changes, ReceivableSourceEnum source, bool boudingText)
    {
        if (changes == null)
            return;
        // Unlock notifications are collected here and posted after the loop, so that their
        // listeners find all changes of the response applied.
        var news = new List<Notification>();
        foreach (var change in changes)
        {
            // A source of -1 means that the change has none of its own and takes that of the
            // response. The managers receive both values, the one of the response and the one of
            // this change.
            var from = change.source == -1 ? source : (ReceivableSourceEnum)change.source;
            switch (change)
            {
                case PlayerLevelChangeTracer c:
                    TakeLevel((int)c.newValue);
                    break;
                case MaxCurrencyChangeTracer c:
                    CurrencyManager.SetCurrencyMaxComponent((CurrencyEnum)c.currencyType, c.newValue, c.isBaseValue);
                    break;
                case CurrencyChangeTracer c:
                    CurrencyManager.SetCurrency((CurrencyEnum)c.currencyType, c.oldValue, c.newValue, source, from, boudingText);
                    break;
                case ItemChangeTracer c:
                    InventoryManager.UpdateItem((ItemType)c.itemType, c.itemId, c.newValue, boudingText, source, from);
                    if ((ItemType)c.itemType is ItemType.MINIGAME or ItemType.FEATURE_UNLOCK)
                        User.instance.ItemCame?.Invoke(c.itemId);
                    if (c.itemType == (int)ItemType.FEATURE_UNLOCK)
                        news.Add(new FeatureUnlockNotification { featureUnlockItemId = c.itemId });
                    break;
                case MissionCriteriaChangeTracer c:
                    MissionsStatusManager.SetCriteriaNewValue(c);
                    break;
                case UnitChangeTracer c:
                    // Raised before the heroes are added, so a handler can still tell by HasUnit
                    // whether a hero is new. Heroes already owned are announced as well, although
                    // AddPlayerUnits then skips them.
                    foreach (var unit in c.playerUnits)
                        User.instance.HeroComes?.Invoke(unit.id);
                    UnitManager.AddPlayerUnits(c.playerUnits, Heroes);
                    // New heroes are appended at the end, so the last requested order has to be
                    // restored.
                    UnitManager.DoSortUnits();
                    break;
            }
        }
        MissionsStatusManager.SetSaveDependentDirty();
        foreach (var notification in news)
            NotificationManager.Post(notification);
    }

    /// <summary>
    /// The level is set first, because this marks it for the upload and lets handlers of
    /// LevelRaised read the new value. An equal or lower level is stored without further effects. A
    /// rise from 4 to 6 raises LevelRaised once, with 4 and 6, and not once for each level.
    /// </summary>
    void TakeLevel(int newLevel)
    {
        var old = Level;
        SetLevel(newLevel);
        if (newLevel <= old)
            return;
        UserGeneratedContentHelper.UploadPublicProfile();
        User.instance.LevelRaised?.Invoke(old, newLevel);
        if (newLevel == 5)
            TrackingManager.Level5Event();
    }

    /// Displays amounts that were held back for a screen that has closed.
    public void ForceReceiveSource(ReceivableSourceEnum source)
    {
        CurrencyManager.OnForceReceivable(source);
        InventoryManager.OnForceReceivable(source);
        User.instance.GainsReleased?.Invoke();
    }

    /// The account has been left, and the next one gets an object of its own: this one stops listening.
    public void Reset()
    {
        LinkedLvlManager.Reset();
        DailyLoginManager.Reset();
        CastleHistoryManager.Reset();
        EventHistoryManager.Reset();
        MissionsStatusManager.Reset();
    }
}
