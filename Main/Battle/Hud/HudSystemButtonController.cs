/*
 * Shows one of several layers on a button, depending on a mode. Build makes a layer for each speed
 * or for each state of auto battle, and SetDisplay activates the one whose name belongs to the
 * current mode. The press itself goes to the action given to the constructor, which has to call
 * SetDisplayMode or have it called if the look should change.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// <summary>
/// The values are indices into layerNames, so both must keep the same order. Fast_2 is 4, for
/// example, and finds "FastIconX2".
/// </summary>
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
public sealed class HudSystemButtonController(Action press, HudSystemButtonMode mode) : Component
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

    readonly Button button = new(press);

    public HudSystemButtonMode HudSystemButtonMode { get; private set; } = mode;

    /// <summary>
    /// Build uses this once to choose the set of layers. Later modes have to come from the same
    /// set, or no layer matches and the button shows none.
    /// </summary>
    bool IsSpeed => HudSystemButtonMode is HudSystemButtonMode.Fast_1 or HudSystemButtonMode.Fast_2 or HudSystemButtonMode.Fast_3;

    /// <summary>
    /// Changes the button but not its look. The greyed looks are modes of their own and are set
    /// through SetDisplayMode.
    /// </summary>
    public bool Interactable
    {
        set => button.interactable = value;
    }

    public void SetDisplayMode(HudSystemButtonMode shown)
    {
        HudSystemButtonMode = shown;
        SetDisplay();
    }

    /// <summary>
    /// The layers are built active, so without this they would lie on top of each other until the
    /// first change of mode.
    /// </summary>
    protected override void OnStart() => SetDisplay();

    public void SetDisplay()
    {
        foreach (var layer in owner.Children)
            layer.Active = layer.name == layerNames[(int)HudSystemButtonMode];
    }

    /// <summary>
    /// The alpha fades the sign but not the background, which is how the two disabled looks differ.
    /// The pieces let the pointer through to the button below.
    /// </summary>
    static SceneObject Sign(HudSystemButtonMode of, string look, float alpha = 1)
    {
        var sign = new Piece("sign-auto")
        {
            raycastTarget = false,
            preserveAspect = true,
            color = Color.White.WithAlpha(alpha),
        };
        return new(layerNames[(int)of], RectTransform.Fill(), new Piece(look) { raycastTarget = false })
        {
            new SceneObject("Sign", Skin.Middle(50, 50, 0, -3), sign),
        };
    }

    static SceneObject Speed(HudSystemButtonMode of, string text) =>
        new(layerNames[(int)of], RectTransform.Fill(), new Piece("button-blue") { raycastTarget = false })
        {
            Skin.Text(Skin.Words(text, 46), RectTransform.Fill(0, 0, 0, 8)),
        };

    public SceneObject Build(RectTransform rect) =>
        IsSpeed
            ? new(nameof(HudPart.Speed), rect, new Piece("button-blue"), button, this, new SpecificButtonSFX(SoundAssets.Sound("speed")))
            {
                Speed(HudSystemButtonMode.Fast_1, "x1"),
                Speed(HudSystemButtonMode.Fast_2, "x2"),
                Speed(HudSystemButtonMode.Fast_3, "x3"),
            }
            : new(nameof(HudPart.Auto), rect, new Piece("button-blue"), button, this, new GenericButtonSFX(GenericButtonSfxEnum.Select))
            {
                Sign(HudSystemButtonMode.Auto_Off, "button-blue"),
                Sign(HudSystemButtonMode.Auto_On, "button-honey"),
                Sign(HudSystemButtonMode.Auto_On_Disable, "button-off"),
                Sign(HudSystemButtonMode.Auto_Off_Disable, "button-off", 0.6f),
            };
}
