namespace BattleLib;

public sealed class UnitStats(float hp = 0, float attack = 0, float startingHp = 0)
{
    public float hp = hp;
    public float attack = attack;

    /// Hit points with which the unit enters the battle.
    public float startingHp = startingHp;

    public void Clear() => hp = attack = startingHp = 0;

    public UnitStats Clone() => new(hp, attack, startingHp);

    public static UnitStats operator +(UnitStats a, UnitStats b) => new(a.hp + b.hp, a.attack + b.attack, a.startingHp + b.startingHp);

    internal bool IsSum(UnitStats a, UnitStats b) =>
        hp == a.hp + b.hp && attack == a.attack + b.attack && startingHp == a.startingHp + b.startingHp;
}
