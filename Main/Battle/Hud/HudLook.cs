/*
 * Puts the whole battle display together in code and hands its parts to one Hud. Create first
 * makes the layers, the controls and the row of system buttons, collecting their components
 * through out parameters, and then fills the Hud with them and with functions that make bars,
 * icons and texts on demand. Skill builds one of the four skill buttons, with all its marks
 * hidden, and connects them to a HudPlayerActionbutton. Because parts refer to objects that are
 * created after them, several callbacks read a local variable only when they are called.
 */
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// Builds the display of a battle: at the left the gauge, at the right the skills, above them the buttons of the battle.
static class HudLook
{
    static readonly Color burn = Color.Hex("#FF9A4A");
    static readonly Color poison = Color.Hex("#C58BFF");
    static readonly Color heal = Color.Hex("#8EDD7C");
    static readonly Color bad = Color.Hex("#FF9DB6");

    public static SceneObject Create()
    {
        SceneObject bars = new("Bars", RectTransform.Fill()),
            marks = new("Marks", RectTransform.Fill()),
            texts = new("Texts", RectTransform.Fill()),
            boss = new("BossLifeBar", RectTransform.At(Anchor.UpperCenter, 0, -54, 520, 40));
        // The buttons need the Hud and the Hud needs the buttons. The lambdas capture this
        // variable, not its value, so they work as long as none is called before the Hud is
        // assigned below.
        Hud hud = null!;
        var pause = Skin.Button("", Tone.Blue, () => hud.OnPauseButton(), Skin.AtRight(24, 16, 96, 92), 36, "sign-pause");
        // Named after its HudPart, because the highlights of a forced action are looked up by
        // name.
        pause.name = nameof(HudPart.Pause);
        // Made ahead of their objects, because RoomForPortrait below needs a reference to both.
        CanvasGroup actions = new();
        Canvas course = new();
        // The skill buttons line up from the right edge: the ultimate takes 24 to 192, the passive
        // starts at 214, ActionB at 358, and ActionA ends at 502 + 128 = 630. The choice for the
        // auto ultimate takes 24 to 624, the same corner, so the two are not meant to be seen
        // together.
        var controls = new SceneObject("Controls", RectTransform.Fill(), actions)
        {
            HudUltimateSkillBar.Create(Skin.AtBottom(24, 36, 500, 64), out var gauge),
            SwapButton.Create(Skin.AtBottom(548, 32, 128, 116), () => hud.OnSkipButton(), out var swap),
            HudAutoUltimateController.Create(Skin.AtBottomRight(24, 24, 600, 128), out var autoUltimate),
            Skill(HudPart.ActionA, "skill-attack", SkillType.ActionA, 502, 128, out var actionA),
            Skill(HudPart.ActionB, "skill-support", SkillType.ActionB, 358, 128, out var actionB),
            Skill(
                HudPart.Passive,
                "skill-passive",
                SkillType.Passive1 | SkillType.Passive2 | SkillType.PassiveFamily,
                214,
                128,
                out var passive
            ),
            Skill(HudPart.Ultimate, "skill-ultimate", SkillType.Ultimate, 24, 168, out var ultimate),
            HudPlayerTurnElement.Create("ribbon", "BATTLE_YOUR_TURN", out var yourTurn),
            HudPlayerTurnElement.Create("ribbon-blue", "BATTLE_THEIR_TURN", out var theirTurn),
        };
        // Has a canvas of its own, apart from the group of the controls, so that RoomForPortrait
        // can handle the two separately. It gets the cinematic as a function, since there is no
        // Hud to ask yet.
        var above = new SceneObject(
            "Course",
            RectTransform.Fill(),
            course,
            new RoomForPortrait
            {
                actions = actions,
                course = course,
                cinematic = () => hud.Battle.ultimateSkillCinematicController,
            }
        )
        {
            HudSystemButtonController.Create(
                Skin.AtRight(232, 16, 96, 92),
                () => hud.OnSpeedButton(),
                HudSystemButtonMode.Fast_1,
                out var speed
            ),
            HudSystemButtonController.Create(
                Skin.AtRight(128, 16, 96, 92),
                () => hud.OnAutoBattleButton(),
                HudSystemButtonMode.Auto_Off,
                out var auto
            ),
            pause,
        };
        // Anchored at the lower left like the action icons, so that a place on the display can be
        // used directly as its position. There is one such mark, which the Hud receives as well as
        // the layer.
        var autoTarget = Skin.Art(
            "target-plain",
            new RectTransform
            {
                anchorMin = default,
                anchorMax = default,
                sizeDelta = new(84, 84),
            }
        );
        marks.Add(autoTarget);
        // The templates are functions, so each call makes a new object and no two units share one.
        // The list for opponents holds the ordinary bar at index 0 and the one for a boss at index
        // 1.
        hud = new()
        {
            ultimateSkillBar = gauge,
            playerLifeBarTemplate = () => HudLifeBar.Create("ally"),
            opponentLifeBarTemplates = [() => HudLifeBar.Create("foe"), () => HudLifeBar.Create("foe", isBoss: true)],
            bottomSelectorTemplate = HudUnitSelectedIndicator.Create,
            actionIconTemplate = HudActionIcon.Create,
            damageTextTemplate = () =>
                HudUnitText.Create(
                    "",
                    new(0, 54, Skin.Honey),
                    new(400, 66, Skin.Honey),
                    new(1000, 80, Skin.Honey),
                    new(4000, 96, Skin.Ember)
                ),
            poisonTextTemplate = () => HudUnitText.Create("", new HudUnitTextDamageFont(0, 54, poison)),
            burnTextTemplate = () => HudUnitText.Create("", new HudUnitTextDamageFont(0, 54, burn)),
            healTextTemplate = () => HudUnitText.Create("+", new HudUnitTextDamageFont(0, 54, heal)),
            skillTextTemplate = () => HudUnitText.Create("", new(0, 40, Skin.Cream), new(int.MaxValue, 40, bad)),
            tutorialArrow = () => Skin.Art("turn-arrow", Skin.Middle(88, 88)),
            bossLifeBarPosition = boss,
            barLayer = bars,
            markLayer = marks,
            textLayer = texts,
            playerTurnIndicator = yourTurn,
            opponentTurnIndicator = theirTurn,
            actionAButton = actionA,
            actionBButton = actionB,
            passiveButton = passive,
            ultimateButton = ultimate,
            SwapButton = swap,
            autoUltimateController = autoUltimate,
            autoTarget = autoTarget,
            autoButton = auto,
            speedButton = speed,
            pauseButton = pause.Need<Button>(),
        };
        // Later children cover earlier ones, so the controls and system buttons stay in front of
        // the bars, marks and texts of the units.
        return new("Hud", new Canvas(), new CanvasGroup(), hud) { bars, marks, texts, boss, controls, above };
    }

    /// <summary>
    /// Builds one skill button whose inner parts all scale with size. The caller gets the component
    /// that runs it through action, while the returned object still has to be added to the display.
    /// </summary>
    static SceneObject Skill(HudPart part, string frame, SkillType type, float fromRight, float size, out HudPlayerActionbutton action)
    {
        var (picture, outer, appearing) = (
            new Piece("") { raycastTarget = false, preserveAspect = true },
            new Piece(frame),
            new Appearing()
        );
        var turns = Skin.Words("", size * 0.5f);
        // Leaves out the rim of the frame, so that the shade covers only the inside: a size of 128
        // gives an inset of 14.72 and an inner width of 98.56.
        float inset = size * 0.115f,
            inner = size - 2 * inset;
        // Cover hangs from its upper edge and clips the shade, which keeps its full size. A
        // smaller height therefore cuts the shade off from below instead of squashing it.
        SceneObject chosen = Skin.Art("skill-chosen", RectTransform.Fill(-12, -12, -12, -12)),
            mask =
                new(
                    "Cover",
                    new RectTransform
                    {
                        anchorMin = new(0.5f, 1),
                        anchorMax = new(0.5f, 1),
                        pivot = new(0.5f, 1),
                        anchoredPosition = new(0, -inset),
                        sizeDelta = new(inner, inner),
                    },
                    new RectMask()
                )
                {
                    new SceneObject(
                        "Shade",
                        new RectTransform
                        {
                            anchorMin = new(0.5f, 1),
                            anchorMax = new(0.5f, 1),
                            pivot = new(0.5f, 1),
                            sizeDelta = new(inner, inner),
                        },
                        new Piece("skill-shade") { raycastTarget = false }
                    ),
                },
            locked = Skin.Art("sign-lock", Skin.Middle(size * 0.48f, size * 0.48f)),
            none = Skin.Art("sign-lock", Skin.Middle(size * 0.4f, size * 0.4f)),
            glow =
                new(
                    "Ready",
                    Skin.Middle(size * 1.7f, size * 1.7f),
                    new Piece("glow") { raycastTarget = false, color = Skin.Honey.WithAlpha(0.75f) }
                ),
            cause = HudSkillIcon.Create(size * 0.36f, out var causeIcon);
        // The marks for each state start hidden, so that a new button shows none of them before
        // its state is known.
        foreach (var hidden in (ReadOnlySpan<SceneObject>)[chosen, mask, locked, none, glow, cause])
            hidden.SetActive(false);
        // Both anchors lie on the upper right corner, and the position then moves the sign 8
        // inwards from each edge.
        cause.rect!.anchorMin = cause.rect.anchorMax = new(1, 1);
        cause.rect.anchoredPosition = new(-8, -8);
        // A lambda cannot capture an out parameter, so the press goes through this local variable,
        // which is set right after the button is made.
        HudPlayerActionbutton made = null!;
        var button = new Button(() => made.OnClick());
        // The skill type decides which skill the button stands for; the passive one combines three
        // types. Only the ultimate receives the glow in ultimateFxNodes. For the others the list
        // is empty, and their glow stays hidden.
        action = made = new()
        {
            skillImage = picture,
            outerImage = outer,
            coolDownMask = mask.rect!,
            coolDownText = turns,
            selectedNode = chosen,
            lockNode = locked,
            noSkillNode = none,
            appearing = appearing,
            lockingSkillIcon = causeIcon,
            skillType = type,
            ultimateFxNodes = type == SkillType.Ultimate ? [glow] : [],
        };
        // The larger ultimate sits lower, so that the buttons are nearly in line: its middle is at
        // 8 + 84 = 92, that of the others at 24 + 64 = 88. The glow is 1.7 times the size of the
        // button, so it comes first and shines out from behind the frame, while the mark for the
        // chosen skill comes last and lies on top.
        return new(part.ToString(), Skin.AtBottomRight(fromRight, type == SkillType.Ultimate ? 8 : 24, size, size), appearing)
        {
            glow,
            new SceneObject("Frame", RectTransform.Fill(), outer, button, made)
            {
                new SceneObject("Picture", Skin.Middle(size * 0.62f, size * 0.62f), picture),
                mask,
                new SceneObject("Turns", RectTransform.Fill(0, 0, 0, 4), turns),
                locked,
                none,
                cause,
            },
            chosen,
        };
    }
}
