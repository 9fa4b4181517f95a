namespace Tarnwick.Records;

/// How a boost selects its heroes.
public enum UnitSelecterEnum
{
    CLASS,
    RACE,
    UNIT,
}

/// An event or a castle that gives bonuses to some heroes.
public interface IBoostConfig
{
    bool IsUnitBoosted(UnitData unit);

    /// Adds the hero's bonuses to the lines of the team screen, by their text keys.
    void GetStartingBoost(UnitData unitData, Dictionary<string, BoostData> boostDatas);
}

/// One line of bonuses.
public sealed class BoostData
{
    public enum ValueType
    {
        MUTLIPLIER,
        ADD,
    }

    public ValueType valueType;

    /// The value is a fraction and shown as percent.
    public bool percent;
    public float value;

    public static bool UnitHasValideRace(UnitData unit, RaceEnum race) => (unit.raceMask & race) != 0;

    public static bool UnitHasValideClass(UnitData unit, ClassEnum unitClass) => (unit.classMask & unitClass) != 0;

    public static bool UnitValidate(EventBoostScore boost, UnitData unit) =>
        boost.modificatorType switch
        {
            UnitSelecterEnum.CLASS => UnitHasValideClass(unit, boost.classType),
            UnitSelecterEnum.RACE => UnitHasValideRace(unit, boost.raceType),
            UnitSelecterEnum.UNIT => boost.unitNameReference == unit.unitNameReference,
            _ => false,
        };
}
