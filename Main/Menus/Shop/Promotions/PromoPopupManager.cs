using System.Text.Json;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Shop;

/// Knows which promotion popups may open by themselves: when each was last seen, and the facts that their conditions need.
public sealed class PromoPopupManager : Manager<PromoPopupManager>
{
    /// By screen, sorted by priority.
    readonly Dictionary<ScreenType, List<PromoPopupData>> popups = [];

    /// When each popup was last seen, in server milliseconds.
    Dictionary<string, long> save = [];

    /// Popups that were shown since the program started and may be shown only once in that time.
    readonly HashSet<PromoPopupData> shownPopups = [];

    /// Popups that the player left for another screen, and that will open again.
    readonly Dictionary<ScreenType, PromoPopupNavigationData> waitingPopup = [];
    readonly Dictionary<BattleModeEnum, bool> battleResults = [];

    static PromoPopupList Content => GameDataManager.Current!.shopPopups;

    /// How many pages with offers may follow one another.
    public static int Limit => Content.limit;

    protected override void OnStart() => this.ListenFromLast(OnAccountLoaded, Notification.Type.ACCOUNT_LOADED);

    void OnAccountLoaded(Notification notification)
    {
        Clear();
        if (notification is AccountLoadedNotification { success: true } && GameDataManager.Current != null)
            Init();
    }

    public void Clear()
    {
        popups.Clear();
        save.Clear();
        shownPopups.Clear();
        waitingPopup.Clear();
        battleResults.Clear();
    }

    public void Init()
    {
        save = Read(UserHelper.GetShopPopupSave());
        // The sort keeps the order of popups with the same priority.
        foreach (var popup in Content.popups.OrderByDescending(p => p.Prio))
            if (popup.cd >= 0 || !save.ContainsKey(popup.id))
                Of(popup.screen).Add(popup);
    }

    static Dictionary<string, long> Read(string json)
    {
        try
        {
            return json.Length > 0 ? JsonSerializer.Deserialize<Dictionary<string, long>>(json) ?? [] : [];
        }
        catch (JsonException)
        {
            return [];
        }
    }

    List<PromoPopupData> Of(ScreenType screen) => popups.TryGetValue(screen, out var list) ? list : popups[screen] = [];

    public bool IsPopupAvailable(ScreenType screen) => popups.GetValueOrDefault(screen)?.Exists(p => p.IsAvailable()) == true;

    public List<PromoPopupData> GetPopups(ScreenType screen) => popups.GetValueOrDefault(screen)?.FindAll(p => p.IsAvailable()) ?? [];

    public List<T> GetPopups<T>(ScreenType screen)
        where T : PromoPopupData => [.. GetPopups(screen).OfType<T>()];

    /// Popups with a negative cooldown are shown only once.
    public void OnPopupSeen(PromoPopupData popup, long time)
    {
        if (popup.cd < 0)
            Of(popup.screen).Remove(popup);
        save[popup.id] = time;
        UserHelper.SetShopPopupSave(JsonSerializer.Serialize(save));
    }

    public long GetPopupTime(string popupId) => save.GetValueOrDefault(popupId, -1);

    public void SetOneTimePopupSeen(PromoPopupData popup) => shownPopups.Add(popup);

    public bool PopupSeen(PromoPopupData popup) => shownPopups.Contains(popup);

    public void OnBattleResult(BattleModeEnum mode, bool won) => battleResults[mode] = won;

    public bool HasBattleResult(BattleModeEnum mode, bool won) => battleResults.TryGetValue(mode, out var last) && last == won;

    public void RemoveBattleResult(BattleModeEnum mode) => battleResults.Remove(mode);

    public void WaitingPopup(PromoPopupNavigationData run) => waitingPopup[run.data[0].screen] = run;

    public bool HasWaitingPopup(ScreenType screen) => waitingPopup.ContainsKey(screen);

    public PromoPopupNavigationData? PopWaitingPopup(ScreenType screen) => waitingPopup.Remove(screen, out var run) ? run : null;

    public static ShopSchedulerBase? GetPopupScheduler(int id)
    {
        var window = new ShopSchedulerBase();
        window.Follow([.. ScheduleManager.instance.eventList.Values.Where(e => e.IsAbout(ScheduleKind.ShopPopup, id))]);
        return window.schedulerEventId == 0 ? null : window;
    }
}
