/*
 * Previews a castle battle in a popup and starts it on request. The opener passes in what there is
 * to show, together with an action that begins the battle. The template method builds the layout
 * with empty texts and containers, and Init then fills them from the layer data, so the data must
 * not be read before that. A press on the fight button closes the popup and then runs the action.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Castle;

public sealed class CastleBattlePopupData(
    List<PlayableUnitConfig> units,
    int teamPower,
    int powerLevel,
    string floorName,
    IReadOnlyCollection<Loot> loots,
    CastleBattleType castleBattleType,
    string background,
    Action startBattle,
    bool accessible
) : NavigationLayerData(SceneType.MENU, ScreenType.CASTLE_BATTLE_POPUP)
{
    public readonly List<PlayableUnitConfig> units = units;
    public readonly int teamPower = teamPower;
    public readonly int powerLevel = powerLevel;
    public readonly string floorName = floorName;
    public readonly string background = background;
    public readonly IReadOnlyCollection<Loot> loots = loots;
    public readonly CastleBattleType castleBattleType = castleBattleType;
    public readonly Action startBattle = startBattle;
    public readonly bool accessible = accessible;
}

/// Shows the enemies and rewards of a room before its battle, and the power of both sides, so that the player can still choose another
/// room. The figure above the window shows the kind of battle.
public sealed class CastleBattlePopup : BasePopup
{
    /// Of the enemies, so that tall ones fit under the ceiling.
    const float size = 0.88f;

    /// By kind of battle.
    static readonly string[] titles = ["CASTLE_BATTLE_STANDARD", "CASTLE_BATTLE_ELITE", "CASTLE_BATTLE_BOSS"];

    readonly Label titlePopupText = Skin.Words("", 58);
    readonly Label floorNameText = Skin.Words("", 34, wrap: false);
    readonly Label teamPowerText = Skin.Words("", 44, wrap: false, smallest: 30);
    readonly Label battlePowerText = Skin.Words("", 44, Color.Hex("#FF8DAF"), wrap: false, smallest: 30);
    readonly SceneObject banner = new("Guard", Skin.Middle(400, 300, 0, -400)) { Skin.Art("warm-glow", RectTransform.Fill()) };
    /// <summary>
    /// Three rewards of 140 with two gaps of 16 take 452 of the 500 in width; a fourth would need
    /// 608. The row ends at 808, just before the fight button at 832.
    /// </summary>
    readonly SceneObject rewardContent = new(
        "Rewards",
        Skin.At(308, 490, 500, 140),
        new Row { spacing = 16, childAlignment = Anchor.MiddleLeft }
    );
    /// <summary>
    /// The piece named here only holds until Init puts in the background from the data.
    /// </summary>
    readonly Piece backgroundUnits = new("castle-hall-1") { raycastTarget = false };
    readonly SceneObject battleButton;
    /// <summary>
    /// The negative spacing lets neighbours overlap: three places of 330 take 3 * 330 - 2 * 66 =
    /// 858 of the 1110 in width.
    /// </summary>
    readonly UnitViewerInstantiate unitViewer = new()
    {
        container = new(
            "Enemies",
            // The first enemy leaves room for the number of the floor.
            Skin.At(48, 0, 1110, 352),
            new Row
            {
                spacing = -66,
                childAlignment = Anchor.LowerCenter,
                padding = new(0, 0, 0, 10),
            }
        ),
        template = () => Skin.Middle(330, 330),
        showStats = true,
    };

    /// <summary>
    /// The button is made here and not in a field initializer, because its action is an instance
    /// method, which an initializer cannot refer to.
    /// </summary>
    CastleBattlePopup()
    {
        battleButton = Skin.Button("EDIT_TEAM_FIGHT", Tone.Honey, OnStartBattle, Skin.At(832, 490, 380, 140), 68, "menus/Battle");
        battleButton.Get<GenericButtonSFX>()!.sound = GenericButtonSfxEnum.Start_fight;
        CastleCellDetailPopup.Guard(battleButton);
    }

    /// <summary>
    /// Needs layer data of exactly this kind: other data makes the cast throw.
    /// </summary>
    CastleBattlePopupData Record => (CastleBattlePopupData)data!;

    /// <summary>
    /// Adds to the banner, the enemies and the rewards without emptying them first, so it counts on
    /// a freshly built popup.
    /// </summary>
    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        // The number behind the kind of battle is the index into the titles, so their order must
        // follow the enum, and a new kind needs a title too, or the index is out of range.
        titlePopupText.text = TextProvider.GetText(titles[(int)Record.castleBattleType]);
        var room = CastleRooms.RoomOf(Record.castleBattleType);
        // The figure gets a square box and keeps its proportions inside it. A room height of 200
        // gives a box of 240.
        var tall = room.Height * 1.2f;
        banner.Add(
            new SceneObject(
                "Guard",
                RectTransform.At(Anchor.LowerCenter, 0, 0, tall, tall),
                new Piece(room.Piece) { raycastTarget = false, preserveAspect = true }
            )
        );
        backgroundUnits.Name = Record.background;
        // The position in the list, from 0, becomes the layer. The scale combines the common size
        // with the unit's own: a modifier of 1.5 gives 0.88 * 1.5 = 1.32. Each enemy must have its
        // unit data.
        foreach (var (layer, enemy) in Record.units.Index())
            unitViewer
                .Create(enemy.unitData!, enemy, 1, size * enemy.unitData!.teamViewerScaleModifier, layer, false)
                .SetTeamSide(BattleSceneManager.TeamSide.Right);
        // Only simple loot that has its data and is not a first-time reward gets an icon; other
        // loot is passed over silently.
        foreach (var loot in Record.loots)
            if (loot is { dropCalculationType: LootDropEnum.SIMPLE, isFirstLoot: false, simpleLootDataV2: { } simple })
                RewardUtils.Create(true, simple.itemData, simple.quantity, rewardContent, () => UIReward.Create(140), true, false);
        floorNameText.text = Record.floorName;
        (teamPowerText.text, battlePowerText.text) = (
            TextProvider.BigNumbers(Record.teamPower),
            TextProvider.BigNumbers(Record.powerLevel)
        );
        // An inaccessible room can still be looked at, but its battle cannot be started from here.
        battleButton.Need<Button>().interactable = Record.accessible;
    }

    public void OnStartBattle()
    {
        // Without this, a second press while the popup closes would start the battle twice.
        if (isClosing)
            return;
        Close();
        // Reads the data after Close, so closing must leave it in place.
        Record.startBattle();
    }

    [Template("popup/CASTLE_BATTLE_POPUP")]
    static SceneObject Create()
    {
        var popup = new CastleBattlePopup();
        // The banner reaches from -550 to -250, and the window begins at 45 - 345 = -300, so the
        // two overlap by 50.
        return new("Battle", RectTransform.Fill(), popup)
        {
            popup.banner,
            Skin.Window("Window", Skin.Middle(1260, 690, 0, 45), popup.titlePopupText, true)
                .With(
                    Skin.Framed(
                            Skin.At(44, 72, 1172, 366),
                            new SceneObject("Hall", Skin.At(-48, -60, 1260, 709), popup.backgroundUnits),
                            Skin.Art("court-ground", Skin.At(-421, 252, 2000, 436)),
                            Skin.Art("warm-glow", Skin.At(232, 124, 700, 500)),
                            popup.unitViewer.container
                        )
                        .With(
                            Skin.Art(
                                    "panel-glass",
                                    Skin.At(20, 18, 130, 66),
                                    new Row
                                    {
                                        spacing = 12,
                                        padding = new(14, 22, 4, 4),
                                        childAlignment = Anchor.MiddleLeft,
                                    },
                                    new SizeFitter { horizontalFit = FitMode.PreferredSize }
                                )
                                .With(Skin.Art("castle-stairs", Skin.Middle(46, 52)), Skin.Text(popup.floorNameText, Skin.Middle(60, 46)))
                        ),
                    Skin.Art("panel-dusk", Skin.At(48, 490, 236, 140))
                        .With(
                            Skin.Art("stats/Power", Skin.At(22, 8, 60, 60)),
                            Skin.Text(popup.teamPowerText, Skin.At(88, 10, 132, 56)),
                            Skin.Art("stats/EnemyPower", Skin.At(24, 72, 56, 56)),
                            Skin.Text(popup.battlePowerText, Skin.At(88, 72, 132, 56))
                        ),
                    popup.rewardContent,
                    popup.battleButton
                ),
        };
    }
}
