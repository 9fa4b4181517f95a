using Tarnwick.Engine;

namespace Tarnwick.Records;

/// The popups that open by themselves, and how many offers may come one after another.
public sealed class PromoPopupList : DataAsset
{
    public int limit = 1;
    public List<PromoPopupData> popups = [];
}

/// A popup that opens by itself on a screen when its condition holds.
public abstract class PromoPopupData : DataAsset
{
    public enum PromoType
    {
        Shop,
        Unit,
    }

    /// The last time it was shown is kept under this.
    public string id = "";
    public ScreenType screen = ScreenType.HOME;

    /// Higher comes first.
    public int prio;

    /// Minutes until it may come again; below 0 it comes once.
    public int cd = -1;
    public List<HeaderParam> headers = [];
    public PopupCondition.ICondition condition = new PopupCondition.LevelCondition();

    public virtual int Prio => prio;
    public virtual PromoType Type => PromoType.Shop;

    /// How much it counts against the list's limit.
    public virtual int DisplayedInc => 1;

    public virtual void OnSeen() { }

    public virtual bool IsAvailable() => true;

    public virtual bool IsOnCD()
    {
        var last = ShopFacts.Current.GetPopupTime(id);
        return last > 0 && (cd < 0 || PlayerFacts.Current.ServerTime - last < CD);
    }

    public virtual List<AssetReference> GetAssets() => [];

    public IReadOnlyList<HeaderParam> Headers => headers;
    public long CD => cd * 60_000L;

    PopupCondition.ScheduledCondition? Scheduled =>
        condition switch
        {
            PopupCondition.ScheduledCondition scheduled => scheduled,
            PopupCondition.CombinedCondition combined => combined.GetCondition<PopupCondition.ScheduledCondition>(),
            _ => null,
        };

    /// The window whose end the popup counts down to.
    public ShopSchedulerBase? GetScheduler() => Scheduled?.GetScheduleEvent();

    /// The number of its windows in the schedule.
    public int? SchedulerId => Scheduled?.id;
}
