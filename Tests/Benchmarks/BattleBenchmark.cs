/*
 * Joins four unit descriptions into the text of one match-up, parses it once, and plays battles
 * from it until a given number of actions is reached. Run makes one pass whose result is dropped,
 * then three measured rounds, and prints speed, allocation and memory growth for each of them.
 * Play creates a new Match for each battle and adds up the actions and the bytes allocated while
 * it is played. The parsed TeamFile is shared by all these matches.
 */
using Tarnwick.Battles;

namespace Tarnwick.Benchmarks;

/// Battles of four against four with typical skills, played by AI on one core.
static class BattleBenchmark
{
    const string Teams = """
        token 1
        death-energy 2 1
        elements 0.75 1 1.25
        elements 1 1.25 0.75
        elements 1.25 0.75 1
        """;

    /// <summary>
    /// Each unit text begins with a space, because Run puts the side and the number directly before
    /// it.
    /// </summary>
    const string Knight = """
         hp 900 attack 40 class 1
          ActionA energy 1
            Damage SelectedEnnemy dynamic 1
          ActionB cooldown 3 energy 1
            Shield Self hard 60 turns 2 Buff
            Taunt AllEnnemyTeam turns 1 chance 60 Debuff
          Ultimate
            Damage AllEnnemyTeam dynamic 1.2
            Stun SelectedEnnemy turns 1 chance 50 Debuff
        """;

    const string Witch = """
         hp 600 attack 50 class 2
          ActionA energy 1
            Damage SelectedEnnemy dynamic 0.7
            Poison SelectedEnnemy dynamic 0.3 turns 3 chance 70 Debuff
          ActionB cooldown 2 energy 1
            AttackModifier AllAllyTeam dynamic 0.2 turns 2 Buff
          Ultimate
            Drain AllEnnemyTeam dynamic 0.8 second 0.5
        """;

    const string Healer = """
         hp 650 attack 35 class 4
          ActionA energy 1
            Damage SelectedEnnemy dynamic 1
          ActionB cooldown 1 energy 1
            Heal SelectedAlly dynamic 1.5
          Ultimate
            Heal AllAllyTeam dynamic 2
            Regen AllAllyTeam dynamic 0.3 turns 2 Buff
        """;

    const string Archer = """
         hp 600 attack 60 class 1
          ActionA energy 1
            Damage SelectedEnnemy dynamic 1
          ActionB cooldown 3 energy 1
            AttackModifier Self dynamic 0.3 turns 2 Buff
          Ultimate
            Damage SelectedEnnemy dynamic 3
        """;

    public static void Run()
    {
        var team = new[] { Knight, Witch, Healer, Archer };
        // Gives eight units, from "left L0 hp 900 attack 40 class 1" to "right R3 hp 600 attack 60
        // class 1", with their action lines below.
        var sides = new[] { "left L", "right R" }.SelectMany(side => team.Select((unit, i) => $"{side}{i}{unit}"));
        var text = string.Join('\n', [Teams, .. sides]);
        var teams = TeamFile.Parse(text.Split('\n'));
        // The runtime optimises the code during the first second.
        Play(teams, 1_000_000);
        for (var round = 0; round < 3; round++)
        {
            // Processor time hardly depends on what else the machine does.
            var (memory, began) = (GC.GetTotalMemory(true), Environment.CpuUsage.TotalTime);
            var (actions, battles, allocated) = Play(teams, 1_000_000);
            var seconds = (Environment.CpuUsage.TotalTime - began).TotalSeconds;
            // Both readings force a collection first, so this is what stayed reachable after the
            // round, not what was allocated. It can be negative.
            var growth = (GC.GetTotalMemory(true) - memory) / 1024;
            Console.WriteLine(
                $"  {actions / seconds:N0} actions a second in {battles:N0} battles, {allocated / actions} bytes each, "
                    + $"memory grew by {growth} KB"
            );
        }
    }

    /// Counts the memory of turns and actions. A new battle needs about 20 KB more for its units and their skills.
    static (long Actions, int Battles, long Allocated) Play(TeamFile teams, int least)
    {
        long actions = 0,
            allocated = 0;
        var battles = 0;
        // The limit is checked between battles, so the last one is played to its end and the total
        // may exceed it.
        for (; actions < least; battles++)
        {
            // Tokens start at 1 in every call of Play, so each round goes through the same
            // sequence.
            var match = new Match(teams, token: battles + 1);
            // Subtracting the counter before and adding it after leaves the difference. The
            // counter belongs to the current thread, and the Match is created before it is read.
            allocated -= GC.GetAllocatedBytesForCurrentThread();
            match.Play();
            allocated += GC.GetAllocatedBytesForCurrentThread();
            actions += match.Actions;
        }
        return (actions, battles, allocated);
    }
}
