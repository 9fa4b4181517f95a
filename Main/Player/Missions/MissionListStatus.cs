using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Player;

/// What the server counts: a kind of deed with its parameters. Two criteria are one when both agree, place by place.
public sealed class MissionListStatusCriteria(int type, List<int>? parameters) : IEquatable<MissionListStatusCriteria>
{
    public readonly int type = type;
    public readonly List<int>? parameters = parameters;

    public MissionListStatusCriteria(MissionObjective objective)
        : this((int)objective.type, objective.parameters) { }

    public bool Equals(MissionListStatusCriteria? other) => other != null && Matches(other.type, other.parameters);

    public bool Matches(int otherType, List<int>? others) =>
        type == otherType && (parameters == null || others == null ? parameters == others : parameters.SequenceEqual(others));

    public override bool Equals(object? other) => Equals(other as MissionListStatusCriteria);

    public override int GetHashCode() => HashCode.Combine(type, parameters?.Count);
}

/// How far the player is in one mission list, and which entry of the schedule runs the list.
public sealed class MissionListStatus : ScheduledProgress
{
    sealed class Counter(MissionListStatusCriteria criteria, long value)
    {
        public readonly MissionListStatusCriteria criteria = criteria;
        public long value = value;
    }

    readonly List<Counter> criteriaCurrentValue = [];
    public readonly Dictionary<int, bool> missionCollectedStatus = [];
    public readonly Dictionary<int, bool> chestCollectedStatus = [];
    public int claimableMissionsCount;

    /// The count of claimable missions is out of date.
    bool dirty = true;

    public bool IsSideQuest { get; init; }

    Counter? Find(int type, List<int>? parameters) => criteriaCurrentValue.Find(c => c.criteria.Matches(type, parameters));

    void Set(int type, List<int>? parameters, long value)
    {
        if (Find(type, parameters) is { } counter)
            counter.value = value;
        else
            criteriaCurrentValue.Add(new(new(type, parameters), value));
    }

    public void SetCriteriaCurrentValue(CriteriaValue value) => Set(value.type, value.parameters, value.value);

    /// The server's word counts, also when it did not know what was known here.
    public void SetCriteriaNewValue(int type, List<int>? parameters, long oldValue, long newValue)
    {
        if (Find(type, parameters) is { } counter && counter.value != oldValue)
            Log.Error($"Criteria old value not corresponding : {counter.value} vs {oldValue}");
        Set(type, parameters, newValue);
    }

    public bool ContainsCriteria(MissionObjective objective) => Find((int)objective.type, objective.parameters) != null;

    public long GetCurrentCriteriaValue(MissionObjective objective) => Find((int)objective.type, objective.parameters)?.value ?? 0;

    public override void ResetProgression()
    {
        criteriaCurrentValue.Clear();
        missionCollectedStatus.Clear();
        chestCollectedStatus.Clear();
        claimableMissionsCount = 0;
    }

    public void SetDirty(bool value) => dirty = value;

    public bool IsDirty() => dirty;
}
