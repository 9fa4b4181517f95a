/*
 * Holds the state of one mission list: a counter for each criterion, the claimed missions and
 * chests, and a cached number of claimable missions. Counters are found by comparing type and
 * parameters, and are created when a value first arrives. MissionsStatusManager fills the object,
 * marks it dirty after changes and recomputes the cached number, so claimableMissionsCount is
 * valid only while IsDirty is false.
 */
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// Something that the server counts: a type of objective with its parameters. Criteria are equal if both agree.
public sealed class MissionListStatusCriteria(int type, List<int>? parameters) : IEquatable<MissionListStatusCriteria>
{
    public readonly int type = type;
    public readonly List<int>? parameters = parameters;

    public MissionListStatusCriteria(MissionObjective objective)
        : this((int)objective.type, objective.parameters) { }

    public bool Equals(MissionListStatusCriteria? other) => other != null && Matches(other.type, other.parameters);

    /// <summary>
    /// If either list is null, both must be, so null and an empty list differ. Otherwise the order
    /// counts: [1, 2] matches [1, 2] but not [2, 1].
    /// </summary>
    public bool Matches(int otherType, List<int>? others) =>
        type == otherType && (parameters == null || others == null ? parameters == others : parameters.SequenceEqual(others));

    public override bool Equals(object? other) => Equals(other as MissionListStatusCriteria);

    /// <summary>
    /// Uses only the number of parameters, which is enough for equal criteria to get equal hashes.
    /// [1, 2] and [3, 4] of the same type collide, and Equals tells them apart.
    /// </summary>
    public override int GetHashCode() => HashCode.Combine(type, parameters?.Count);
}

/// The player's progress in one mission list, and the calendar entry during which the list is open.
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

    /// Whether the number of claimable missions has to be computed again.
    bool dirty = true;

    public bool IsSideQuest { get; init; }

    /// <summary>
    /// Null if the server has not sent this criterion yet; readers turn that into 0.
    /// </summary>
    Counter? Find(int type, List<int>? parameters) => criteriaCurrentValue.Find(c => c.criteria.Matches(type, parameters));

    void Set(int type, List<int>? parameters, long value)
    {
        if (Find(type, parameters) is { } counter)
            counter.value = value;
        else
            criteriaCurrentValue.Add(new(new(type, parameters), value));
    }

    public void SetCriteriaCurrentValue(CriteriaValue value) => Set(value.type, value.parameters, value.value);

    /// The server's value is used even if the old value differs.
    public void SetCriteriaNewValue(int type, List<int>? parameters, long oldValue, long newValue)
    {
        // A missing counter is no mismatch: the first value of a criterion is stored without an
        // error.
        if (Find(type, parameters) is { } counter && counter.value != oldValue)
            Log.Error($"Criteria old value not corresponding : {counter.value} vs {oldValue}");
        Set(type, parameters, newValue);
    }

    public bool ContainsCriteria(MissionObjective objective) => Find((int)objective.type, objective.parameters) != null;

    public long GetCurrentCriteriaValue(MissionObjective objective) => Find((int)objective.type, objective.parameters)?.value ?? 0;

    /// <summary>
    /// Counters are removed, not set to 0, so ContainsCriteria is false afterwards. The dirty mark
    /// is left alone; the caller has to set it.
    /// </summary>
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
