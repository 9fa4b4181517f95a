/*
 * Describes a piece of gear as an item with a slot, bonuses and a recipe that can check whether it
 * is craftable.
 */
namespace Tarnwick.Records;

/// A piece of gear: its bonuses, its materials, and where to find it.
public sealed class GearData() : ItemData(ItemType.GEAR)
{
    [Short(nameof(quantity), nameof(gear))]
    public sealed class Ingredient(GearData? gear = null, int quantity = 1)
    {
        public GearData? gear = gear;
        public int quantity = quantity;

        public Ingredient()
            : this(null) { }
    }

    public sealed class GearRecipe
    {
        public List<Ingredient> ingredients = [];
        public List<Cost> costs = [];

        /// <summary>
        /// Looks at ingredients only; a recipe with nothing but costs counts as empty.
        /// </summary>
        public bool IsEmpty => ingredients.Count == 0;

        /// <summary>
        /// True without ingredients; an ingredient whose gear is null throws.
        /// </summary>
        public bool HasIngredients(PlayerFacts inventory) =>
            ingredients.TrueForAll(i => inventory.GetQuantityOfItem(ItemType.GEAR, i.gear!.internalId) >= i.quantity);

        /// <summary>
        /// The costs are checked against PlayerFacts.Current, the ingredients against the inventory
        /// passed in.
        /// </summary>
        public bool CanCraft(PlayerFacts inventory) => Cost.CanPay(costs, 1) && HasIngredients(inventory);
    }

    public SlotType slotType;

    [Unread]
    public int grade = 1;

    [AnyNumber]
    public int hpBonus;

    [AnyNumber]
    public int atkBonus;
    public GearRecipe recipe = new();
    public List<IShortcutData> shortcuts = [];

    /// The battles that drop it.
    public List<int> battleShortcutIds = [];

    public override bool IconHasOutline() => true;
}
