using System.Security.Cryptography;
using BattleLib;

/// All random numbers come from here. The deterministic generator is for battles: the same seed and the same choices give the same battle.
/// The other one is for everything that need not be repeatable. Each thread has its own pair, so battles can be simulated in parallel.
public static class RandomHelper
{
    [ThreadStatic]
    static LaggedGenerator? randomDeterministic;

    [ThreadStatic]
    static LaggedGenerator? random;

    static LaggedGenerator Deterministic => randomDeterministic ??= new(RandomNumberGenerator.GetInt32(int.MaxValue));
    static LaggedGenerator Free => random ??= new(RandomNumberGenerator.GetInt32(int.MaxValue));

    public static void SetDetermenisticSeed(int seed) => randomDeterministic = new(seed);

    /// 0 to 2147483646.
    public static int GetNextDeterministic() => Deterministic.Next();

    public static int GetNextDeterministic(int max) => Deterministic.Next(max);

    public static int GetNextDeterministic(int min, int max) => Deterministic.Next(min, max);

    public static double GetNextDeterministicDouble() => Deterministic.Sample();

    public static int GetNext() => Free.Next();

    public static int GetNext(int max) => Free.Next(max);

    public static int GetNext(int min, int max) => Free.Next(min, max);

    public static double GetNextDouble() => Free.Sample();
}
