using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Missions;

public sealed partial class UIMission
{
    const float height = 118;

    public static UIMission Create()
    {
        UIMission row = null!;
        Label words = Skin.Print("", 32, wrap: false, smallest: 20, align: HorizontalAlignment.Left),
            press = Skin.Words("", 40, wrap: false, smallest: 22);
        var picture = new Piece(Skin.Look(Tone.Blue));
        var button = new Button();
        var padlock = Skin.Art("sign-lock", Skin.Middle(52, 52));
        var face = new SceneObject("Face", RectTransform.Fill(14, 14, 0, 10), new Row { spacing = 8, childAlignment = Anchor.MiddleCenter })
        {
            padlock,
            new SceneObject("Words", Skin.Middle(150, 60), press),
        };
        var way = new SceneObject("Button", Skin.AtRight(20, 9, 214, 96), picture, button) { face };
        var seal = Skin.Art("wax-seal", Skin.AtRight(76, 6, 102, 102));
        List<MultiStateReward> loots = [];
        var cells = new SceneObject("Rewards", Skin.AtRight(256, 9, 330, 96), new Row { spacing = 8, childAlignment = Anchor.MiddleRight });
        for (var i = 0; i < 3; i++)
        {
            cells.Add(MultiStateReward.Create(96, out var cell));
            loots.Add(cell);
        }

        MultiStateButton.ButtonState Look(Tone? tone, GenericButtonSfxEnum sound = GenericButtonSfxEnum.None, Action? click = null) =>
            new()
            {
                onClick = click,
                sound = sound,
                changes = () =>
                {
                    way.SetActive(tone != null);
                    padlock.SetActive(tone == Tone.Off);
                    if (tone is { } look)
                        Skin.Dress(button, picture, look);
                },
            };
        var claimed = Look(null);
        claimed.changes += () => seal.SetActive(true);
        claimed.onStateLeave = () => seal.SetActive(false);
        seal.SetActive(false);

        var ring = Skin.Art("chosen", RectTransform.Fill(-8, -8, -8, -8));
        var paper = new Piece("panel-paper");
        row = new()
        {
            uiLoots = loots,
            button = new() { button = button },
            states =
            [
                Look(Tone.Blue, GenericButtonSfxEnum.Open, () => row.GO()),
                Look(Tone.Green, GenericButtonSfxEnum.Collect, () => row.Collect()),
                Look(Tone.Off, click: () => row.LockedClick()),
                Look(Tone.Off, click: () => row.LockedClick()),
                Look(null),
                claimed,
            ],
            canvasGroup = new(),
            missionDescription = words,
            buttonText = press,
            progress = null!,
            background = paper,
            highlightOutline = ring,
        };
        new SceneObject("Mission", Skin.Middle(1172, height), row.canvasGroup, row.button)
        {
            new SceneObject("Paper", RectTransform.Fill(), paper),
            ring,
            new SceneObject(
                "Description",
                new RectTransform
                {
                    anchorMin = new(0, 1),
                    anchorMax = new(1, 1),
                    offsetMin = new(32, -58),
                    offsetMax = new(-600, -12),
                },
                words
            ),
            UIProgressBar.Create(Skin.At(28, 62, 440, 38), out row.progress, "blue"),
            cells,
            way,
            seal,
        }.Add(row);
        return row;
    }
}
