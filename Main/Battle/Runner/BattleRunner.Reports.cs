/*
 * Reads the field at the end of a battle and turns it into what the server and the result screen
 * need. Request lists the heroes and serves ordinary battles, while CastleRequest carries health,
 * the ultimate gauge and the battle token. Both take unitOnSpot as it is at the moment of the
 * call, so they belong after the last action and before the field is reset. ComputeScore adds to a
 * request that has already been made.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Battle;

/// A unit's health at the end of a castle battle, which the next one starts with.
public readonly record struct BattleEndUnitState(AbstractUnitConfig unit, float hp)
{
    public int id => unit.GetUnitData()?.internalId ?? -1;
    public CastleUnitType unitType => unit.IsOwned() ? CastleUnitType.OWNED : CastleUnitType.MERCENARY;
}

/// Creates the reports for the server: surviving units, stars and score.
public partial class BattleRunner
{
    /// Three stars if all heroes survive, otherwise fewer, but at least one.
    public static int CalculateStar(int units, int aliveUnits) => BattleHistory.StarsFor(units - aliveUnits);

    EndBattleRequest Request(bool victory)
    {
        var (all, alive) = GetBattlePlayerUnitIds();
        return new()
        {
            isVictory = victory,
            battleId = Data.internalId,
            unitIds = all,
            aliveUnitIds = alive,
        };
    }

    /// The player's heroes on the field, including dead ones.
    public (List<int> All, List<int> Alive) GetBattlePlayerUnitIds()
    {
        List<int> all = [],
            alive = [];
        foreach (var slot in playerControllers[0].GetUnitList())
        {
            // An empty position, a destroyed unit and a unit without playable hero data are left
            // out of both lists; a fallen hero whose object still exists goes into the first list
            // only.
            if (slot.unitOnSpot is not { } unit || !unit.IsAlive() || unit.UnitConfig is not PlayableUnitConfig { unitData: { } hero })
                continue;
            all.Add(hero.internalId);
            if (!unit.IsDead())
                alive.Add(hero.internalId);
        }
        return (all, alive);
    }

    CastleEndBattleRequest CastleRequest(bool victory) =>
        new()
        {
            isVictory = victory,
            castleId = UserInfo.Get().CastleHistoryManager.currentCastleId,
            battleToken = LaunchConfig.battleToken,
            listUnitHp = GetBattlePlayerUnitHps(0)
                .ConvertAll(u => new UnitBattleData
                {
                    id = u.id,
                    unitType = u.unitType,
                    currentHp = u.hp,
                }),
            mapEnemyHp = GetBattlePlayerUnitHpsByIndex(1),
            ultimate = GetPlayerUltimateGauge(0),
        };

    /// For all units that began the battle. A unit whose position is empty or has a summoned unit is dead.
    public List<BattleEndUnitState> GetBattlePlayerUnitHps(int side)
    {
        var states = new List<BattleEndUnitState>();
        foreach (var slot in playerControllers[side].GetUnitList())
        {
            if (slot.initialUnit is not { } initial)
                continue;
            // The initial unit is reported with 0, so the list has one entry for each unit that
            // began, whatever stands there now.
            if (slot.unitOnSpot is not { } unit || !unit.IsAlive() || unit.BattleLibUnit.IsSummon())
                states.Add(new(initial, 0));
            else
                states.Add(new(unit.UnitConfig, unit.GetCurrentHpPercentage()));
        }
        return states;
    }

    /// <summary>
    /// Keys are positions in the unit list, and gaps stay: if the unit at 1 of 3 is gone, the keys
    /// are 0 and 2. Here a missing unit has no entry at all, instead of the 0 that
    /// GetBattlePlayerUnitHps gives.
    /// </summary>
    public Dictionary<int, float> GetBattlePlayerUnitHpsByIndex(int side) =>
        playerControllers[side]
            .GetUnitList()
            .Index()
            .Where(s => s.Item.initialUnit != null && s.Item.unitOnSpot.IsAlive())
            .ToDictionary(s => s.Index, s => s.Item.unitOnSpot!.GetCurrentHpPercentage());

    /// For battles with a score.
    BattleResultData.Score ComputeScore(EndBattleRequest request)
    {
        var rules = LaunchConfig.eventData as RulesEventData;
        var bonus = new List<(float, string)>();
        foreach (var hero in LaunchConfig.playerUnitList)
        {
            if (hero?.unitData is not { } data || rules == null)
                continue;
            // Only boosts of score items count, added into one entry per hero: 0.5 and 0.2 for
            // score items and 0.3 for another item give 0.7.
            var factor = rules
                .eventSharedData.eventScore.GetEventBoostPerItem(data)
                .Where(b => b.Key is EventItemData { isScore: true })
                .Sum(b => b.Value);
            if (factor > 0)
                bonus.Add((factor, data.GetNameLoca()));
        }
        bonus.AddRange(LaunchConfig.boostBlessings ?? []);
        request.enemyPower = UnitStatsHelpers.ComputeEnemyTeamPower([.. Data.GetEnemyList()]);
        return new(rules?.Efficiency == true, Battle.Turns, request.enemyPower, bonus, GetAdBoost(rules));
    }

    /// <summary>
    /// Stays at the neutral factor 1 unless the event has a score item, a boost duration other than
    /// 0 and an ad that gives a boost.
    /// </summary>
    public static float GetAdBoost(RulesEventData? rules) =>
        rules?.ScoreItem is { } score && EventManager.GetBoostDuration(rules) != 0 ? rules.boostAd.ad?.GetBoost(score) ?? 1 : 1;
}
