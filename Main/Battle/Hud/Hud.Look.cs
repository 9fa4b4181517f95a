/*
 * Creates the parts of the battle interface and arranges them in layers. The constructor makes the
 * parts that need this Hud or its handlers, and fills one group with the gauge, skills and turn
 * signs and another with the system buttons. Build then puts the layers and this component into
 * one scene object. Other code adds to the layers later: life bars and targets to barLayer, icons
 * and arrows to markLayer, words and numbers to textLayer.
 */
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// The gauge is at the left, the skills at the right, and the buttons for speed, auto battle and pause above them.
public sealed partial class Hud
{
    readonly Canvas canvas = new();
    readonly CanvasGroup group = new();

    /// These layers contain everything that follows units.
    readonly SceneObject barLayer = new("Bars", RectTransform.Fill());
    readonly SceneObject markLayer = new("Marks", RectTransform.Fill());
    readonly SceneObject textLayer = new("Texts", RectTransform.Fill());

    /// The position of a boss's life bar.
    readonly SceneObject bossLifeBarPosition = new("BossLifeBar", RectTransform.At(Anchor.UpperCenter, 0, -54, 520, 40));
    /// <summary>
    /// Both anchors are the lower left corner, because PlaceOf gives positions relative to it.
    /// </summary>
    readonly SceneObject autoTarget = Skin.Art(
        "target-chosen",
        new RectTransform
        {
            anchorMin = default,
            anchorMax = default,
            sizeDelta = new(84, 84),
        }
    );

    readonly HudUnitSelectedIndicator topSelector = new();
    readonly HudUnitSelectedIndicator bottomSelector = new(isBelow: true);
    readonly HudPlayerTurnElement playerTurnIndicator = new();
    readonly HudPlayerTurnElement opponentTurnIndicator = new();
    public readonly HudUltimateSkillBar ultimateSkillBar;
    readonly SceneObject actions;
    readonly SceneObject course;

    public readonly HudPlayerActionbutton actionAButton = new("skill-attack", SkillType.ActionA, 128);
    public readonly HudPlayerActionbutton actionBButton = new("skill-support", SkillType.ActionB, 128);
    public readonly HudPlayerActionbutton passiveButton = new("skill-passive", HudPlayerActionbutton.Passives, 128);
    public readonly HudPlayerActionbutton ultimateButton = new("skill-ultimate", SkillType.Ultimate, 168);
    public readonly HudAutoUltimateController autoUltimateController;
    public readonly HudSystemButtonController autoButton;
    public readonly HudSystemButtonController speedButton;
    public readonly Button pauseButton;
    public readonly SwapButton SwapButton = new();

    /// <summary>
    /// Handlers are only handed over here. Events of the battle are subscribed to in OnCreate.
    /// </summary>
    public Hud(BattleRunner battle, IHudControllerInterface controller)
    {
        Battle = battle;
        Controller = controller;
        ultimateSkillBar = new(this);
        autoUltimateController = new(this);
        speedButton = new(OnSpeedButton, HudSystemButtonMode.Fast_1);
        autoButton = new(OnAutoBattleButton, HudSystemButtonMode.Auto_Off);
        // The three system buttons are 96 wide with gaps of 8, counted from the right: 24, then 24
        // + 96 + 8 = 128, then 232. Changing one width means moving the buttons after it.
        var pause = Skin.Button("", Tone.Blue, OnPauseButton, Skin.AtRight(24, 16, 96, 92), 36, "sign-pause");
        // Named after the HudPart, so that a tutorial arrow can find the button by name.
        pause.name = nameof(HudPart.Pause);
        pauseButton = pause.Need<Button>();
        // Shared on purpose: the group belongs to the controls and the canvas to the system
        // buttons, and RoomForPortrait receives both.
        var (visibility, above) = (new CanvasGroup(), new Canvas());
        // The offsets of the skills grow by size and gap: 24 + 168 + 22 = 214, 214 + 128 + 16 =
        // 358, 358 + 128 + 16 = 502.
        actions = new("Controls", RectTransform.Fill(), visibility)
        {
            ultimateSkillBar.Build(Skin.AtBottom(24, 36, 500, 64)),
            SwapButton.Build(Skin.AtBottom(548, 32, 128, 116), OnSkipButton),
            autoUltimateController.Build(Skin.AtBottomRight(24, 24, 600, 128)),
            actionAButton.Build(HudPart.ActionA, 502),
            actionBButton.Build(HudPart.ActionB, 358),
            passiveButton.Build(HudPart.Passive, 214),
            ultimateButton.Build(HudPart.Ultimate, 24),
            playerTurnIndicator.Build("ribbon", "BATTLE_YOUR_TURN"),
            opponentTurnIndicator.Build("ribbon-blue", "BATTLE_THEIR_TURN"),
        };
        course = new("Course", RectTransform.Fill(), above, new RoomForPortrait(battle, visibility, above))
        {
            speedButton.Build(Skin.AtRight(232, 16, 96, 92)),
            autoButton.Build(Skin.AtRight(128, 16, 96, 92)),
            pause,
        };
        // Lies with the other marks. DisplayAutoTargetOnUnit(null) in OnCreate hides it until an
        // enemy is chosen.
        markLayer.Add(autoTarget);
    }

    /// <summary>
    /// Adds this component to the new object, so owner and its rectangle can be used only after
    /// this call.
    /// </summary>
    public SceneObject Build() => new("Hud", canvas, group, this) { barLayer, markLayer, textLayer, bossLifeBarPosition, actions, course };
}
