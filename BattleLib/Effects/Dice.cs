namespace BattleLib;

/// The two kinds of percentage roll. Which one an effect uses decides what comes after it, so each keeps its own.
static class Dice
{
    public static bool RawRollBelow(float share) => Exact.Percent(share) > RandomHelper.GetNextDeterministic() % 100;

    public static bool RollBelow(float share) => Exact.Percent(share) > RandomHelper.GetNextDeterministic(100);
}
