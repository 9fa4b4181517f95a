using Tarnwick.Records;
using Tarnwick.Records.Wire;
using Tarnwick.Server.Accounts;

namespace Tarnwick.Server;

/// Everything that a call gives and takes, and what its answer tells of it.
/// Each value has two records, one for gains and one for losses, because the game also adds up what was earned in all.
public sealed partial class Changes(Call call)
{
    readonly List<QuantityChangeTracer> steps = [];
    readonly Dictionary<string, (QuantityChangeTracer Gain, QuantityChangeTracer Loss)> latest = [];
    readonly List<ChangeTracer> others = [];
    readonly List<Receivable> loots = [];

    /// The names of the boards on which the player has moved.
    readonly HashSet<string> boards = [];

    /// When the refills of energies began, by event.
    readonly Dictionary<int, Dictionary<int, AccountEventEnergy>> refills = [];

    /// Entries of the market that were added or used up.
    public List<UnlockExpireItems> Unlocked { get; } = [];

    /// The run through a castle for which the call asks.
    public AccountCastle? Castle { get; set; }

    AccountPlayer Player => call.Player;

    /// A change with another source than the last one gets records of its own.
    (QuantityChangeTracer Gain, QuantityChangeTracer Loss) Tell(
        string value,
        long old,
        long now,
        Func<QuantityChangeTracer> create,
        int source = -1
    )
    {
        if (!latest.TryGetValue(value, out var told) || told.Gain.source != source)
        {
            latest[value] = told = (create(), create());
            foreach (var step in new[] { told.Gain, told.Loss })
            {
                step.source = source;
                step.oldValue = old;
                step.newValue = old;
                steps.Add(step);
            }
        }
        var gain = Math.Max(0, now - old);
        told.Gain.newValue += gain;
        told.Loss.oldValue += gain;
        told.Loss.newValue = now;
        return told;
    }

    /// Counts something that the player has done in every mission list that runs now and asks for it.
    /// <param name="about">the mode, offer, item … that a mission may name</param>
    public void Did(MissionObjectiveType deed, int about = 0, long times = 1)
    {
        foreach (var (list, counter, old) in MissionPages.Count(call, deed, about, times))
            Tell($"mission {list.internalId} {deed} {string.Join(' ', counter.parameters)}", old, counter.value, () =>
                new MissionCriteriaChangeTracer
                {
                    missionListId = list.internalId,
                    type = counter.type,
                    parameters = counter.parameters,
                }
            );
    }

    /// Sets the health of a unit in a castle.
    public void CastleUnit(int castleId, AccountCastlePlayerUnit unit, float health)
    {
        others.Add(
            new CastleUnitChangeTracer
            {
                castleId = castleId,
                unitId = unit.id,
                unitType = unit.unitType,
                oldValue = unit.currentHp,
                newValue = health,
            }
        );
        unit.currentHp = health;
    }

    /// Lets the answer tell when the refills of an event's energies began.
    public void TellRefills(EventData record)
    {
        if (Player.accountEventManager.enteredEvents.GetValueOrDefault(record.internalId) is { energyItemMap: { Count: > 0 } energies })
            refills[record.internalId] = energies;
    }

    public List<ChangeTracer> Records() => [.. steps.Where(s => s.oldValue != s.newValue), .. others];

    /// Fills an answer with everything that the call has given and taken.
    public T In<T>(T answer)
        where T : BaseLootResponse
    {
        answer.loots = loots;
        answer.changes = Records();
        answer.castle = Castle;
        if (Unlocked.Count > 0)
            answer.shopUnlockRecordList = Unlocked;
        if (refills.Count > 0)
            answer.energyMap = refills;
        if (answer is IHasBoards ranked && boards.Count > 0)
            ranked.leaderboards = [.. boards.Select(b => call.Services.Boards.StateOf(b, call.UserId))];
        return answer;
    }

    public BaseLootResponse Answer(ReceivableSourceEnum source) => In(new BaseLootResponse { baseSource = source });
}
