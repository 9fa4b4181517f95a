/*
 * Lays out the gear page: the piece with its count, its bonuses, the recipe and the button for the
 * next step. The constructor fills buttonStates, one step per slot state, and ChangeState in
 * UIGear later applies the one that fits. Create makes the cost button first, since the
 * constructor hands its multiState to the base class, and then builds the tree around the fields.
 * IngredientGear is the small version for one part of the recipe and uses the same base class with
 * its own button.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using static Tarnwick.Main.Menus.Units.UISlot;

namespace Tarnwick.Main.Menus.Units;

public sealed partial class GearInfobox
{
    readonly Label gearNameText = Skin.Print("", 56, wrap: false, smallest: 30, align: HorizontalAlignment.Left);
    readonly Label requiredLvl = Skin.Sentence("", 28, align: HorizontalAlignment.Left);
    readonly Label hp = Skin.Print("", 42, Skin.Gain, align: HorizontalAlignment.Left);
    readonly Label atk = Skin.Print("", 42, Skin.Gain, align: HorizontalAlignment.Left);

    /// Hidden for pieces that are not crafted.
    readonly SceneObject recipe = new("Recipe", Skin.At(50, 300, 780, 262));
    /// <summary>
    /// The three cells are made once and reused for each piece. InitRecipe hides those that the
    /// recipe does not need: with two parts, the third is off.
    /// </summary>
    readonly List<IngredientGear> ingredients = [.. Enumerable.Range(0, 3).Select(_ => IngredientGear.Create())];
    /// <summary>
    /// The button for the next step. Its multiState is the same object as the base class's button,
    /// so ChangeState acts on it.
    /// </summary>
    readonly CostButton costs;

    /// What crafting the piece costs, while the button has another purpose.
    readonly List<UICost> price = [UICost.Create(30), UICost.Create(30)];
    /// <summary>
    /// ShowPrice hides this whole field when the price list it gets is empty.
    /// </summary>
    readonly SceneObject priceField = new(
        "Price",
        Skin.Middle(200, 48),
        new Piece("panel-glass") { raycastTarget = false },
        new Row { spacing = 14, padding = new(14, 18, 2, 2) }
    );

    /// Replaces the button when there is nothing to do.
    readonly Label reason = Skin.Sentence("", 32);

    /// <summary>
    /// The base class has already created one blank state for each SlotState; those with a step are
    /// replaced here, by enum value. The cost button must have its multiState by now.
    /// </summary>
    GearInfobox(CostButton costs, Action equip, Action craft)
        : base(LoadedImage.Create(RectTransform.At(0, 6.6f, 158.4f, 158.4f)), Count(), costs.multiState!)
    {
        this.costs = costs;
        // A double click on a slot only opens this page.
        costs.isDear = true;
        // The first three steps have no action, so their words are shown in place of the button.
        buttonStates[(int)SlotState.EMPTY] = Step("GEAR_MISSING", Tone.Off, null);
        buttonStates[(int)SlotState.LOCKED] = Step("GEAR_TOO_EARLY", Tone.Off, null);
        buttonStates[(int)SlotState.EQUIPPED] = Step("GEAR_WORN", Tone.Off, null);
        buttonStates[(int)SlotState.AVAILABLE] = Step("GEAR_EQUIP", Tone.Green, equip);
        buttonStates[(int)SlotState.GO] = Step("UNIT_STAR_FIND", Tone.Blue, Go);
        buttonStates[(int)SlotState.CRAFT_AVAILABLE] = Step("GEAR_CRAFT", Tone.Green, craft);
        // Looks switched off but keeps an action, so that a press can explain what is missing.
        // With null here the button would vanish.
        buttonStates[(int)SlotState.CANT_CRAFT] = Step("GEAR_CRAFT", Tone.Off, OnCantCraftButton);
    }

    /// <summary>
    /// Static because it is called in the arguments of the base constructor, where the instance
    /// cannot be used yet.
    /// </summary>
    static ProgressText Count() => new() { text = Skin.Words("", 26.4f, wrap: false), color = Color.Hex("#8EDD7C") };

    /// What the button shows and does. Must be applied after the price, which changes the look as well.
    MultiStateButton.ButtonState Step(string key, Tone tone, Action? press) =>
        new()
        {
            changes = () =>
            {
                // The action alone decides which of the two is visible: the button if there is
                // one, the words if there is none.
                costs.owner.Active = press != null;
                reason.owner.Active = press == null;
                Skin.Dress(button.button, costs.owner.Need<Piece>(), tone);
                // The key goes to the label's localizer, which must therefore exist on the label's
                // object.
                costs.label!.owner.Need<TextLocalizer>().UpdateKey(key);
                reason.text = TextProvider.GetText(key);
            },
            onClick = press,
            sound = GenericButtonSfxEnum.Action,
        };

    public static GearInfobox Create(Action equip, Action craft)
    {
        // Must come before the constructor, which takes the button's multiState for the base class
        // and replaces its looks by steps.
        CostButton.Create("GEAR_CRAFT", Tone.Green, craft, Skin.Middle(440, 116), out var costs, 50, 2);
        var box = new GearInfobox(costs, equip, craft);
        // InitRecipe changes this height later: 764 with a recipe, 464 without. The next step is
        // anchored to the lower edge and so moves along with it.
        return new SceneObject("Page", Skin.At(24, 116, 880, 764), new Piece("panel-page"))
        {
            new SceneObject("Piece", Skin.At(50, 50, 220, 220))
            {
                new SceneObject("Cell", RectTransform.Fill(), box.rarity.frame, box.rarity)
                {
                    box.gearIcon.owner,
                    new SceneObject(
                        "Count",
                        RectTransform.At(Anchor.LowerRight, 12, -6, 92.4f, 44),
                        new Piece("badge-level") { raycastTarget = false },
                        box.count
                    )
                    {
                        new SceneObject("Number", RectTransform.Fill(8, 8, 0, 4), box.count.text),
                    },
                },
            },
            new SceneObject("Name", Skin.At(304, 52, 530, 70), box.gearNameText),
            new SceneObject("Stats", Skin.At(304, 154, 530, 116), new Row { spacing = 16, childAlignment = Anchor.MiddleLeft })
            {
                Stat("stats/Health", "UNIT_HEALTH", box.hp),
                Stat("stats/Attack", "UNIT_ATTACK", box.atk),
            },
            new SceneObject("Level", Skin.At(306, 114, 520, 36), box.requiredLvl),
            box.recipe.With(
                new SceneObject("Heading", Skin.At(0, 0, 780, 48), new Row { spacing = 20 })
                {
                    Skin.Text(Skin.Print("", 38, wrap: false), Skin.Middle(260, 48), "GEAR_MADE_OF"),
                    box.priceField.With([.. box.price.Select(p => p.owner)]),
                },
                new SceneObject("Parts", Skin.At(0, 56, 780, 200), new Row { spacing = 14 }) { box.ingredients.Select(p => p.owner) }
            ),
            new SceneObject("Next step", RectTransform.At(Anchor.LowerCenter, 0, 44, 640, 116))
            {
                costs.owner,
                new SceneObject("Words", RectTransform.Fill(), box.reason),
            },
        }.Add(box);
    }

    /// <summary>
    /// The caller passes in the value label and keeps it, so that Init can write the bonus without
    /// searching the tree.
    /// </summary>
    static SceneObject Stat(string icon, string key, Label value)
    {
        var title = Skin.Sentence("", 28, align: HorizontalAlignment.Left);
        return new("Stat", Skin.Middle(254, 116), new Piece("panel-inset") { raycastTarget = false })
        {
            Skin.Art(icon, Skin.At(18, 24, 68, 68)),
            Skin.Text(title, Skin.At(100, 18, 146, 36), key),
            new SceneObject("Value", Skin.At(100, 52, 146, 50), value),
        };
    }

    /// A piece of the recipe, with its name and whether there is enough of it.
    sealed class IngredientGear : UIGear
    {
        /// <summary>
        /// The tick is switched by Init each time the cell is filled.
        /// </summary>
        readonly SceneObject enough = Skin.Art("badge-ok", Skin.At(172, 84, 44, 44));
        readonly Label nameText = Skin.Sentence("", 25, Skin.Ink, smallest: 18);

        /// <summary>
        /// For a part of a recipe, holding some is not the end of the search, as several may be
        /// needed.
        /// </summary>
        protected override bool goPrio => true;

        /// <summary>
        /// The count has a second colour for when the needed number is not reached. The last
        /// argument is a button of the cell's own, so each part can be pressed separately.
        /// </summary>
        IngredientGear()
            : base(
                LoadedImage.Create(RectTransform.At(0, 4, 74, 74)),
                new()
                {
                    text = Skin.Print("", 38, wrap: false),
                    color = Skin.Gain,
                    notFillColor = Skin.Rose,
                    useNotFillColor = true,
                },
                new()
            )
        {
            // All states open the search on a press and differ only in visibility. Since each
            // state other than HIDDEN turns the cell on, a cell hidden for a short recipe comes
            // back with a longer one. The owner is read when the state is applied, after Create
            // has attached the component.
            foreach (var state in Enum.GetValues<SlotState>())
                buttonStates[(int)state] = new() { changes = () => owner.Active = state != SlotState.HIDDEN, onClick = Go };
        }

        public override void Init(GearSetData.SlotConfig slot, PlayableUnitConfig hero, int needed)
        {
            base.Init(slot, hero, needed);
            // Reaching the number is enough: 3 held of 3 needed shows the tick, 2 of 3 does not.
            enough.Active = slot.gear!.GetQuantity() >= needed;
            nameText.text = TextProvider.GetText(slot.gear.nameLoca);
        }

        public static IngredientGear Create()
        {
            var gear = new IngredientGear();
            // The button sits on the panel of the whole cell, not on the icon.
            return new SceneObject("Ingredient", Skin.Middle(250, 196), new Piece("panel-inset"), gear.button.button, gear.button)
            {
                new SceneObject("Cell", Skin.At(14, 16, 122, 122), gear.rarity.frame, gear.rarity) { gear.gearIcon.owner },
                new SceneObject("Number", Skin.At(140, 34, 104, 48), gear.count.text, gear.count),
                gear.enough,
                new SceneObject("Name", Skin.At(10, 142, 230, 46), gear.nameText),
            }.Add(gear);
        }
    }
}
