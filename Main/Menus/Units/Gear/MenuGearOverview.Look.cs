using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using static Tarnwick.Main.Menus.Units.UISlot;

namespace Tarnwick.Main.Menus.Units;

public sealed partial class MenuGearOverview
{
    [Template("menu/GEAR_OVERVIEW")]
    static SceneObject Create()
    {
        MenuGearOverview made = null!;
        var scroll = Skin.Scroll(
            new RectTransform
            {
                anchorMin = new(0, 0),
                anchorMax = new(1, 1),
                offsetMin = new(920, 0),
                offsetMax = new(0, -176),
            },
            false,
            new GridLayout
            {
                cellSize = new(310, 322),
                spacing = new(12, 12),
                padding = new(18, 18, 8, 32),
            },
            out var view
        );
        var fits = Skin.Words("", 38, wrap: false, smallest: 24, align: HorizontalAlignment.Left);
        var page = Infobox(() => made.Equip(), () => made.Craft(), out var box);
        var figure = UnitViewerImage.Create(Skin.Middle(560, 330, 0, 6), out var viewer);
        // Whoever tries it on stands before the mirror.
        var stage = new SceneObject("Wearer", RectTransform.At(Anchor.LowerLeft, 24, 0, 880, 336))
        {
            Skin.Art("hall-rug", Skin.Middle(800, 170, 0, 112)),
            Skin.Art("great-mirror", Skin.Middle(222, 281, -262, -4)),
            Skin.Art("nightstand", Skin.Middle(146, 140, 268, 58)),
            Skin.Art("mushroom-lamp", Skin.Middle(104, 135, 268, -66)),
            Skin.Art("warm-glow", Skin.Middle(330, 330, 268, -70)),
            Skin.Art("warm-glow", Skin.Middle(470, 470)),
            Skin.Art("podium", Skin.Middle(300, 89, 0, 122)),
            figure,
        };
        made = new()
        {
            wearer = new() { viewer = viewer },
            wearerPlace = stage,
            gearInfobox = box,
            headerItemName = fits,
            unitList = new() { scroll = view, template = () => UnitItem.Create(310, 322) },
        };
        return new("Gear", RectTransform.Fill(), made)
        {
            new SceneObject("Backdrop", RectTransform.Fill(), new Piece("backdrop")),
            stage,
            page,
            new SceneObject(
                "Fits",
                new RectTransform
                {
                    anchorMin = new(0, 1),
                    anchorMax = new(1, 1),
                    offsetMin = new(938, -172),
                    offsetMax = new(-24, -120),
                },
                fits
            ),
            scroll,
        };
    }

    static SceneObject Infobox(Action equip, Action craft, out GearInfobox box)
    {
        Label name = Skin.Print("", 56, wrap: false, smallest: 30, align: HorizontalAlignment.Left),
            level = Skin.Sentence("", 28, align: HorizontalAlignment.Left),
            health = Skin.Print("", 42, Skin.Gain, align: HorizontalAlignment.Left),
            attack = Skin.Print("", 42, Skin.Gain, align: HorizontalAlignment.Left);
        var cell = Cell(220, out var icon, out var count, out var rarity);
        var parts = Enumerable.Range(0, 3).Select(_ => Ingredient()).ToList();
        var recipe = new SceneObject("Recipe", Skin.At(50, 300, 780, 262))
        {
            Skin.Text(Skin.Print("", 38), Skin.At(0, 0, 260, 48), "GEAR_MADE_OF"),
            new SceneObject("Parts", Skin.At(0, 56, 780, 200), new Row { spacing = 14 }) { parts.Select(p => p.owner) },
        };
        var action = CostButton.Create("GEAR_CRAFT", Tone.Green, craft, Skin.Middle(440, 116), out var price, 50, 2);
        var words = Skin.Sentence("", 32);
        var next = new SceneObject("Next step", RectTransform.At(Anchor.LowerCenter, 0, 44, 640, 116))
        {
            action,
            new SceneObject("Words", RectTransform.Fill(), words),
        };
        GearInfobox made = null!;
        made = new()
        {
            gearIcon = icon,
            count = count,
            rarity = rarity,
            button = price.multiState!,
            gearNameText = name,
            hp = health,
            atk = attack,
            requiredLvl = level,
            costs = price,
            recipe = recipe,
            ingredients = parts,
            nextStep = next,
        };
        // The price has dressed the button already; here it gets its words and its meaning.
        var (button, look) = (price.multiState!.button, action.Get<Piece>()!);
        MultiStateButton.ButtonState Step(string key, Tone tone, Action? press) =>
            new()
            {
                changes = () =>
                {
                    action.SetActive(press != null);
                    words.owner.SetActive(press == null);
                    Skin.Dress(button, look, tone);
                    price.label!.owner.Get<TextLocalizer>()!.UpdateKey(key);
                    words.text = TextProvider.GetText(key);
                },
                onClick = press,
                sound = GenericButtonSfxEnum.Action,
            };
        made.buttonStates[(int)SlotState.EMPTY] = Step("GEAR_MISSING", Tone.Off, null);
        made.buttonStates[(int)SlotState.LOCKED] = Step("GEAR_TOO_EARLY", Tone.Off, null);
        made.buttonStates[(int)SlotState.EQUIPPED] = Step("GEAR_WORN", Tone.Off, null);
        made.buttonStates[(int)SlotState.AVAILABLE] = Step("GEAR_EQUIP", Tone.Green, equip);
        made.buttonStates[(int)SlotState.GO] = Step("UNIT_STAR_FIND", Tone.Blue, made.Go);
        made.buttonStates[(int)SlotState.CRAFT_AVAILABLE] = Step("GEAR_CRAFT", Tone.Green, craft);
        made.buttonStates[(int)SlotState.CANT_CRAFT] = Step("GEAR_CRAFT", Tone.Off, made.OnCantCraftButton);
        box = made;
        return new("Page", Skin.At(24, 116, 880, 764), new Piece("panel-page"), made)
        {
            new SceneObject("Piece", Skin.At(50, 50, 220, 220)) { cell },
            new SceneObject("Name", Skin.At(304, 52, 530, 70), name),
            new SceneObject("Stats", Skin.At(304, 154, 530, 116), new Row { spacing = 16, childAlignment = Anchor.MiddleLeft })
            {
                Stat("stats/Health", "UNIT_HEALTH", health),
                Stat("stats/Attack", "UNIT_ATTACK", attack),
            },
            new SceneObject("Level", Skin.At(306, 114, 520, 36), level),
            recipe,
            next,
        };
    }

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

    /// The piece in its frame, with how many there are of it.
    static SceneObject Cell(float size, out LoadedImage icon, out ProgressText count, out UIRarity rarity)
    {
        var frame = new Piece("cell-common") { raycastTarget = false };
        var number = Skin.Words("", Math.Max(24, size * 0.12f), wrap: false);
        rarity = new() { frame = frame };
        count = new()
        {
            text = number,
            color = Color.Hex("#8EDD7C"),
            hidesReachedMaximum = true,
        };
        return new("Cell", RectTransform.Fill(), frame, rarity)
        {
            LoadedImage.Create(RectTransform.At(0, size * 0.03f, size * 0.72f, size * 0.72f), out icon),
            new SceneObject(
                "Count",
                RectTransform.At(Anchor.LowerRight, 12, -6, size * 0.42f, 44),
                new Piece("badge-level") { raycastTarget = false },
                count
            )
            {
                new SceneObject("Number", RectTransform.Fill(8, 8, 0, 4), number),
            },
        };
    }

    static UIGear Ingredient()
    {
        var number = Skin.Print("", 38, wrap: false);
        var frame = new Piece("cell-common") { raycastTarget = false };
        var rarity = new UIRarity { frame = frame };
        var multi = new MultiStateButton { button = new() };
        var (ok, name) = (Skin.Art("badge-ok", Skin.At(172, 84, 44, 44)), Skin.Sentence("", 25, Skin.Ink, smallest: 18));
        var gear = new IngredientGear
        {
            gearIcon = null!,
            count = new()
            {
                text = number,
                color = Skin.Gain,
                notFillColor = Skin.Rose,
                useNotFillColor = true,
            },
            button = multi,
            rarity = rarity,
            enough = ok,
            nameText = name,
        };
        var icon = LoadedImage.Create(RectTransform.At(0, 4, 74, 74), out var picture);
        gear.gearIcon = picture;
        var place = new SceneObject("Ingredient", Skin.Middle(250, 196), new Piece("panel-inset"), multi.button, multi, gear)
        {
            new SceneObject("Cell", Skin.At(14, 16, 122, 122), frame, rarity) { icon },
            new SceneObject("Number", Skin.At(140, 34, 104, 48), number, gear.count),
            ok,
            new SceneObject("Name", Skin.At(10, 142, 230, 46), name),
        };
        foreach (var state in Enum.GetValues<SlotState>())
            gear.buttonStates[(int)state] = new() { changes = () => place.SetActive(state != SlotState.HIDDEN), onClick = gear.Go };
        return gear;
    }

    /// Also says what it is, and whether there is enough of it.
    sealed class IngredientGear : UIGear
    {
        public required SceneObject enough;
        public required Label nameText;

        public override void Init(GearSetData.SlotConfig slot, PlayableUnitConfig hero, int needed)
        {
            base.Init(slot, hero, needed);
            enough.SetActive(PlayerFacts.Current.GetQuantityOfItem(ItemType.GEAR, slot.gear!.internalId) >= needed);
            nameText.text = TextProvider.GetText(slot.gear.nameLoca);
        }
    }
}
