using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Units;

public sealed partial class EditTeam
{
    /// Of the strip along the lower edge, in which the cards lie.
    const float strip = 288;

    [Template("menu/EDIT_TEAM")]
    static SceneObject Create()
    {
        var landscape = SceneryImage.Create(out var bg);
        bg.lift = 150;
        var viewer = UITeamViewer.Create(
            new RectTransform
            {
                anchorMin = new(0, 0),
                anchorMax = new(1, 1),
                offsetMin = new(20, strip + 6),
                offsetMax = new(-20, -110),
            },
            out var team
        );
        var filter = UnitFilter.Create(Skin.AtBottom(24, strip - 104, 900, 88), new Row { spacing = 4 });
        // A few heroes have more room than many.
        var many = Player.UserInfo.Get().UnitManager.GetUnitList().Count >= minUnitsForFilter;
        var width = many ? 138f : 196;
        var cards = Skin.Scroll(
            new RectTransform
            {
                anchorMin = new(0, 0),
                anchorMax = new(1, 0),
                pivot = new(0.5f, 0),
                offsetMin = default,
                offsetMax = new(-384, many ? 188 : strip - 8),
            },
            true,
            new Row { spacing = many ? 16 : 26, padding = new(32, 32, 0, many ? 12 : 8) },
            out var scroll
        );
        EditTeam made = null!;
        var fight = Skin.Button(
                "EDIT_TEAM_FIGHT",
                Tone.Honey,
                () => made.OnStartButton(),
                Skin.AtBottomRight(24, 24, 344, many ? 176 : 240),
                70,
                "menus/Battle"
            )
            .Called(ScreenPart.FightButton);
        var upgrade = Skin.Button(
            "EDIT_TEAM_UPGRADE",
            Tone.Green,
            () => made.OnAutoUpgradeButton(),
            Skin.AtBottomRight(24, 202, 344, 76),
            40,
            "sign-up"
        );
        upgrade.SetActive(false);
        var button = fight.Get<Button>()!;
        button.onRefused.Add(() => PopupManager.NotifyUserLoca("EDIT_TEAM_EMPTY"));
        made = new()
        {
            bg = bg,
            teamViewer = team,
            unitFilter = filter,
            fightButton = button,
            fightHeights = (many ? 176 : 240, 172),
            autoUpgradeButton = upgrade,
            unitList = new() { scroll = scroll, template = () => UnitMiniItem.Create(width) },
            castleTemplate = () => UnitMiniItem.Create(width, true),
        };
        return new("Team editor", RectTransform.Fill(), made)
        {
            landscape,
            viewer,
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
            filter.owner,
            cards,
            fight,
            upgrade,
        };
    }
}
