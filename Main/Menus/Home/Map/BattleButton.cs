using Tarnwick.Engine;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Home.Map;

/// The way into a battle that can be played a few times a day. When they are used up it counts the time until tomorrow.
public sealed class BattleButton : Component
{
    public required CostButton cost;

    /// How often it can still be played today, or how long it takes until it can.
    public required Label remainingText;
    UiRegion? region;
    BattleData? battle;

    static BattleHistoryManager History => UserInfo.Get().BattleHistoryManager;

    MirrorBattleHistorySummary? Summary =>
        History.GetBattleHistorySummaryIfBattleCompleted(battle!.regionDataId, battle.internalId) as MirrorBattleHistorySummary;

    protected override void OnEnable()
    {
        foreach (
            var type in (ReadOnlySpan<Notification.Type>)[Notification.Type.CURRENCY_VISUAL_UPDATE, Notification.Type.ITEM_VISUAL_UPDATE]
        )
            NotificationManager.instance?.AddListener(type, OnNotification, true);
        Repeat(Refresh, 0, 1);
    }

    protected override void OnDisable()
    {
        foreach (
            var type in (ReadOnlySpan<Notification.Type>)[Notification.Type.CURRENCY_VISUAL_UPDATE, Notification.Type.ITEM_VISUAL_UPDATE]
        )
            NotificationManager.instance?.RemoveListener(type, OnNotification);
        Cancel(Refresh);
    }

    void OnNotification(Notification notification) => Refresh();

    public void SelectBattle(BattleData chosen, UiRegion land)
    {
        (battle, region) = (chosen, land);
        Refresh();
    }

    public void Refresh()
    {
        if (battle == null)
            return;
        var today = TimeSyncManager.GetServerMirrorStartTime();
        var summary = Summary;
        if (summary?.startTime < today)
        {
            (summary.startTime, summary.dailyCount) = (today, 0);
            History.UpdateBattleHistorySummary(summary, battle, false);
            NotificationManager.Post(new Notification(Notification.Type.DAILY_REMAINING_BATTLE), true);
        }
        var left = (battle.GetInstantModeConfig()?.NumPlaysPerDay ?? int.MaxValue) - (summary?.dailyCount ?? 0);
        var tomorrow = TimeSyncManager.GetLocalTimeByOffset(today + GameConstants.mirrorModeRefreshInterval * TimeUnit.HOUR_IN_MS);
        remainingText.text =
            left > 0 ? TextProvider.GetText("MIRROR_FIGHTS_LEFT", left.ToString()) : new LocalTimeScheduler(tomorrow).ToString();
        cost.ButtonUpdateUI(battle.costs, left > 0 ? null : TextProvider.GetText("MIRROR_TIRED"));
    }

    public void OnClick()
    {
        if (battle == null || region == null)
            return;
        if (!region.CanStartBattle(battle))
            Log.Error($"Cannot start battle:{battle.internalId}");
        else if (History.CanStart(battle))
            BaseMapUi.OpenEditTeam(battle);
    }

    public static SceneObject Create(RectTransform rect, out BattleButton button)
    {
        BattleButton made = null!;
        var remaining = Skin.Words("", 28, wrap: false);
        var look = CostButton.Create("BUTTON_BATTLE", Tone.Honey, () => made.OnClick(), rect, out var cost, 50);
        button = made = new() { cost = cost, remainingText = remaining };
        look.Add(made);
        look.Add(new SceneObject("Remaining", Skin.Middle(340, 40, 0, -170), remaining));
        return look;
    }
}
