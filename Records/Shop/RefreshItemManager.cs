namespace Tarnwick.Records;

/// How often the player has refilled each item since its price was last reset.
public sealed class RefreshItemManager
{
    public sealed class State
    {
        /// In server milliseconds.
        public long startTime;
        public int count;
    }

    public Dictionary<int, State> stateMap = [];

    /// What was bought of an item, until its price begins anew.
    public State? GetRunning(int id, long period, long now) =>
        stateMap.GetValueOrDefault(id) is { } state && now < state.startTime + period ? state : null;

    public void Init(RefreshItemManager? other) => stateMap = other?.stateMap ?? stateMap;

    public void Update(int id, State? state)
    {
        if (state != null)
            stateMap[id] = state;
        else
            stateMap.Remove(id);
    }
}
