namespace Tarnwick.Records;

/// The popups that open automatically, and how many offers can follow each other.
public sealed class PromoPopupList : DataAsset
{
    public int limit = 1;
    public List<PromoPopupData> popups = [];
}

/// A popup that opens automatically on a screen when its condition holds.
public abstract class PromoPopupData : DataAsset
{
    public enum PromoType
    {
        Shop,
        Unit,
    }

    /// The key under which the time of its last display is saved.
    public string id = "";
    public ScreenType screen = ScreenType.HOME;

    /// The highest comes first.
    [AnyNumber]
    public int prio;

    /// Minutes until it can be shown again; below 0 it is shown only once.
    public int cd = -1;
    public List<HeaderParam> headers = [];
    public PopupCondition.ICondition condition = new PopupCondition.LevelCondition();

    public virtual int Prio => prio;
    public virtual PromoType Type => PromoType.Shop;

    /// How much it counts towards the list's limit.
    public virtual int DisplayedInc => 1;

    public virtual void OnSeen() { }

    public virtual bool IsAvailable() => true;

    public virtual bool IsOnCD()
    {
        var last = ShopFacts.Current.GetPopupTime(id);
        return last > 0 && (cd < 0 || PlayerFacts.Current.ServerTime - last < CD);
    }

    public long CD => cd * 60_000L;

    PopupCondition.ScheduledCondition? Scheduled =>
        condition switch
        {
            PopupCondition.ScheduledCondition scheduled => scheduled,
            PopupCondition.CombinedCondition combined => combined.GetCondition<PopupCondition.ScheduledCondition>(),
            _ => null,
        };

    /// The time shown as a countdown.
    public ShopSchedulerBase? GetScheduler() => Scheduled?.GetScheduleEvent();

    /// The `schedulerId` of its condition.
    public int? SchedulerId => Scheduled?.id;
}
