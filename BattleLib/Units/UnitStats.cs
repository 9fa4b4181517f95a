namespace Tarnwick.BattleLib;

/// The three numbers of a fighter.
public sealed class UnitStats
{
    public float hp;
    public float attack;
    /// Hit points with which the unit enters the battle.
    public float startingHp;

    public UnitStats() { }

    public UnitStats(float hp, float attack, float startingHp)
    {
        this.hp = hp;
        this.attack = attack;
        this.startingHp = startingHp;
    }

    public void Clear() => hp = attack = startingHp = 0;

    public UnitStats Clone() => new(hp, attack, startingHp);

    public static UnitStats operator +(UnitStats a, UnitStats b) =>
        new(a.hp + b.hp, a.attack + b.attack, a.startingHp + b.startingHp);
}
