using BattleLib;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// One side of a battle without a scene: its units act in the order of their positions.
public class InstantPlayerController
{
    readonly List<UnitSlot> unitSlotList = [];

    /// The summoned units whose passives have been applied. By configuration, because the same slot may get another summoned unit later.
    readonly HashSet<UnitConfig> summoned = [];
    BattleRunnerInstant battleRunner = null!;
    UnitSlot? selectedUnitSlot;
    bool isMyTurn;

    public BattleLib.Player BattleLibPlayer { get; private set; } = null!;
    public int CurrentUnitIndex { get; private set; }

    public event Action? OnUnitActionStartEvent;

    public IReadOnlyList<UnitSlot> GetUnitSlotList() => unitSlotList;

    public bool HasAliveUnit() => BattleLibPlayer.HasAliveUnit();

    public void SetPlayerTurn(BattleLib.Player player) => isMyTurn = player == BattleLibPlayer;

    public virtual void Init(BattleLib.Player player, BattleRunnerInstant runner)
    {
        (BattleLibPlayer, battleRunner) = (player, runner);
        player.clientRef = this;
    }

    /// Empty positions also get a slot, for summoned units.
    public void CreateTeam(IReadOnlyList<PlayableUnitConfig?> units)
    {
        for (var i = 0; i < Math.Max(units.Count, GameConstants.maxUnitsPerTeam); i++)
            if (units.ElementAtOrDefault(i) is not { } config)
                Possess(BattleLibPlayer.CreateUnit(null));
            else
                AddUnit(config, config.GetUnitAIData());
    }

    public void CreateTeam(IReadOnlyList<BattleData.Enemy?> enemies)
    {
        foreach (var enemy in enemies)
            if (enemy?.unitData is not { } data)
                Possess(BattleLibPlayer.CreateUnit(null));
            else
                AddUnit(MobUnitConfig.Of(enemy), null).unit!.SetAI(UnitAIFactory.CreateUnitAI(enemy.ai ?? data.defaultAI));
    }

    public virtual UnitSlot AddUnit(AbstractUnitConfig config, UnitAIData? ai)
    {
        var slot = BattleLibPlayer.CreateUnit(config.GenerateBattleLibUnitConfig());
        if (ai != null)
            slot.unit!.SetAI(UnitAIFactory.CreateUnitAI(ai));
        Possess(slot);
        return slot;
    }

    /// A unit that joins later acts in the position of the first empty slot, as in shown battles.
    public void TakeFreePlace(UnitSlot newcomer)
    {
        var free = unitSlotList.FindIndex(s => s.unit == null);
        if (free < 0)
            return;
        unitSlotList.Remove(newcomer);
        unitSlotList[free] = newcomer;
    }

    public void SetupAutoBattleAI(UnitAIData?[] minds)
    {
        foreach (var (i, slot) in unitSlotList.Index())
            if (slot.unit is { baseUnitAI: null } unit)
                unit.SetAI(UnitAIFactory.CreateUnitAI(minds.ElementAtOrDefault(i)));
    }

    public void Possess(UnitSlot slot)
    {
        if (!unitSlotList.Contains(slot))
            unitSlotList.Add(slot);
    }

    public void PlayTurn()
    {
        if (!isMyTurn)
            return;
        CurrentUnitIndex = 0;
        while (CheckEndTurnOrSelectNextUnit())
        {
            OnUnitActionStartEvent?.Invoke();
            var unit = selectedUnitSlot!.unit!;
            if (!Chances.CanAct(unit))
            {
                unit.DoNothingThisTurn();
                continue;
            }
            var result = unit.PlayAI(battleRunner.GetPlayers()[0] == this ? battleRunner.AutoTarget : null);
            // The AI found no action, and would find none if it were asked again.
            if (result.skillResult == null && !unit.HasPlayed())
                unit.DoNothingThisTurn();
            WelcomeSummons();
            battleRunner.UpdateAutoTarget();
        }
    }

    /// Passives of summoned units begin to work before the next unit acts.
    void WelcomeSummons()
    {
        foreach (var side in battleRunner.GetPlayers())
        foreach (var slot in side.unitSlotList)
            if (slot.unit is { } unit && unit.IsSummon() && side.summoned.Add(unit.baseUnitConfig))
                battleRunner.Battle.ApplyPassiveOnSpecificUnit([slot]);
    }

    public bool CheckEndTurnOrSelectNextUnit()
    {
        if (GetFirstAliveEnemy() == null)
            return false;
        for (var i = 0; i < unitSlotList.Count; i++)
        {
            var index = (CurrentUnitIndex + i) % unitSlotList.Count;
            if (unitSlotList[index].unit is not { } unit || unit.IsDead() || unit.HasPlayed())
                continue;
            (selectedUnitSlot, CurrentUnitIndex) = (unitSlotList[index], index);
            return true;
        }
        return false;
    }

    public UnitSlot? GetFirstAliveEnemy()
    {
        foreach (var other in battleRunner.GetPlayers())
            if (other != this && other.unitSlotList.Find(s => s.unit?.IsDead() == false) is { } slot)
                return slot;
        return null;
    }
}
