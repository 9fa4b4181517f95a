namespace Tarnwick.Records;

/// Conditions for popups. The "kind" is level, event, seniority, stage, battle result or schedule, or "all of" for several.
public static class PopupCondition
{
    public interface ICondition
    {
        bool IsValidated(string popupId);
        void OnSeen();
    }

    /// A condition on the player.
    public abstract class UserCondition : ICondition
    {
        protected static PlayerFacts UserInfo => PlayerFacts.Current;

        public abstract bool IsValidated(string popupId);

        public virtual void OnSeen() { }
    }

    /// A range of player levels, both included; −1 for no upper limit.
    public sealed class LevelCondition : UserCondition
    {
        public int lvl;
        public int until = -1;

        public override bool IsValidated(string popupId) => UserInfo.Level >= lvl && (until == -1 || UserInfo.Level <= until);
    }

    /// While an event's screens are open.
    public sealed class EventCondition : UserCondition
    {
        public int id = -1;

        public override bool IsValidated(string popupId) => UserInfo.CurrentEventId == id;
    }

    /// During the first minutes of an account.
    public sealed class SeniorityCondition : UserCondition
    {
        public int minutes;

        public override bool IsValidated(string popupId) => UserInfo.CreationTime + minutes * 60_000L > UserInfo.ServerTime;
    }

    /// From the victory in one battle to that in another.
    public sealed class StageCondition : UserCondition
    {
        public int id;

        [Key("until")]
        public int unitl;

        BattleData? battle;
        BattleData? lastBattle;

        public override bool IsValidated(string popupId)
        {
            if (battle == null)
            {
                var battles = GameDataManager.Current!.GetBattleDataList();
                battle = battles[id];
                if (unitl > 0)
                    lastBattle ??= battles[unitl];
            }
            return UserInfo.IsBattleCompleted(battle) && (lastBattle == null || !UserInfo.IsBattleCompleted(lastBattle));
        }
    }

    /// After a battle of a mode was won or lost. Applies once per battle.
    public sealed class BattleResultCondition : UserCondition
    {
        public BattleModeEnum mode;
        public bool displayOnWin;

        public override bool IsValidated(string popupId) => ShopFacts.Current.HasBattleResult(mode, displayOnWin);

        public override void OnSeen() => ShopFacts.Current.RemoveBattleResult(mode);
    }

    public sealed class CombinedCondition : UserCondition
    {
        public ICondition[] conditions = [];

        public override bool IsValidated(string popupId) => Array.TrueForAll(conditions, c => c.IsValidated(popupId));

        public override void OnSeen() => Array.ForEach(conditions, c => c.OnSeen());

        public T? GetCondition<T>()
            where T : class, ICondition => conditions.OfType<T>().FirstOrDefault();
    }

    /// While an entry of the schedule runs, or only once in each.
    public sealed class ScheduledCondition : ICondition
    {
        public int id = -1;
        public bool onePerScheduler;

        public ShopSchedulerBase? GetScheduleEvent() => ShopFacts.Current.GetPopupScheduler(id);

        public bool IsValidated(string popupId) =>
            GetScheduleEvent() is { } window
            && window.IsActiveAndRunning()
            && (
                !onePerScheduler
                || (window.startTimeTicks - DateTime.UnixEpoch.Ticks) / TimeSpan.TicksPerMillisecond
                    > ShopFacts.Current.GetPopupTime(popupId)
            );

        public void OnSeen() { }
    }
}
