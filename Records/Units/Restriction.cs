namespace Tarnwick.Records;

/// The heroes that a battle or an event allows.
public sealed class Restriction
{
    public ClassEnum classes;
    public RaceEnum traits;

    /// The `unitNameReference` of the heroes.
    public List<string> names = [];
    public bool ignoreMercenary;

    public bool IsNotEmpty => classes != 0 || traits != 0 || names.Count > 0;

    /// All classes and races of the hero must be allowed.
    public bool Validate(ClassEnum classMask, RaceEnum trait, string name) =>
        (classes == 0 || (classMask & ~classes) == 0)
        && (traits == 0 || (trait & ~traits) == 0)
        && (names.Count == 0 || names.Contains(name));

    /// The values that are left for the team's filters.
    public List<FilterData> GetRestrictionsFilter()
    {
        var list = new List<FilterData>();
        if (GameDataManager.Current is not { } catalogue)
            return list;
        if (classes != 0)
            AddLimitations(list, classes, catalogue.classDatas);
        if (traits != 0)
            AddLimitations(list, traits, catalogue.traitDatas);
        return list;
    }

    public void AddLimitations(List<FilterData> list, Enum limits, IEnumerable<FilterData> candidates) =>
        list.AddRange(candidates.Where(c => limits.HasFlag(c.Filter)));

    /// What both restrictions allow. If they have nothing in common the result allows all heroes; the content check reports such battles.
    public static Restriction Substract(Restriction r0, Restriction r1) =>
        new()
        {
            classes = r0.classes == 0 || r1.classes == 0 ? r0.classes | r1.classes : r0.classes & r1.classes,
            traits = r0.traits == 0 || r1.traits == 0 ? r0.traits | r1.traits : r0.traits & r1.traits,
            names = r0.names.Count > 0 && r1.names.Count > 0 ? r0.names.FindAll(r1.names.Contains) : [.. r0.names, .. r1.names],
            ignoreMercenary = r0.ignoreMercenary || r1.ignoreMercenary,
        };
}
