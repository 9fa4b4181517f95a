using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// A button with a price. If the player cannot pay, a press tells the reason.
public sealed class CostButton : UICostList
{
    public enum State
    {
        CAN_BUY,
        CAN_NOT_BUY,
        CUSTOM_FREE,
    }

    /// Shows costs in their order. Otherwise each <see cref="UICost"/> has a fixed item.
    public bool dynamic = true;

    /// Uses <see cref="State.CUSTOM_FREE"/> for an empty price.
    public bool customFreeState;
    public bool hideCostIfCantBuy;
    public MultiStateButton? multiState;

    /// Whether the button is dear (<see cref="Button.isDear"/>) also without a price. In a window each price makes it so.
    public bool isDear;

    /// By <see cref="State"/>.
    public MultiStateButton.ButtonState[] states = [new(), new(), new()];

    /// The event whose energy is needed. The button is updated when it refills, and a press without enough of it offers more.
    public IEnergyEvent? Event;

    readonly ServerAlarm refill;
    string? blockNotif;

    public CostButton() => refill = new(this);

    /// Tells what is missing. Null if the player can pay.
    public string? Notif { get; private set; }

    /// Whether only energy is missing, which refills or can be bought.
    public bool LackingEnergy { get; private set; }
    public State CurrentState { get; private set; }
    public bool Interactable
    {
        set => multiState!.Interactable = value;
    }

    /// Shows a price. A <paramref name="block"/> disables the button, and is the reason given.
    public void ButtonUpdateUI(IReadOnlyList<ILongItemReward>? costs, string? block = null)
    {
        blockNotif = block;
        multiState?.button.isDear = isDear || costs is { Count: > 0 } && IsInWindow(this);
        UpdateState(costs, !string.IsNullOrEmpty(block));
        if (hideCostIfCantBuy && CurrentState == State.CAN_NOT_BUY)
            UpdateUI(null);
        else if (!dynamic)
            UpdateUI(costs);
        else
            foreach (var (i, place) in uiCosts.Index())
                if (i < costs?.Count)
                    place.Init(costs[i]);
                else
                    place.UpdateUI(0);
        if (priceField.IsAlive())
            priceField.Active = uiCosts.Exists(c => c.owner.Active);
        CompareEnergy();
    }

    /// The colour of an energy price includes refilled energy, like the state of the button.
    void CompareEnergy()
    {
        if (Event != null)
            uiCosts.Find(c => ReferenceEquals(c.itemData, Event.Energy.Item))?.Compare(EventEnergy.Get(Event).Value);
    }

    /// A price in a window is new to the player. One on a page is often paid several times in a row.
    public static bool IsInWindow(Component price) => price.owner.GetAbove<BasePopup>() != null;

    public static string TellLacking(ItemData lacking) =>
        lacking is CurrencyItemData { itemType: ItemType.CURRENCY } currency
            ? TextProvider.GetText("NOT_ENOUGH_RESOURCE_" + currency.currencyType)
            : TextProvider.GetText("NOT_ENOUGH_ITEM", TextProvider.GetText(lacking.nameLoca));

    public void UpdateState(IReadOnlyList<ILongItemReward>? costs, bool block)
    {
        if (!block && customFreeState && costs is { Count: 0 })
        {
            Enter(State.CUSTOM_FREE);
            return;
        }
        var lacking = WatchLacking(costs, block);
        Notif = lacking == null ? null : TellLacking(lacking);
        Enter(block || lacking != null ? State.CAN_NOT_BUY : State.CAN_BUY);
    }

    /// Includes energy that has refilled since the last answer of the server, and checks again when there is more.
    ItemData? WatchLacking(IReadOnlyList<ILongItemReward>? costs, bool block)
    {
        var lacking = Cost.GetLacking(costs, 1).item;
        LackingEnergy = false;
        refill.Cancel();
        if (lacking == null || Event == null || !ReferenceEquals(lacking, Event.Energy.Item))
            return lacking;
        var (held, next) = EventEnergy.Get(Event);
        if (held >= costs!.First(c => ReferenceEquals(c.Item, lacking)).LQuantity)
            return null;
        LackingEnergy = true;
        if (next > 0)
            refill.SetIn(next, () =>
            {
                UpdateState(costs, block);
                CompareEnergy();
            });
        return lacking;
    }

    void Enter(State state)
    {
        CurrentState = state;
        multiState?.ChangeState(states[(int)state]);
    }

    /// Tells the player why the button is disabled.
    public void Notify()
    {
        if (LackingEnergy && blockNotif == null)
            Navigation.OpenPopup(new EnergyEventLayerData(Event!));
        else
            PopupManager.NotifyUser(blockNotif ?? Notif);
    }

    SceneObject? priceField;

    /// The text beside the price.
    public Label? label;

    /// A button with its price at the right. Without a key it only shows the price, and an icon if there is one.
    public static CostButton Create(
        string key,
        Tone tone,
        Action press,
        RectTransform rect,
        float size = 42,
        int places = 1,
        string icon = ""
    )
    {
        var look = new Piece(Skin.Look(tone));
        var button = new Button();
        var multi = new MultiStateButton { button = button };
        var costs = Enumerable.Range(0, places).Select(_ => UICost.Create(size * 0.72f)).ToList();
        var made = new CostButton { uiCosts = costs, multiState = multi };
        made.priceField = new(
            "Price",
            Skin.Middle(size * 3, size * 1.5f),
            new Piece("panel-glass") { raycastTarget = false },
            new Row
            {
                spacing = 12,
                padding = new(14, 18, 2, 2),
                childAlignment = Anchor.MiddleCenter,
            }
        );
        foreach (var place in costs)
        {
            place.owner.Active = false;
            made.priceField.Add(place.owner);
        }
        MultiStateButton.ButtonState buy =
                new()
                {
                    changes = () => Skin.Dress(button, look, tone),
                    onClick = press,
                    sound = GenericButtonSfxEnum.Action,
                },
            refuse =
                new()
                {
                    changes = () => Skin.Dress(button, look, Tone.Off),
                    onClick = made.Notify,
                    sound = GenericButtonSfxEnum.Action,
                };
        made.states = [buy, refuse, buy];
        var face = new SceneObject(
            "Face",
            RectTransform.Fill(24, 24, 0, 10),
            new Row { spacing = size * 0.35f, childAlignment = Anchor.MiddleCenter }
        );
        if (icon.Length > 0)
            face.Add(Skin.Art(icon, Skin.Middle(size, size)));
        if (key.Length > 0)
        {
            var words = made.label = Skin.Words("", size, wrap: false, smallest: size * 0.6f);
            face.Add(new SceneObject("Label", Skin.Middle(size * 3, size * 1.2f), words, new TextLocalizer(key)));
        }
        face.Add(made.priceField);
        return new SceneObject(key.Length > 0 ? key : "Price", rect, look, button, multi) { face }.Add(made);
    }

    public static SceneObject Create(
        string key,
        Tone tone,
        Action press,
        RectTransform rect,
        out CostButton cost,
        float size = 42,
        int places = 1,
        string icon = ""
    ) => (cost = Create(key, tone, press, rect, size, places, icon)).owner;
}
