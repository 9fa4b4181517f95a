/*
 * Shows a hero's classes and traits, or any list of filters, as a row of icons that explain
 * themselves when pressed. ClassTraitList collects the filters whose flags are in the hero's
 * masks, then fills one ClassTraitItem for each. The items are made on demand and reused, so a
 * list can be set again and again for different heroes.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

/// The icon of a class or trait. A press explains it.
public sealed class ClassTraitItem : Component, IToolTipHandler
{
    readonly LoadedImage icon;

    /// Only on signs with a name.
    readonly Label? name;

    string nameKey = "";
    string descKey = "";
    AssetReference? filterIcon;

    ClassTraitItem(float size, bool withName, bool onPaper)
    {
        icon = LoadedImage.Create(Skin.Middle(size, size));
        icon.icon!.raycastTarget = true;
        if (withName)
            name = onPaper ? Skin.Print("", size * 0.62f, wrap: false) : Skin.Words("", size * 0.62f, wrap: false);
    }

    public AssetReference? Icon => filterIcon;
    public string NameKey => nameKey;
    public string DescKey => descKey;
    public RectTransform IconTransform => icon.owner.rect!;
    /// <summary>
    /// Follows the icon's raycast target, so code that makes the icon deaf to presses also turns
    /// off the explanation.
    /// </summary>
    public bool ToolTipCondition => icon.icon is { raycastTarget: true };

    /// A scale of −1 means the filter's own scale.
    public void Set(FilterData filter, float scale)
    {
        // The list hides items it does not need, so a reused one has to be shown again.
        owner.Active = true;
        filterIcon = filter.icon;
        nameKey = filter.NameKey;
        descKey = filter.DescKey;
        icon.LoadIcon(filterIcon);
        icon.owner.localScale = new(scale == -1 ? filter.scaleIcon : scale);
        if (name != null)
            name.text = TextProvider.GetText(nameKey);
    }

    public static ClassTraitItem Create(float size, bool withName, bool onPaper = false)
    {
        var item = new ClassTraitItem(size, withName, onPaper);
        var sign = new SceneObject("Sign", Skin.Middle(size, size), item, new ClickToolTipOpener(), new Row { spacing = 6 })
        {
            item.icon.owner,
        };
        if (item.name is { } words)
        {
            // The name takes presses too, so that the sign can be pressed on its whole width.
            words.raycastTarget = true;
            sign.Add(new SceneObject("Name", Skin.Middle(size * 2, size), words));
        }
        return item;
    }
}

/// Icons for a hero's classes and traits.
public sealed class ClassTraitList : Component
{
    public required Func<ClassTraitItem> icon;
    const float scale = 1;

    readonly List<ClassTraitItem> images = [];

    /// Below 0 there is no limit.
    public void Set(PlayableUnitData data, int traitLimit, int classLimit)
    {
        // Without game data the list stays empty, and all icons are hidden. Classes come before
        // traits, although the trait limit is the first of the two parameters.
        var filters = new List<FilterData>();
        if (GameDataManager.Current is { } content)
        {
            AddTraitClass(data.classMask, content.classDatas, filters, classLimit);
            AddTraitClass(data.raceMask, content.traitDatas, filters, traitLimit);
        }
        Set(filters);
    }

    public void Set(List<FilterData> filters)
    {
        // Surplus icons are hidden and kept. With five icons and three filters, those at 3 and 4
        // disappear.
        for (var i = filters.Count; i < images.Count; i++)
            images[i].owner.Active = false;
        foreach (var (i, filter) in filters.Index())
        {
            if (i == images.Count)
            {
                images.Add(icon());
                owner.Add(images[i].owner);
            }
            images[i].Set(filter, scale);
        }
        Layout.Rebuild(owner.rect!);
    }

    /// <summary>
    /// Adds the entries whose flag is in the mask, in the order of the entries, until the limit is
    /// reached. With a limit of 2 and three matches, the first two are added. Mask and filter must
    /// be of the same enum type, or HasFlag throws.
    /// </summary>
    public static void AddTraitClass<T>(Enum mask, IReadOnlyList<T> entries, List<FilterData> list, int limit)
        where T : FilterData
    {
        // The number of entries can serve as no limit, because each entry lowers it by one at
        // most.
        if (limit < 0)
            limit = entries.Count;
        foreach (var entry in entries)
        {
            if (limit == 0)
                return;
            if (!mask.HasFlag(entry.Filter))
                continue;
            list.Add(entry);
            limit--;
        }
    }

    public static ClassTraitList Create(RectTransform rect, float size, bool withNames, bool onPaper = false)
    {
        var list = new ClassTraitList { icon = () => ClassTraitItem.Create(size, withNames, onPaper) };
        _ = new SceneObject("Classes", rect, list, new Row { spacing = 18 });
        return list;
    }

    public static SceneObject Create(RectTransform rect, float size, bool withNames, out ClassTraitList list) =>
        (list = Create(rect, size, withNames)).owner;
}
