/*
 * Builds the look of a slot for a hero and the hero view inside it. The slot's constructor
 * prepares the cost button, and Create places all parts in one tree, where the niche and the
 * button both lead to the same Click. NicheHero arranges the pictures and texts that its base
 * class fills in.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Temple;

public sealed partial class LinkedLvlSlot
{
    readonly Piece niche = new("niche");
    readonly NicheHero unit = NicheHero.Create();
    readonly UiTimer timer = new() { timerText = Skin.Words("", 36, wrap: false) };
    /// <summary>
    /// Assigned through the out parameter in the constructor, so it must not be used before that
    /// call.
    /// </summary>
    readonly CostButton cost;
    readonly SceneObject free = Skin.Art("sign-plus", Skin.Middle(110, 110, 0, 2));
    readonly SceneObject resting = new("Resting", RectTransform.Fill());
    readonly SceneObject closed = Skin.Art("sign-lock", Skin.Middle(90, 90));

    LinkedLvlSlot(LinkedLvlData.SlotCost slot)
    {
        Slot = slot;
        CostButton.Create("", Tone.Green, Click, Skin.At(28, 170, 188, 96), out cost, 42);
        // Without enough of this currency the menu offers another price or a shop offer.
        cost.states[(int)CostButton.State.CAN_NOT_BUY].onClick = Click;
    }

    public static LinkedLvlSlot Create(LinkedLvlData.SlotCost slot)
    {
        var made = new LinkedLvlSlot(slot);
        // The slot itself is added last, once its children are in the tree. That Add returns the
        // component rather than the scene object, which gives Create its result.
        return new SceneObject(
            "Niche",
            Skin.Middle(244, 295),
            made.niche,
            made.timer,
            new Button(made.Click),
            new GenericButtonSFX(GenericButtonSfxEnum.Open)
        )
        {
            made.unit.owner,
            made.free,
            made.resting.With(
                Skin.Art("sign-clock", Skin.Middle(96, 96, 0, -20)),
                Skin.Text(made.timer.timerText, Skin.Middle(200, 50, 0, 74))
            ),
            made.closed,
            made.cost.owner,
        }.Add(made);
    }
}

/// A hero in a slot. Values that follow from the linked level are blue.
public sealed class NicheHero : UIUnit
{
    /// <summary>
    /// Prefers the unit's ultimate icon. Without data, or with an unknown icon, the base class
    /// decides.
    /// </summary>
    protected override AssetReference? Face => Assets.IsKnown(data?.ultimateHudIcon) ? data!.ultimateHudIcon : base.Face;

    public void Init(PlayableUnitConfig hero) => InitBase(hero, hero.unitData, null);

    NicheHero()
        : base(
            new ArchImage { part = new(new(0.04f, 0), new(0.96f, 1)), raycastTarget = false },
            Skin.Words("", 34, wrap: false),
            new() { size = 32 }
        ) { }

    public static NicheHero Create()
    {
        var hero = new NicheHero();
        // The dark field runs from 160 to 240, the hero's full height. Power, from 162 to 204, and
        // stars, from 205 to 237, lie within it, so moving one means checking the others.
        return new SceneObject("Hero", Skin.At(33, 31, 178, 240), hero.icon, hero.multiState, hero.opacity)
        {
            new SceneObject("Face", RectTransform.Fill(), hero.face),
            new SceneObject("Field", Skin.At(0, 160, 178, 80), new Image { color = Skin.Night.WithAlpha(0.8f), raycastTarget = false }),
            new SceneObject("Power", Skin.At(0, 162, 178, 42), hero.strength, hero.power),
            new SceneObject("Stars", Skin.At(0, 205, 178, 32), hero.stars),
        }.Add(hero);
    }
}
