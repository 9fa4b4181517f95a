namespace Tarnwick.Records;

/// The slots of the temple, where heroes borrow a level.
public sealed class LinkedLvlData : DataSingleton<LinkedLvlData>
{
    public sealed class SlotCost
    {
        public int id;
        public List<Cost> costs = [];

        /// The alternative price, offered if the player cannot pay the first one.
        public List<Cost> hardCosts = [];
    }

    public List<SlotCost> slots = [];

    /// How long a slot stays closed after a hero has left it.
    public float restHours = 4;

    /// The price to open it at once.
    public List<Cost> refreshCost = [];
}
