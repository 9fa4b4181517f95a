namespace BattleLib;

public struct UnitStats(float hp = 0, float attack = 0, float startingHp = 0)
{
    public float hp = hp;
    public float attack = attack;

    /// Hit points at the start of the battle.
    public float startingHp = startingHp;

    public void Clear() => hp = attack = startingHp = 0;

    public static UnitStats operator +(UnitStats a, UnitStats b) => new(a.hp + b.hp, a.attack + b.attack, a.startingHp + b.startingHp);
}
