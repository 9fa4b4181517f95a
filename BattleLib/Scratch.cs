namespace BattleLib;

/// A list that is lent for the length of a call, so that walking over a copy costs no memory.
readonly ref struct Scratch<T>
{
    [ThreadStatic] static Stack<List<T>>? idle;

    public readonly List<T> List;

    Scratch(List<T> list) => List = list;

    public static Scratch<T> Rent() => new((idle ??= new()).TryPop(out var list) ? list : new(16));

    public static Scratch<T> CopyOf(List<T> source)
    {
        var copy = Rent();
        copy.List.AddRange(source);
        return copy;
    }

    public void Dispose()
    {
        List.Clear();
        idle!.Push(List);
    }
}
