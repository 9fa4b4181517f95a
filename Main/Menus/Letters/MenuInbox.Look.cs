/*
 * Lays out the inbox screen: tabs above a page of letters, and a column of buttons on the right.
 * Create sets the tab container and the tab factory on the new menu, then builds the tree around
 * its fields and connects the three buttons to their handlers.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Letters;

public sealed partial class MenuInbox
{
    /// <summary>
    /// DisplayInboxContent adds its rows to this column, and their order among the children decides
    /// their place.
    /// </summary>
    readonly ScrollView letters = Skin.Scroll(
        RectTransform.Fill(16, 16, 18, 28),
        false,
        new Column
        {
            spacing = 8,
            padding = new(24, 24, 18, 16),
            stretchAcross = true,
        }
    );
    readonly SceneObject empty = new("Empty", RectTransform.Fill())
    {
        new SceneObject(
            "Envelope",
            Skin.Middle(190, 190, 0, -70),
            new Piece("menus/Inbox") { raycastTarget = false, preserveAspect = true },
            new CanvasGroup { alpha = 0.5f }
        ),
        Skin.Text(Skin.Sentence("", 36), Skin.Middle(960, 150, 0, 90), "INBOX_EMPTY"),
    };

    [Template("menu/INBOX")]
    static SceneObject Create()
    {
        // Both are set here because OnStart creates the tabs and needs them by then.
        var menu = new MenuInbox
        {
            tabContainter = new("Tabs", Skin.At(60, 108, 900, 100), new Row { spacing = 8 }),
            tabPrefab = () => Tab.Create(216),
        };
        // The page ends 400 before the right edge. The widest buttons take 24 + 344 = 368 of that,
        // which leaves 32 between them and the page.
        return new("Inbox", RectTransform.Fill(), menu)
        {
            Skin.Ground("backdrop"),
            new SceneObject(
                "Page",
                new RectTransform
                {
                    anchorMin = new(0, 0),
                    anchorMax = new(1, 1),
                    offsetMin = new(24, 20),
                    offsetMax = new(-400, -188),
                }
            )
            {
                // Comes before the paper to lie behind it, and its negative margins let it reach
                // beyond the paper's edges.
                Skin.Art("shadow", RectTransform.Fill(-36, -36, -24, -48)),
                new SceneObject("Paper", RectTransform.Fill(), new Piece("panel-page")),
                menu.letters.owner,
                menu.empty.Hidden(),
            },
            menu.tabContainter,
            Skin.Art("mailbox", Skin.AtRight(66, 214, 260, 270)),
            Skin.Button("INBOX_COLLECT_ALL", Tone.Green, menu.OnCollectAllPressed, Skin.AtRight(24, 520, 344, 112), 46),
            Skin.Button("INBOX_READ_ALL", Tone.Blue, menu.OnReadAllPressed, Skin.AtRight(24, 644, 344, 104), 42),
            Skin.Button("INBOX_DELETE_ALL", Tone.Rose, menu.OnDeleteAllPressed, Skin.AtRight(24, 760, 344, 104), 42),
        };
    }
}
