using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// Shows the classes and traits that are recommended for a battle, or the only ones allowed.
public sealed class ClassDisplayerComponent : NamedIcons
{
    public enum Type
    {
        RESTRICTED,
        RECOMMENDED,
    }

    static readonly string[] loca = ["HEADER_RESTRICTED", "HEADER_RECOMMENDED"];

    public ClassDisplayerComponent()
        : base("Strong here") => type = HeaderEnum.CLASS_DISPLAYER;

    public void SetComponent(Type displayed, List<FilterData> filters)
    {
        text.text = TextProvider.GetText(loca[(int)displayed]);
        // Hidden if all classes would be listed.
        var isAdvice = filters.Count > 0 && filters.OfType<ClassData>().Count() < Enum.GetValues<ClassEnum>().Length - 1;
        text.owner.Active = isAdvice;
        owner.Get<Piece>()!.Enabled = isAdvice;
        icons.Show(isAdvice ? filters.ConvertAll(f => f.icon) : []);
    }
}
