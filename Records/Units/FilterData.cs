/*
 * Lets filters handle classes, races and rarities alike. Each subclass keeps its own typed value
 * and texts, and exposes them through the abstract properties of the base.
 */
using Tarnwick.Engine;

namespace Tarnwick.Records;

/// A value in the filters of a list: a class, race or rarity with its name and icon.
public abstract class FilterData
{
    public AssetReference? icon;
    public float scaleIcon;
    public string text = "";

    /// <summary>
    /// The value is boxed on each read, so compare it with Equals; == on two Enum references tests
    /// whether they are the same object.
    /// </summary>
    public abstract Enum Filter { get; }
    public abstract string NameKey { get; }
    public abstract string DescKey { get; }
}

public sealed class ClassData : FilterData
{
    public ClassEnum unitClass;
    public string className = "";
    public string classDescription = "";

    public override Enum Filter => unitClass;
    public override string NameKey => className;
    public override string DescKey => classDescription;
}

/// <summary>
/// The value is a RaceEnum, though the members here call it a trait.
/// </summary>
public sealed class TraitData : FilterData
{
    public RaceEnum unitTrait;
    public string traitName = "";
    public string traitDescription = "";

    public override Enum Filter => unitTrait;
    public override string NameKey => traitName;
    public override string DescKey => traitDescription;
}

public sealed class RarityData : FilterData
{
    public Rarity rarity;
    public string rarityName = "";
    public string rarityDescription = "";

    public override Enum Filter => rarity;
    public override string NameKey => rarityName;
    public override string DescKey => rarityDescription;
}
