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
        // Hidden if there is nothing to tell.
        text.owner.Active = owner.Get<Piece>()!.Enabled = filters.Count > 0;
        icons.Show(filters.ConvertAll(f => f.icon));
    }
}
