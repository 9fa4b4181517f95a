/*
 * Shows an event's energy and lets it rise on screen as it refills. The static Event must be set
 * before Refresh, which hides the counter or fills in icon and limit and then calls UpdateRefill.
 * UpdateRefill displays the present value and sets an alarm that calls it again at the next
 * refill, so the chain runs until there is nothing left to wait for or the component is disabled.
 */
using Tarnwick.Client;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// The energy of an event, which refills with time.
public sealed class EventEnergyComponent : ResourceComponent
{
    public readonly LoadedImage icon = LoadedImage.Create(Skin.At(-12, -10, 74, 74));

    /// The event whose energy is shown.
    public static IEnergyEvent? Event { get; set; }

    readonly ServerAlarm refill;

    public EventEnergyComponent()
    {
        type = HeaderEnum.EVENT_ENERGY;
        refill = new(this);
    }

    protected override ItemData? Counted => Event?.Energy.Item;
    protected override long Held => Event is { } shown ? EventEnergy.Get(shown).Value : 0;

    /// <summary>
    /// Energy has no pending change to animate; Increment reads the current value instead.
    /// </summary>
    protected override CurrencyIncrement? GetIncrement(CurrencyIncrementManager incrementManager) => null;

    protected override void OnEnable() =>
        this.ListenWhileEnabled(OnEventUpdate, Notification.Type.EVENT_UPDATE, Notification.Type.GAMEPLAY_UPDATE);

    protected override void OnDisable() => refill.Cancel();

    void OnEventUpdate(Notification notification)
    {
        // True for a missing event as well as an ending one. This only hides the counter; Refresh
        // is what shows it again.
        if (Event is not { IsEnding: false })
            owner.Active = false;
    }

    public override void Refresh()
    {
        owner.Active = Event is { IsEnding: false };
        if (Event is not { IsEnding: false, Energy: { Item: { } item } energy })
            return;
        // A limit of 10 gives the format "{0}/10"; with no limit the number stands alone.
        count.Text = energy.Limit > 0 ? "{0}/" + energy.Limit : "";
        icon.LoadIcon(item.iconRef);
        destination.SetDataId(item);
        UpdateRefill();
    }

    /// Includes the energy that has refilled since the last answer of the server.
    public void UpdateRefill()
    {
        // Callers can arrive before the alarm is due, so the old one is dropped to keep a single
        // chain.
        refill.Cancel();
        if (Event is not { } shown)
            return;
        var (value, next) = EventEnergy.Get(shown);
        // Stopping an animation writes its final number, so this has to come before the current
        // value is displayed.
        count.StopAnim();
        count.DisplayValue(value);
        if (next > 0)
            refill.SetIn(next, UpdateRefill);
    }

    public override void Increment(CurrencyIncrementManager incrementManager) => UpdateRefill();

    public void OpenPopup()
    {
        if (Event != null && !Navigation.IsPopupActive)
            Navigation.OpenPopup(new EnergyEventLayerData(Event));
    }
}
