/*
 * Shows a piece of gear for a hero and offers the next step for it. UIGear.Init turns the slot,
 * the hero's equipment and level into a SlotState and applies the entry of buttonStates that the
 * subclass has prepared. GearInfobox adds bonuses, price and recipe, and fills one ingredient cell
 * per part through the same Init. Init can be repeated whenever the hero or the stock changes, and
 * it must run before a press can use the gear.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

/// A piece of gear, with the number held and needed.
public abstract class UIGear(LoadedImage gearIcon, ProgressText count, MultiStateButton button) : Component
{
    protected readonly LoadedImage gearIcon = gearIcon;
    protected readonly ProgressText count = count;

    protected readonly MultiStateButton button = button;

    /// By `UISlot.SlotState`.
    protected readonly MultiStateButton.ButtonState[] buttonStates =
    [
        .. Enum.GetValues<UISlot.SlotState>().Select(_ => new MultiStateButton.ButtonState()),
    ];
    protected readonly UIRarity rarity = new() { frame = new("cell-common") { raycastTarget = false } };

    /// Whether to look for more of it even while some is held.
    protected virtual bool goPrio => false;

    /// <summary>
    /// Both are null until the first Init, which replaces them together.
    /// </summary>
    protected PlayableUnitConfig? config;
    protected GearData? gear;

    /// <summary>
    /// The slot must have gear. The state is applied at once, so whatever a subclass needs for its
    /// look has to be ready before this call.
    /// </summary>
    public virtual void Init(GearSetData.SlotConfig slot, PlayableUnitConfig hero, int needed)
    {
        (config, gear) = (hero, slot.gear!);
        gearIcon.LoadIcon(gear.iconRef);
        count.Set(gear.GetQuantity(), needed);
        ChangeState(UISlot.GetSlotState(slot, hero.GetEquipped(gear), hero.GetLevel(), goPrio));
        rarity.Set(gear.Rarity);
    }

    /// <summary>
    /// The enum value is the index, so the values have to run from zero without gaps.
    /// </summary>
    public void ChangeState(UISlot.SlotState state) => button.ChangeState(buttonStates[(int)state]);

    /// Opens the screen with the ways to get the piece.
    public void Go()
    {
        if (gear == null)
            return;
        var search = new FindShortcutData(ScreenType.FIND_GEAR, gear.nameLoca, gear.iconRef, gear.shortcuts, gear.battleShortcutIds);
        // Puts the hero list and this hero's page before the search screen in its path.
        search.path.AddRange([new UnitListMenuData(), new UnitDetailMenuData(config), search]);
        Navigation.OpenMenu(search);
    }
}

/// Details of the piece for a slot: its bonuses, its recipe, and a button for the next step.
public sealed partial class GearInfobox : UIGear
{
    public override void Init(GearSetData.SlotConfig slot, PlayableUnitConfig hero, int needed)
    {
        var piece = slot.gear!;
        // The same question as in base.Init, asked earlier because the price must be in place
        // before the state is applied.
        var crafts =
            UISlot.GetSlotState(slot, hero.GetEquipped(piece), hero.GetLevel(), goPrio)
            is UISlot.SlotState.CRAFT_AVAILABLE
                or UISlot.SlotState.CANT_CRAFT;
        // The price appears in one place only: on the button while it is about crafting, otherwise
        // beside the recipe's heading.
        costs.ButtonUpdateUI(crafts ? piece.recipe.costs : []);
        ShowPrice(crafts ? [] : piece.recipe.costs);
        base.Init(slot, hero, needed);
        gearNameText.text = TextProvider.GetText(piece.nameLoca);
        hp.text = piece.hpBonus.ToString();
        atk.text = piece.atkBonus.ToString();
        requiredLvl.text =
            hero.GetLevel() < slot.requiredLvl ? TextProvider.GetText("GEAR_OVERVIEW_LEVEL_REQUIRED", slot.requiredLvl.ToString()) : "";
        InitRecipe(piece.recipe, hero);
    }

    /// <summary>
    /// With one cost, the first place is filled and the second hidden; with an empty list the whole
    /// field goes too.
    /// </summary>
    void ShowPrice(List<Cost> shown)
    {
        priceField.Active = shown.Count > 0;
        foreach (var (i, place) in price.Index())
            if (i < shown.Count)
                place.Init(shown[i]);
            else
                place.owner.Active = false;
    }

    void InitRecipe(GearData.GearRecipe made, PlayableUnitConfig hero)
    {
        recipe.Active = !made.IsEmpty;
        // Without a recipe the page is shorter.
        owner.rect!.sizeDelta = new(880, made.IsEmpty ? 464 : 764);
        // Goes through the cells, not the parts, so that cells left over from an earlier recipe
        // are hidden.
        foreach (var (i, place) in ingredients.Index())
            if (i >= made.ingredients.Count)
                place.ChangeState(UISlot.SlotState.HIDDEN);
            else
                place.Init(new(made.ingredients[i].gear, 0), hero, made.ingredients[i].quantity);
    }

    /// <summary>
    /// If the parts are all there, the message is about gold; otherwise it is about the missing
    /// parts.
    /// </summary>
    public void OnCantCraftButton() =>
        PopupManager.NotifyUserLoca(
            gear!.recipe.HasIngredients(PlayerFacts.Current) ? "GEAR_FUSE_GOLD_NOTIFICATION" : "GEAR_CRAFT_COMPONENT_NOTIFICATION"
        );
}
