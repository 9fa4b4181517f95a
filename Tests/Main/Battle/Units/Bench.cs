using System.Collections;
using System.Numerics;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Data;
using Unit = Tarnwick.Main.Battle.Unit;

namespace Tarnwick.Tests.Main.Battle;

/// Two sides face each other without turns, display or server: units that do what a test or a picture asks of them.
public sealed class Bench : BattleRunner
{
    static readonly Vector2[] places = [new(-3.2f, -2.8f), new(-4.7f, -1.2f), new(-6.3f, -2.7f), new(-1.2f, -1.2f)];

    public readonly BattleLib.Battle battle = new();
    public readonly List<Unit> finished = [];

    public sealed class Side(bool human) : PlayerController, IHudControllerInterface
    {
        public override bool IsHuman() => human;
        public Hud? GetHud() => null;

        /// A unit may act once more.
        public bool wantsMore;

        public override void OnUnitActionStart(Unit unit) => wantsMore = true;
    }

    public Side Heroes => (Side)playerControllers[0];
    public Side Foes => (Side)playerControllers[1];
    public Unit Hero(int index = 0) => Heroes.GetUnitList()[index].unitOnSpot!;
    public Unit Foe(int index = 0) => Foes.GetUnitList()[index].unitOnSpot!;

    public static Bench Create(IEnumerable<AbstractUnitConfig?> heroes, IEnumerable<AbstractUnitConfig?> foes, bool cinematic = false, int token = 1)
    {
        var bench = new Bench { unitTemplate = Unit.Create, deathAnimTemplate = DeathAnim.Create };
        Scenes.Active.Add(new("Bench", bench));
        if (cinematic)
        {
            bench.owner.Add(UltimateSkillCinematicController.Create(out var controller));
            bench.ultimateSkillCinematicController = controller;
        }
        bench.OnUnitActionFinishedEvent += bench.finished.Add;
        bench.AddSide([.. heroes], BattleSceneManager.TeamSide.Left);
        bench.AddSide([.. foes], BattleSceneManager.TeamSide.Right);
        bench.battle.Init(new(), token);
        bench.battle.StartTurn(out _);
        return bench;
    }

    void AddSide(AbstractUnitConfig?[] team, BattleSceneManager.TeamSide side)
    {
        var player = battle.CreatePlayer();
        var layout = new BattleTeamSlot { side = side };
        var controller = new Side(side == BattleSceneManager.TeamSide.Left) { teamSlot = layout };
        player.clientRef = controller;
        playerControllers.Add(controller);
        var root = new SceneObject(side.ToString(), controller, layout);
        for (var i = 0; i < team.Length; i++)
        {
            var place = new BattleUnitSlot();
            layout.unitSlotList.Add(place);
            root.Add(new SceneObject("Place", place) { localPosition = new(side == BattleSceneManager.TeamSide.Left ? places[i].X : -places[i].X, places[i].Y, 0) });
        }
        owner.Add(root);
        for (var i = 0; i < team.Length; i++)
        {
            var slot = player.CreateUnit(team[i]?.GenerateBattleLibUnitConfig());
            var selecter = new SlotSelecter { unitSlot = slot, battleUnitSlot = layout.unitSlotList[i], controller = controller };
            slot.clientRef = selecter;
            root.Add(new SceneObject("Slot", selecter));
            selecter.owner.position = layout.unitSlotList[i].owner.position;
            controller.AddSlot(selecter);
            if (team[i] is { } config) selecter.Init(() => Stand(config, slot.unit!, selecter));
        }
    }

    Unit Stand(AbstractUnitConfig config, BattleLib.Unit fighter, SlotSelecter place)
    {
        var controller = (Side)place.controller!;
        var unit = GenerateUnit(place.owner)!;
        unit.Init(place.battleUnitSlot, controller.teamSlot!.side, config, fighter, null, place, controller);
        return unit;
    }

    public override void AddUnitDuringBattle(int side, AbstractUnitConfig config, UnitAIData? ai, UnitSlot slot, bool canBeSkeleton)
    {
        var place = (SlotSelecter)slot.clientRef!;
        if (place.unitOnSpot.IsAlive()) place.unitOnSpot.owner.Destroy();
        place.unitOnSpot = Stand(config, slot.unit!, place);
        place.unitOnSpot.SetBeSkeleton(canBeSkeleton);
    }

    public bool IsReady => playerControllers.TrueForAll(p => p.IsReady());

    /// Nobody has anything left to do or to show.
    public bool IsStill => playerControllers.SelectMany(p => p.GetUnitList()).Select(s => s.unitOnSpot).All(u => !u.IsAlive() || u.IsIdleOrDeath() && !u.IsActionRunning() && !u.IsActionStart() && !u.HasDelayedEffectsInQueue());

    /// Who is doing what, for a battle that does not go on.
    public string Explain() => string.Join("; ", playerControllers.SelectMany(p => p.GetUnitList()).Select(s => s.unitOnSpot).OfType<Unit>().Where(u => u.IsAlive()).Select(u =>
        $"{u.GetUnitConfig().GetUnitData()!.unitNameReference} {u.CurrentState} {u.GetVisibleHP():0}{(u.IsActionRunning() ? " acts" : "")}{(u.IsActionStart() ? " busy" : "")}{(u.HasDelayedEffectsInQueue() ? " has effects to show" : "")}{(u.IsStillAssisted() ? " waits for help" : "")}{(u.WillCounter() ? " will counter" : "")}"));

    /// Both sides decide for themselves until one has nobody left, or for some turns.
    public IEnumerator PlayAlone(int mostTurns)
    {
        foreach (var place in playerControllers.SelectMany(p => p.GetUnitList()))
            if (place.unitOnSpot is { } unit) unit.GetBattleLibUnit().SetAI(unit.GetUnitConfig().CreateUnitAI() ?? UnitAIFactory.CreateUnitAI(null));
        battle.Restart(battle.battleToken);
        battle.ApplyPassivesEffects(out var passives);
        passives.ForEach(Show);
        hasBegun = true;
        while (battle.turns <= mostTurns && !IsBattleOver())
        {
            var side = (Side)battle.currentPlayerTurn!.clientRef!;
            battle.StartTurn(out var started);
            side.isMyTurn = true;
            Show(started);
            foreach (var place in side.GetUnitList().ToArray())
                while (place.unitOnSpot is { } unit && unit.IsAlive() && !unit.HasPlayed() && !unit.IsDead() && !IsBattleOver())
                {
                    var count = finished.Count;
                    unit.UnitTurnStart();
                    if (!unit.HasPlayed()) unit.PlayAI(null);
                    while (finished.Count == count && !side.wantsMore) yield return null;
                    side.wantsMore = false;
                }
            while (!IsStill) yield return null;
            battle.EndTurn(side.GetUnitList()[0].unitSlot!.player, out var ended);
            side.isMyTurn = false;
            if (ended != null) Show(ended);
            while (!IsStill) yield return null;
        }
    }

    /// What happens without an action: at the beginning and the end of turns.
    void Show(SkillResult result)
    {
        foreach (var effects in result.unitEffects)
        {
            if ((effects.unitSlot.clientRef as SlotSelecter)?.unitOnSpot is not { } unit || !unit.IsAlive()) continue;
            foreach (var each in effects.skillEffectResults)
            {
                if (each?.source?.skillEffectData is not { } data) continue;
                if (data.type == SkillEffectType.Damage || hasBegun && data.type is SkillEffectType.Poison or SkillEffectType.Bomb or SkillEffectType.Burn)
                    unit.AddDamage(UnitDamageInfo.Whole(data.type, each.value, data.flags));
                else if (data.type is SkillEffectType.Heal or SkillEffectType.Resurrect || hasBegun && data.type == SkillEffectType.Regen) unit.AddHeal(UnitDamageInfo.Whole(data.type, each.value, data.flags));
                else unit.AddEffect(each);
            }
            unit.OnAllEffectsApplied();
        }
        foreach (var linked in result.linkedSkillResults)
            if (linked.skillResult != null) Show(linked.skillResult);
    }

    bool hasBegun;

    /// Lets a unit use a skill, whoever's turn it is.
    public void Act(Unit who, SkillType type, Unit at)
    {
        who.GetBattleLibUnit().AddAllowedActions(1);
        if (who.GetBattleLibUnit().GetSkillFromType(type) is { } skill) skill.currentCooldownValue = 0;
        who.UseSkill(type, at.GetSlotSelecter());
    }
}
