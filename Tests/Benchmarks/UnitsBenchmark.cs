/*
 * Runs seeded battles of four heroes against four foes, one after another and with automatic
 * orders, and steps the world frame by frame while it measures time, allocations and draw batches.
 * Run(int) owns the loop and the sums. It hooks Follow to units as they are created, and calls
 * TellDisplaced and TellUndead in frames where an action has just finished and the bench is still.
 * A battle is left when it is over, when it has too many actions, or when no action finishes for
 * longestRest seconds, which counts as stuck. One line sums up all battles at the end.
 */
using System.Diagnostics;
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Gallery;
using Tarnwick.Main.Battle;
using Tarnwick.Tests.Main.Fights;

namespace Tarnwick.Benchmarks;

/// Plays battles of random teams with all animations, and checks that the shown health is correct. Needs published content.
static class UnitsBenchmark
{
    /// After so many seconds of game time without any action the battle is stuck.
    const int longestRest = 20;

    /// <summary>
    /// A battle that reaches this many finished actions is left without counting as stuck, because
    /// the last action has just set rest to 0.
    /// </summary>
    const int mostActions = 150;

    public static void Run() => Run(100);

    /// Prints the last events of a unit when its shown health had to be corrected.
    static void Follow(Unit unit)
    {
        // The queue belongs to this one unit and is shared by the handlers below. It holds 14
        // entries at most, so the fifteenth pushes out the oldest.
        var story = new Queue<string>();
        void Note(string what)
        {
            // The shown health stands before the slash and the health in the battle's own count
            // after it, both read when the event arrives.
            story.Enqueue($"{what} → {unit.GetVisibleHP():0}/{unit.BattleLibUnit.currentHp:0}");
            if (story.Count > 14)
                story.Dequeue();
        }
        unit.OnDamageReceivedEvent += (_, info, absorbed) =>
            Note($"hit {info.damage} {info.skillEffectType}{(absorbed ? " absorbed" : "")}");
        unit.OnHealReceivedEvent += (_, info) => Note($"heal {info.damage} {info.skillEffectType}");
        unit.OnSkillEffectReceivedEvent += (_, effect) => Note($"gets {effect.skillEffectData!.type}");
        unit.OnSkillEffectEndEvent += (_, effect) => Note($"loses {effect.skillEffectData!.type}");
        // The story is not emptied here, so a second correction soon afterwards prints the entries
        // they share again.
        unit.OnVisibleHealthCorrected += _ => Console.WriteLine($"      {string.Join("; ", story)}");
    }

    /// Prints units without health that still stand while nothing happens.
    static int TellUndead(Bench bench)
    {
        var undead = bench.Units.Where(u => u.IsVisuallyDead() && u.CurrentState is not (Unit.State.Dying or Unit.State.Dead)).ToList();
        foreach (var unit in undead)
            Console.WriteLine($"      {unit.UnitConfig.GetUnitData()!.unitNameReference} has no health and stands: {unit.CurrentState}");
        // Run adds these counts up, so a unit that keeps standing is counted again at each later
        // check.
        return undead.Count;
    }

    /// Prints units that are not at their places while nothing happens.
    static void TellDisplaced(Bench bench)
    {
        // Units without a visual are skipped. The skeleton may be up to 0.3 from its local origin,
        // and the unit up to 0.1 from its slot.
        foreach (var unit in bench.Units)
            if (
                unit.currentUnitVisual is { } visual
                && (
                    visual.skeleton.owner.localPosition.Length() > 0.3f
                    || Vector3.Distance(unit.owner.position, unit.UnitSlot!.owner.position) > 0.1f
                )
            )
                Console.WriteLine(
                    $"      {unit.UnitConfig.GetUnitData()!.unitNameReference} stands beside its place: {visual.skeleton.owner.localPosition} {unit.owner.position - unit.UnitSlot!.owner.position}"
                );
    }

    public static void Run(int battles)
    {
        Log.Written += (level, text) =>
        {
            if (level != LogLevel.Info)
                Console.WriteLine($"    {level}: {text}");
        };
        // Unit.Corrections is read at the start and subtracted in the summary, so only corrections
        // made in between are reported.
        var (frames, sum, longest, batches, stuck, undead, corrections) = (0L, 0.0, 0.0, 0, 0, 0, Unit.Corrections);
        var allocated = 0L;
        for (var number = 0; number < battles; number++)
        {
            World.Reset();
            Published.Open();
            // The number of the battle is the seed, so the number printed for a stuck battle is
            // enough to draw its teams again. Heroes are drawn before foes from the same dice, and
            // another order would give other teams.
            var dice = new Random(number);
            var bench = new Bench(
                [.. Enumerable.Range(0, 4).Select(_ => Fighters.AnyHero(dice))],
                [.. Enumerable.Range(0, 4).Select(_ => Fighters.AnyFoe(dice))],
                number + 1,
                "stages/meadow"
            );
            bench.runner.OnUnitCreatedEvent += Follow;
            Bench.Until(() => bench.WaitsForOrder);
            bench.runner.HumanController!.SetAutoBattle();
            var (rest, seen) = (0f, 0);
            while (!bench.runner.IsBattleOver() && rest < longestRest && bench.finished.Count < mostActions)
            {
                // Only the frame and the composed picture are measured, and only allocations of
                // this thread. The checks further down stay outside.
                var before = GC.GetAllocatedBytesForCurrentThread();
                var start = Stopwatch.GetTimestamp();
                World.Frame(Bench.Step);
                Picture.Compose();
                var time = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
                allocated += GC.GetAllocatedBytesForCurrentThread() - before;
                frames++;
                sum += time;
                longest = Math.Max(longest, time);
                var drawn = 0;
                foreach (var shot in Picture.Shots)
                    drawn += shot.list.BatchCount;
                batches = Math.Max(batches, drawn);
                // seen still holds the count from before this frame. The checks therefore run only
                // in the frame in which an action finishes, and not later if the bench becomes
                // still afterwards.
                if (seen != bench.finished.Count && bench.IsStill)
                {
                    TellDisplaced(bench);
                    undead += TellUndead(bench);
                }
                // This must come before seen is updated: a newly finished action sets rest to 0,
                // and otherwise the game time of the frame is added.
                rest = seen == bench.finished.Count ? rest + Bench.Step : 0;
                seen = bench.finished.Count;
            }
            if (rest < longestRest)
                continue;
            stuck++;
            Console.WriteLine($"  battle {number} is stuck: {bench.Explain()}");
        }
        Console.WriteLine(
            $"  {battles} battles, {frames} frames: {sum / frames:0.00} ms a frame, {longest:0.0} ms the longest, {allocated / frames} bytes, at most {batches} batches; {stuck} stood still, {undead} dead units stood, {Unit.Corrections - corrections} times health did not add up"
        );
    }
}
