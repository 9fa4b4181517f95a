namespace BattleLib;

/// Lends lists for the duration of a call, so that they need not be made anew. Each battle has its own.
sealed class Scratch<T>
{
    readonly Stack<List<T>> idle = new();

    public Loan Rent() => new(this, idle.TryPop(out var list) ? list : new(16));

    public readonly ref struct Loan(Scratch<T> lender, List<T> list)
    {
        public readonly List<T> List = list;

        public void Dispose()
        {
            List.Clear();
            lender.idle.Push(List);
        }
    }
}
