using System.Security.Cryptography;
using Tarnwick.BattleLib;

/// The dice of the whole game: a deterministic generator, from which battles draw, and a free one for looks and tags.
/// It stands outside every namespace because everything rolls with it.
/// Each thread has its own pair, so that the local server, which shares the process, never shifts the dice of a battle.
public static class RandomHelper
{
    [ThreadStatic] static SeededRandom? randomDeterministic;
    [ThreadStatic] static SeededRandom? random;

    static SeededRandom Deterministic => randomDeterministic ??= Unpredictable();
    static SeededRandom Free => random ??= Unpredictable();

    public static void SetDetermenisticSeed(int seed) => randomDeterministic = new(seed);
    public static void SetSeed(int seed) => random = new(seed);

    public static int GetNextDeterministic() => Deterministic.Next();
    public static int GetNextDeterministic(int max) => Deterministic.Next(max);
    public static int GetNextDeterministic(int min, int max) => Deterministic.Next(min, max);
    public static double GetNextDeterministicDouble() => Deterministic.NextDouble();

    public static int GetNext() => Free.Next();
    public static int GetNext(int max) => Free.Next(max);
    public static int GetNext(int min, int max) => Free.Next(min, max);
    public static double GetNextDouble() => Free.NextDouble();

    static SeededRandom Unpredictable() => new(RandomNumberGenerator.GetInt32(int.MaxValue));
}
