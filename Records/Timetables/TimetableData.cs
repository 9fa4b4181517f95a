namespace Tarnwick.Records;

/// Rules for what opens when. All records of this type together form the calendar.
public sealed class TimetableData : DataAsset
{
    /// By kind and name, as in "castle moonwatch": missions, calendars, castles, events, blessings, and scheduled offers and sections of
    /// the shop. An event also opens its castle, missions and leaderboards.
    public Dictionary<DataAsset, Opening> opens = [];

    [Short(nameof(when))]
    public sealed class Opening : IAfterRead
    {
        public string when = "always";

        /// How long before its start an event is announced.
        public string told = "";

        /// How long after its end the rewards can still be spent.
        public string stays = "";

        /// The battle modes in which a blessing is active.
        public List<BattleModeEnum> modes = [];

        [NotContent]
        public Recurrence recurrence = Recurrence.Parse("always");

        [NotContent]
        public TimeSpan before;

        [NotContent]
        public TimeSpan after;

        public void AfterRead()
        {
            recurrence = Recurrence.Parse(when);
            before = Recurrence.ParseLength(told);
            after = Recurrence.ParseLength(stays);
        }
    }
}
