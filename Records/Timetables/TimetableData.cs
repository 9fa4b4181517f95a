namespace Tarnwick.Records;

/// What opens when. There may be several of them; together they are the calendar of the world.
public sealed class TimetableData : DataAsset
{
    /// By kind and name, as in "castle moonwatch": missions, calendars, castles, events, blessings, and whatever the shop opens for a while.
    /// An event brings its castle, its missions and its boards along.
    public Dictionary<DataAsset, Opening> opens = [];

    [Short(nameof(when))]
    public sealed class Opening : IAfterRead
    {
        public string when = "always";

        /// So long before it begins an event is announced, and so long afterwards one may still spend what one has won.
        public string told = "",
            stays = "";

        /// The battles in which a blessing works.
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
