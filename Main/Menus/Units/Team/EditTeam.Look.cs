/*
 * Lays out the team editor, with scenery and team above and a strip along the lower edge for
 * filter, hero cards and buttons. The constructor builds the parts that depend on the number of
 * heroes or need instance methods as handlers, and Create then places them in one scene. The field
 * hasMany chooses between a low list under the filter and a taller one with larger cards. Several
 * offsets are derived from strip, so they follow when its height changes.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Units;

public sealed partial class EditTeam
{
    /// Height of the strip with the cards.
    const float strip = 288;

    /// With fewer heroes there is no filter, and the cards are larger.
    const int minUnitsForFilter = 20;
    /// <summary>
    /// Counted once, when the editor is made: 19 heroes give false and 20 give true. As a field
    /// initializer it is ready before the constructor body reads it.
    /// </summary>
    readonly bool hasMany = UserInfo.Get().UnitManager.GetUnitList().Count >= minUnitsForFilter;

    readonly SceneryImage bg = new() { lift = 150 };
    /// <summary>
    /// The team area keeps 6 above the strip, so its lower edge is at 294, and it leaves 110 free
    /// at the top.
    /// </summary>
    public readonly UITeamViewer teamViewer = UITeamViewer.Create(
        new()
        {
            anchorMin = new(0, 0),
            anchorMax = new(1, 1),
            offsetMin = new(20, strip + 6),
            offsetMax = new(-20, -110),
        }
    );
    /// <summary>
    /// Starts at 288 - 104 = 184 and is 88 high, so it ends at 272, just inside the strip.
    /// </summary>
    public readonly UnitFilter unitFilter = UnitFilter.Create(Skin.AtBottom(24, strip - 104, 900, 88), new Row { spacing = 4 });
    public readonly UnitMiniItemList unitList;
    readonly Func<UnitMiniItem> castleTemplate;
    public readonly Button fightButton;
    public readonly SceneObject autoUpgradeButton;

    EditTeam()
    {
        disableDuringLoading = false;
        // Both templates capture this width, so the cards have the same size whichever of them
        // makes them.
        var width = hasMany ? 138f : 196;
        // The list leaves 384 free on the right: the buttons' width of 344, their margin of 24 and
        // a gap of 16. It is 188 high below the filter, or 280 when there is none.
        unitList = new()
        {
            scroll = Skin.Scroll(
                new()
                {
                    anchorMin = new(0, 0),
                    anchorMax = new(1, 0),
                    pivot = new(0.5f, 0),
                    offsetMin = default,
                    offsetMax = new(-384, hasMany ? 188 : strip - 8),
                },
                true,
                new Row { spacing = hasMany ? 16 : 26, padding = new(32, 32, 0, hasMany ? 12 : 8) }
            ),
            template = () => UnitMiniItem.Create(width),
        };
        castleTemplate = () => UnitMiniItem.Create(width, true);
        var place = Skin.AtBottomRight(24, 24, 344, FightHeight);
        fightButton = Skin.Button("EDIT_TEAM_FIGHT", Tone.Honey, OnStartButton, place, 70, "menus/Battle").Need<Button>();
        // It lies where the last screen had the button that leads here, which may be pressed twice.
        (fightButton.isFirst, fightButton.isDear) = (true, true);
        fightButton.Get<GenericButtonSFX>()!.sound = GenericButtonSfxEnum.Start_fight;
        fightButton.onRefused.Add(() => PopupManager.NotifyUserLoca("EDIT_TEAM_EMPTY"));
        place = Skin.AtBottomRight(24, 202, 344, 76);
        // Shares the right margin and width of the fight button and lies above it. It is built
        // hidden, so it takes a later step to make it appear.
        autoUpgradeButton = Skin.Button("EDIT_TEAM_UPGRADE", Tone.Green, OnAutoUpgradeButton, place, 40, "sign-up").Hidden();
    }

    [Template("menu/EDIT_TEAM")]
    static SceneObject Create()
    {
        var made = new EditTeam();
        return new("Team editor", RectTransform.Fill(), made)
        {
            new SceneObject("Landscape", RectTransform.Fill(), made.bg),
            made.teamViewer.owner,
            new SceneObject(
                "Strip",
                new RectTransform
                {
                    anchorMin = new(0, 0),
                    anchorMax = new(1, 0),
                    pivot = new(0.5f, 0),
                    sizeDelta = new(0, strip),
                },
                new Image { color = Color.Hex("#241E4E") }
            )
            {
                // Anchors and pivot at the top make this line hang 4 down from the strip's upper
                // edge, whatever height the strip has.
                new SceneObject(
                    "Edge",
                    new RectTransform
                    {
                        anchorMin = new(0, 1),
                        anchorMax = new(1, 1),
                        pivot = new(0.5f, 1),
                        sizeDelta = new(0, 4),
                    },
                    new Image { color = Color.Hex("#7C62C4"), raycastTarget = false }
                ),
            },
            made.unitFilter.owner,
            made.unitList.scroll.owner,
            made.fightButton.owner.Called(ScreenPart.FightButton),
            made.autoUpgradeButton,
        };
    }
}
