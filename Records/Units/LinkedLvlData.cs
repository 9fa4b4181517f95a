namespace Tarnwick.Records;

/// The places of the celestial temple, where heroes borrow a level.
public sealed class LinkedLvlData : DataSingleton<LinkedLvlData>
{
    public sealed class SlotCost
    {
        public int id;
        public List<Cost> costs = [];

        /// Offered instead when the player cannot pay the first price.
        public List<Cost> hardCosts = [];
    }

    public List<SlotCost> slots = [];

    /// How long a place stays closed when a hero has left it, and what opens it at once.
    public float restHours = 4;
    public List<Cost> refreshCost = [];
}
