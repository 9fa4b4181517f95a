using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// Counts an item of a castle or an event, such as its points.
public sealed class EventItemComponent : ResourceComponent
{
    static RulesEventData? rulesEvent;
    static MiningEventData? miningEvent;

    /// The event whose items are counted. A mine is kept beside another event.
    public static EventData? Event
    {
        set
        {
            rulesEvent = value as RulesEventData ?? rulesEvent;
            miningEvent = value as MiningEventData ?? miningEvent;
        }
    }

    /// The item of a kind of counter, and the maximum if it is shown.
    public static (ItemData? Item, int Most) Of(HeaderEnum kind) =>
        kind switch
        {
            HeaderEnum.CASTLE_CURRENCY => (GameDataManager.Current?.castleItem, 0),
            HeaderEnum.EVENT_GACHA_ITEM => (rulesEvent?.GachaItem, 0),
            HeaderEnum.EVENT_SCORE_ITEM => (rulesEvent?.ScoreItem, 0),
            HeaderEnum.MINING_TRY => (miningEvent?.tryResource, miningEvent?.tryCount ?? 0),
            _ => (null, 0),
        };

    public readonly LoadedImage icon = LoadedImage.Create(Skin.At(-12, -10, 74, 74));

    protected override ItemData? Counted => Of(type).Item;
    protected override long Held => Counted?.GetQuantity() ?? 0;

    protected override CurrencyIncrement? GetIncrement(CurrencyIncrementManager incrementManager) =>
        Counted is { } counted ? incrementManager.GetIncrement(counted.internalId) : null;

    public override void Refresh()
    {
        var (counted, most) = Of(type);
        owner.Active = counted != null;
        if (counted == null)
            return;
        icon.LoadIcon(counted.iconRef);
        destination.SetDataId(counted);
        count.Text = most > 0 ? "{0}/" + most : "";
        base.Refresh();
    }
}
