/*
 * Asks the player to confirm a move into a castle room that has no battle. The opener hands over
 * the kind of room, the look of its floor and an action for the case of consent. The template
 * method builds the window and both buttons, and Init adds the texts and the picture of the room.
 * Going closes the popup and runs the action, while going back only closes it.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Castle;

public sealed class CastleCellDetailPopupData(CastleCellType castleCellType, int look, Action callBackValidation)
    : NavigationLayerData(SceneType.MENU, ScreenType.CASTLE_DETAIL_POPUP)
{
    public readonly CastleCellType castleCellType = castleCellType;
    /// <summary>
    /// Counts from 0, while the floor pictures count from 1: look 0 shows castle-cell-1-on.
    /// </summary>
    public readonly int look = look;
    public readonly Action callBackValidation = callBackValidation;
}

/// Explains a room without a battle, and asks whether to go there.
public sealed class CastleCellDetailPopup : BasePopup
{
    readonly Label title = Skin.Print("", 54, smallest: 34);
    readonly Label text = Skin.Sentence("", 32);
    readonly SceneObject iconPopup = new("Room", Skin.Middle(420, 303, 0, -138));

    CastleCellDetailPopupData Record => (CastleCellDetailPopupData)data!;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        // The enum member's name is part of the key, as in CASTLE_CELL_CHEST_TITLE, so renaming a
        // member also changes which texts are looked up.
        title.text = TextProvider.GetText($"CASTLE_CELL_{Record.castleCellType}_TITLE");
        text.text = TextProvider.GetText($"CASTLE_CELL_{Record.castleCellType}_TEXT", $"{CastleData.Warmth}", $"{CastleData.Awakening}");
        var room = Record.castleCellType.Room;
        var tall = room.Height * 1.5f;
        // Moving the middle up by half the height keeps the lower edge at 30 for any room: with a
        // height of 200, tall is 300, the middle lies at -120, and -120 + 150 = 30.
        iconPopup.Add([
            Skin.Art($"castle-cell-{Record.look + 1}-on", Skin.Middle(420, 303, 0, 40)),
            Skin.Art("ground-shadow", Skin.Middle(184, 56, 0, 12)),
            new SceneObject(
                "Thing",
                Skin.Middle(tall * 1.4f, tall, 0, 30 - tall / 2),
                new Piece(room.Piece) { raycastTarget = false, preserveAspect = true }
            ),
        ]);
    }

    public void OnPressGoButton()
    {
        // A second press during closing must not run the callback again.
        if (isClosing)
            return;
        // Closed first: its callback makes the rooms tappable again, and moving there blocks them.
        Close();
        Record.callBackValidation();
    }

    public void OnPressBackButton() => Close();

    /// The other rooms of the column close, which a double click on this one must not decide.
    internal static void Guard(SceneObject button) => (button.Need<Button>().isFirst, button.Need<Button>().isDear) = (true, true);

    [Template("popup/CASTLE_DETAIL_POPUP")]
    static SceneObject Create()
    {
        var popup = new CastleCellDetailPopup();
        var back = Skin.Button("CASTLE_BACK", Tone.Rose, popup.OnPressBackButton, Skin.At(52, 382, 270, 112), 46);
        back.Need<Button>().isWayOut = true;
        var go = Skin.Button("CASTLE_GO", Tone.Green, popup.OnPressGoButton, Skin.At(338, 382, 390, 112), 54);
        Guard(go);
        return new("Room", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(780, 548, 0, 124))
                .With(Skin.Text(popup.title, Skin.At(40, 206, 700, 64)), Skin.Text(popup.text, Skin.At(50, 272, 680, 92)), back, go),
            new SceneObject(
                "Rays",
                Skin.Middle(700, 700, 0, -240),
                new Piece("rays") { raycastTarget = false, color = Color.White.WithAlpha(0.5f) },
                new SlowTurn()
            ),
            popup.iconPopup,
        };
    }
}
