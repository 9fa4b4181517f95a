using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Temple;

public sealed partial class LinkedLvlSlot
{
    public required Piece niche;
    public required NicheHero unit;
    public required UiTimer timer;
    public required CostButton cost;
    public required SceneObject free;
    public required SceneObject resting;
    public required SceneObject closed;

    public static LinkedLvlSlot Create(LinkedLvlData.SlotCost slot)
    {
        LinkedLvlSlot made = null!;
        var niche = new Piece("niche");
        var time = Skin.Words("", 36, wrap: false);
        var price = CostButton.Create("", Tone.Green, () => made.Click(), Skin.At(28, 170, 188, 96), out var cost, 42);
        // Too little money leads to another price, or to where there is some.
        cost.states[(int)CostButton.State.CAN_NOT_BUY].onClick = () => made.Click();
        made = new()
        {
            Slot = slot,
            niche = niche,
            unit = NicheHero.Create(),
            timer = new() { timerText = time },
            cost = cost,
            free = Skin.Art("sign-plus", Skin.Middle(110, 110, 0, 2)),
            resting = new("Resting", RectTransform.Fill())
            {
                Skin.Art("sign-clock", Skin.Middle(96, 96, 0, -20)),
                Skin.Text(time, Skin.Middle(200, 50, 0, 74)),
            },
            closed = Skin.Art("sign-lock", Skin.Middle(90, 90)),
        };
        return new SceneObject(
            "Niche",
            Skin.Middle(244, 295),
            niche,
            made.timer,
            new Button(made.Click),
            new GenericButtonSFX(GenericButtonSfxEnum.Open)
        )
        {
            made.unit.owner,
            made.free,
            made.resting,
            made.closed,
            price,
        }.Add(made);
    }
}

/// Whoever rests in a niche. What the hero owes to the temple is blue.
public sealed class NicheHero : UIUnit
{
    protected override AssetReference? Face => Assets.IsKnown(data?.ultimateHudIcon) ? data!.ultimateHudIcon : base.Face;

    public void Init(PlayableUnitConfig hero) => InitBase(hero, hero.unitData, null);

    public static NicheHero Create()
    {
        var strength = Skin.Words("", 34, wrap: false);
        var (power, face) = (ModifiedStat.Of(strength), new ArchImage { part = new(new(0.04f, 0), new(0.96f, 1)), raycastTarget = false });
        var stars = UIStarContainer.Create(Skin.At(0, 205, 178, 32), 32, out var row);
        var hero = new NicheHero
        {
            icon = new LoadedImage { icon = face },
            power = power,
            opacity = new(),
            multiState = new(),
            stars = row,
        };
        return new SceneObject("Hero", Skin.At(33, 31, 178, 240), hero.icon, hero.multiState, hero.opacity)
        {
            new SceneObject("Face", RectTransform.Fill(), face),
            new SceneObject("Field", Skin.At(0, 160, 178, 80), new Image { color = Skin.Night.WithAlpha(0.8f), raycastTarget = false }),
            new SceneObject("Power", Skin.At(0, 162, 178, 42), strength, power),
            stars,
        }.Add(hero);
    }
}
