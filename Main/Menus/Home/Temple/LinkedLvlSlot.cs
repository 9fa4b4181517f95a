/*
 * Displays one slot and passes taps on it to whichever handler was set last. SetUsed, SetFree,
 * SetResting and SetForSale all run through Set, which swaps hero and handler, stops a running
 * countdown and lets SetState switch the visible parts. Only SetResting starts the countdown
 * again, after Set has returned.
 */
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Home.Temple;

/// A slot of the temple: used, free, cooling down or for sale.
public sealed partial class LinkedLvlSlot : Component
{
    public enum State
    {
        /// Free to use.
        BASIC,
        LOCKED,

        /// Cooling down after a hero has left it.
        CD,
        USED,
        CAN_BUY,
    }

    Action<LinkedLvlSlot>? onClick;
    Action<LinkedLvlSlot>? onCDEnd;
    State? state;
    long restEnd;

    public LinkedLvlData.SlotCost Slot { get; }
    public int ID => Slot.id;
    public PlayableUnitConfig? UnitConfig { get; private set; }

    void Set(PlayableUnitConfig? hero, State next, Action<LinkedLvlSlot> click)
    {
        (UnitConfig, onClick) = (hero, click);
        // Without this, the countdown of an earlier rest would go on ticking and could call
        // onCDEnd on a slot that has since changed its state.
        Cancel(RefreshTimer);
        if (hero != null)
            unit.Init(hero);
        SetState(next);
    }

    public void SetUsed(PlayableUnitConfig? hero, Action<LinkedLvlSlot> click) => Set(hero, State.USED, click);

    public void SetFree(Action<LinkedLvlSlot> click) => Set(null, State.BASIC, click);

    /// Calls <paramref name="over"/> at the end.
    public void SetResting(long end, Action<LinkedLvlSlot> click, Action<LinkedLvlSlot> over)
    {
        // Set comes first because it cancels the timer started below, and the end time is stored
        // before the timer needs it.
        Set(null, State.CD, click);
        (restEnd, onCDEnd) = (end, over);
        Repeat(RefreshTimer, 0, 1);
    }

    public void SetForSale(bool canBuy, Action<LinkedLvlSlot> click)
    {
        cost.ButtonUpdateUI(Slot.costs);
        Set(null, canBuy ? State.CAN_BUY : State.LOCKED, click);
    }

    public void CostNotify() => cost.Notify();

    void Click() => onClick?.Invoke(this);

    void RefreshTimer()
    {
        // Made anew each time, because game time stands still while the computer sleeps.
        var rest = new ServerTimeScheduler(restEnd);
        timer.UpdateTimer(rest.ToString());
        // This is repeated on later ticks until the handler calls one of the Set methods, which
        // cancels the timer.
        if (rest.HasFinished())
            onCDEnd?.Invoke(this);
    }

    void SetState(State next)
    {
        // The state is null before the first call, so a slot appears without the bounce, and
        // setting the same state again doesn't bounce either.
        var changes = state != null && state != next;
        state = next;
        niche.Name = next is State.LOCKED or State.CAN_BUY ? "niche-off" : "niche";
        unit.owner.Active = next == State.USED && UnitConfig != null;
        free.Active = next == State.BASIC;
        resting.Active = next == State.CD;
        closed.Active = next is State.LOCKED or State.CAN_BUY;
        closed.rect!.anchoredPosition = new(0, next == State.CAN_BUY ? 42 : -4);
        cost.owner.Active = next == State.CAN_BUY;
        if (changes)
            new Tween(this, 0.86f, 1, 0.34f, size => owner.localScale = new(size)) { ease = Ease.OutBack, unscaled = true };
    }
}
