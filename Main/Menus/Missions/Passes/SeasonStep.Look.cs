using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Missions;

public sealed partial class SeasonStep
{
    /// From one milestone to the next.
    public const float Width = 226,
        Height = 630;

    const float card = 214;

    public static new SeasonStep Create()
    {
        var number = Skin.Words("", 44, wrap: false, smallest: 26);
        var stone = new Piece("milestone") { raycastTarget = false };
        SceneObject above = Card("pass-gold", "pass-gold", Skin.At(6, 0, card, 212), 16, out var premium),
            below = Card("panel-paper", "panel-ready", Skin.At(6, 368, card, 212), 16, out var free),
            current = new("Current", Skin.At(38, 214, 150, 150), new Piece("glow") { raycastTarget = false, color = Skin.Honey }),
            padlock = Skin.Art("sign-lock", Skin.At(178, 6, 52, 52)),
            light = new("Light", Skin.At(10, 4, card - 8, 200), new Image { raycastTarget = false });
        padlock.SetActive(false);
        light.SetActive(false);
        var step = new SeasonStep
        {
            face = stone,
            ring = current,
            number = number,
            free = free,
            premium = premium,
            padlock = padlock,
            flash = light.Need<Image>(),
        };
        return new SceneObject("Step", Skin.Middle(Width, Height))
        {
            Skin.Art("season-road", Skin.At(0, 250, Width, 100)),
            current,
            new SceneObject("Milestone", Skin.At(58, 238, 112, 100), stone),
            above,
            below,
            // After the amounts on the cards: words that follow each other are drawn together.
            Skin.Text(number, Skin.At(64, 254, 100, 56)),
            light,
            padlock,
        }.Add(step);
    }

    /// A reward on its card. The whole card is the button.
    static SceneObject Card(string paper, string ready, RectTransform rect, float top, out UIMissionBase mission)
    {
        UIMissionBase made = null!;
        var face = new Piece(paper);
        var multi = new MultiStateButton { button = new Button { isSoft = false } };
        SceneObject cell = MultiStateReward.Create(150, out var reward),
            seal = Skin.Art("wax-seal", Skin.At(48, 38, 118, 118)),
            padlock = Skin.Art("sign-lock", Skin.At(172, 6, 52, 52)),
            collect =
                new("Collect", Skin.At(-4, 168, 222, 88), new Piece("button-green") { raycastTarget = false })
                {
                    Skin.Text(Skin.Words("", 38, wrap: false, smallest: 22), RectTransform.Fill(18, 18, 2, 14), "ACHIEVEMENT_COLLECT"),
                };
        cell.rect!.anchoredPosition = new(0, 106 - 75 - top);

        MultiStateButton.ButtonState Look(Action? press, bool isReady = false, bool isTaken = false, bool isLocked = false) =>
            new()
            {
                onClick = press,
                sound = isReady ? GenericButtonSfxEnum.Collect : GenericButtonSfxEnum.None,
                changes = () =>
                {
                    face.Name = isReady ? ready : paper;
                    collect.SetActive(isReady);
                    seal.SetActive(isTaken);
                    padlock.SetActive(isLocked);
                },
            };

        mission = made = new()
        {
            uiLoots = [reward],
            button = multi,
            states =
            [
                Look(null),
                Look(() => made.Collect(), isReady: true),
                Look(null, isLocked: true),
                Look(null, isLocked: true),
                Look(null),
                Look(null, isTaken: true),
            ],
        };
        return new SceneObject("Card", rect, face, multi.button, multi, mission) { cell, seal, collect, padlock };
    }
}
