/*
 * Keeps which filters of a bar are selected and keeps the "all" button opposite to that selection.
 * Subclasses call CreateFilters from OnCreate, after the base has prepared the "all" button whose
 * size the others copy. A press flips the button first, then reaches FilterButtonChange or
 * AllButtonChange, which updates filterSelected and reports through callback. Show restores a
 * selection silently, whereas TakeOver works through the buttons and does report.
 */
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// A bar of filters for a list, and a button for "all". It only keeps the selection; the list is updated by <see cref="callback"/>.
public abstract class UIBaseFilter : Component
{
    public Func<FilterButton> filterButtonPrefab = () => FilterButton.Create();
    public required FilterButton filterButtonAll;

    /// Called with the changed filter, or null for "all".
    public Action<Enum?>? callback;

    readonly List<(Enum Value, FilterButton Button)> filterButtons = [];
    /// <summary>
    /// Must match the buttons that are on. Empty means that "all" is on.
    /// </summary>
    readonly List<Enum> filterSelected = [];

    public void Init(Action<Enum?> changed) => callback = changed;

    protected override void OnCreate()
    {
        // The null entry leaves the button's localized text and size as they are.
        filterButtonAll.Init(null, AllButtonChange, filterButtonAll.owner.rect!.sizeDelta);
        filterButtonAll.Activate();
    }

    /// <summary>
    /// Adds to the buttons already there, so it can be called once for each group of filters. The
    /// change action gets the filter's value after its button has flipped.
    /// </summary>
    public void CreateFilters(IEnumerable<FilterData> entries, Action<Enum> change)
    {
        foreach (var entry in entries)
        {
            var button = filterButtonPrefab();
            owner.Add(button.owner);
            button.Init(entry, () => change(entry.Filter), filterButtonAll.owner.rect!.sizeDelta);
            filterButtons.Add((entry.Filter, button));
        }
    }

    /// Selects the filters of an earlier visit.
    public void Show(FilterList filters)
    {
        foreach (var (value, button) in filterButtons)
        {
            // Saved filters are grouped by enum type, and a missing group counts as nothing
            // selected. Skipping values already selected keeps them from being listed twice, since
            // one later press removes a single entry.
            if (filterSelected.Contains(value) || filters[value.GetType()]?.Contains(value) != true)
                continue;
            filterSelected.Add(value);
            button.Activate();
            filterButtonAll.DeActivate();
        }
    }

    /// Selects what is selected there.
    public void TakeOver(UIBaseFilter other)
    {
        // Toggles just the buttons that differ, each with its own callback. With A selected here
        // and B there, A goes off and B goes on: two calls.
        foreach (var (value, button) in filterButtons)
            if (other.filterSelected.Contains(value) != filterSelected.Contains(value))
                button.ChangeValueToggle();
    }

    public void FilterButtonChange(Enum value)
    {
        // Remove returns false if the value was not selected, so this one step toggles it.
        if (!filterSelected.Remove(value))
            filterSelected.Add(value);
        // Switched off first and back on by the next call if the last filter was just removed.
        filterButtonAll.DeActivate();
        ReactiveAllFilterWhenAllDeactivated();
        callback?.Invoke(value);
    }

    protected virtual void ReactiveAllFilterWhenAllDeactivated()
    {
        if (filterSelected.Count == 0)
            filterButtonAll.Activate();
    }

    /// "All" can only be switched off by selecting a filter.
    public void AllButtonChange()
    {
        // The press has already flipped the button, so off here means it was on. It is switched
        // back on, and neither selection nor callback is touched.
        if (!filterButtonAll.IsOn)
        {
            filterButtonAll.Activate();
            return;
        }
        // DeActivate does not call back, so the list is updated once with null and not once for
        // each button.
        foreach (var (_, button) in filterButtons)
            button.DeActivate();
        OnAllButtonChange();
    }

    /// <summary>
    /// An override has to clear the selection too, as the buttons are already off by now.
    /// </summary>
    protected virtual void OnAllButtonChange()
    {
        filterSelected.Clear();
        callback?.Invoke(null);
    }
}

/// Filters heroes by class and trait.
public sealed class UnitFilter : UIBaseFilter
{
    protected override void OnCreate()
    {
        base.OnCreate();
        // Without loaded game data the bar has just its "all" button.
        if (GameDataManager.Current is not { } content)
            return;
        CreateFilters(content.classDatas, FilterButtonChange);
        CreateFilters(content.traitDatas, FilterButtonChange);
    }

    public static UnitFilter Create(RectTransform rect, Stack order)
    {
        var filter = new UnitFilter { filterButtonAll = FilterButton.Create("FILTER_ALL") };
        return new SceneObject("Filters", rect, order) { filter.filterButtonAll.owner }.Add(filter);
    }
}

/// <summary>
/// The empty name key keeps the tooltip from opening on these buttons.
/// </summary>
public sealed class ItemFilterData : FilterData
{
    public ItemType itemType;

    public override Enum Filter => itemType;
    public override string NameKey => "";
    public override string DescKey => "";
}

/// Filters items that can be crushed, by type and by rarity.
public sealed class CrushFilter : UIBaseFilter
{
    public List<ItemFilterData> itemFiltersData = [];

    protected override void OnCreate()
    {
        base.OnCreate();
        // The list is read once, here, so it must be filled before the component is created.
        CreateFilters(itemFiltersData, FilterButtonChange);
        CreateFilters(GameDataManager.Current?.rarityDatas ?? [], FilterButtonChange);
    }
}
