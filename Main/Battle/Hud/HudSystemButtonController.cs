using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

public enum HudSystemButtonMode
{
    Auto_Off,
    Auto_On,
    Pause,
    Fast_1,
    Fast_2,
    Fast_3,
    Auto_On_Disable,
    Auto_Off_Disable,
}

/// A button whose icon shows the current mode, such as the speed or auto battle.
public sealed class HudSystemButtonController : Component
{
    /// The child object for each mode.
    static readonly string[] layerNames =
    [
        "Text",
        "AutoOn",
        "PauseIcon",
        "FastIcon",
        "FastIconX2",
        "FastIconX3",
        "AutoOnDisable",
        "AutoOffDisable",
    ];

    public required Button button;

    public HudSystemButtonMode HudSystemButtonMode { get; private set; }

    public bool Interactable
    {
        set => button.interactable = value;
    }

    public void SetDisplayMode(HudSystemButtonMode mode)
    {
        HudSystemButtonMode = mode;
        SetDisplay();
    }

    protected override void OnStart() => SetDisplay();

    public void SetDisplay()
    {
        foreach (var layer in owner.Children)
            layer.SetActive(layer.name == layerNames[(int)HudSystemButtonMode]);
    }

    /// A blue button that becomes yellow while it is on.
    public static SceneObject Create(RectTransform rect, Action press, HudSystemButtonMode mode, out HudSystemButtonController controller)
    {
        var button = new Button(press);
        controller = new() { button = button, HudSystemButtonMode = mode };
        var root = new SceneObject(
            (mode < HudSystemButtonMode.Pause ? HudPart.Auto : HudPart.Speed).ToString(),
            rect,
            new Piece("button-blue"),
            button,
            controller,
            mode < HudSystemButtonMode.Pause
                ? new GenericButtonSFX(GenericButtonSfxEnum.Select)
                : new SpecificButtonSFX(SoundAssets.Sound("speed"))
        );
        SceneObject Sign(HudSystemButtonMode of, string look, string sign, float alpha = 1) =>
            new(layerNames[(int)of], RectTransform.Fill(), new Piece(look) { raycastTarget = false })
            {
                new SceneObject(
                    "Sign",
                    Skin.Middle(50, 50, 0, -3),
                    new Piece(sign)
                    {
                        raycastTarget = false,
                        preserveAspect = true,
                        color = Color.White.WithAlpha(alpha),
                    }
                ),
            };
        SceneObject Speed(HudSystemButtonMode of, string text, string look) =>
            new(layerNames[(int)of], RectTransform.Fill(), new Piece(look) { raycastTarget = false })
            {
                Skin.Text(Skin.Words(text, 46), RectTransform.Fill(0, 0, 0, 8)),
            };
        foreach (
            var layer in mode < HudSystemButtonMode.Pause
                ?
                [
                    Sign(HudSystemButtonMode.Auto_Off, "button-blue", "sign-auto"),
                    Sign(HudSystemButtonMode.Auto_On, "button-honey", "sign-auto"),
                    Sign(HudSystemButtonMode.Auto_On_Disable, "button-off", "sign-auto"),
                    Sign(HudSystemButtonMode.Auto_Off_Disable, "button-off", "sign-auto", 0.6f),
                ]
                : (SceneObject[])
                    [
                        Speed(HudSystemButtonMode.Fast_1, "x1", "button-blue"),
                        Speed(HudSystemButtonMode.Fast_2, "x2", "button-blue"),
                        Speed(HudSystemButtonMode.Fast_3, "x3", "button-blue"),
                    ]
        )
            root.Add(layer);
        return root;
    }
}
