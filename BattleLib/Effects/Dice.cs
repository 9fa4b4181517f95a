namespace BattleLib;

/// The two kinds of percentage roll. They get different rolls from the same random number, so an effect must keep its kind.
static class Dice
{
    public static bool RawRollBelow(float share) => Exact.Percent(share) > RandomHelper.GetNextDeterministic() % 100;

    public static bool RollBelow(float share) => Exact.Percent(share) > RandomHelper.GetNextDeterministic(100);
}
