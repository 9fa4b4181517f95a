/*
 * Builds three pieces of the battle display: buttons for speed and auto battle, the swap button,
 * and the ribbon that announces a turn. Each has a static Create that makes the scene objects and
 * hands out the component that steers them, both working on the same button, picture or group. The
 * mode button switches between ready-made children by name, while the ribbon is moved frame by
 * frame and switches itself off.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// <summary>
/// The order counts. Each value is an index into layerNames, and Create takes the values before
/// Pause for an auto button and the others for a speed button.
/// </summary>
public enum HudSystemButtonMode
{
    Auto_Off,
    Auto_On,
    Pause,
    Fast_1,
    Fast_2,
    Fast_3,
    /// <summary>
    /// Lies behind Pause, so an auto button is created with Auto_Off or Auto_On and gets the
    /// disabled modes later through SetDisplayMode.
    /// </summary>
    Auto_On_Disable,
    Auto_Off_Disable,
}

/// A button of the battle whose picture tells how things are: the speed, or whether the heroes decide for themselves.
public sealed class HudSystemButtonController : Component
{
    /// The child that each mode shows.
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
    HudSystemButtonMode displayMode;

    public bool Interactable
    {
        set => button.interactable = value;
    }

    public HudSystemButtonMode GetHudSystemButtonMode() => displayMode;

    public void SetDisplayMode(HudSystemButtonMode mode)
    {
        displayMode = mode;
        SetDisplay();
    }

    /// <summary>
    /// Create sets only the field, so the first mode becomes visible here.
    /// </summary>
    protected override void OnStart() => SetDisplay();

    /// <summary>
    /// Shows the one child named after the mode and hides its siblings: Fast_2 has the value 4, and
    /// layerNames[4] is "FastIconX2". A mode for which the button has no child hides them all and
    /// leaves the bare root.
    /// </summary>
    public void SetDisplay()
    {
        foreach (var layer in owner.Children)
            layer.SetActive(layer.name == layerNames[(int)displayMode]);
    }

    /// A blue button that turns honey while it is on.
    public static SceneObject Create(RectTransform rect, Action press, HudSystemButtonMode mode, out HudSystemButtonController controller)
    {
        var button = new Button(press);
        controller = new() { button = button, displayMode = mode };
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
        // The two disabled layers share look and sign; only the fainter sign, with an alpha of
        // 0.6, tells off from on.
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
        // Only the layers of the button's own family are made, so a speed button cannot show an
        // auto mode or the reverse.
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

/// Lets the next unit come first. It shows who that is.
public sealed class SwapButton : Component
{
    public required RoundImage unitImage;
    public required Appearing appearing;
    /// <summary>
    /// The last wish of ForceHidden. TmpHidden leaves it alone: after ForceHidden(true) and
    /// TmpHidden(false), TmpReset passes true again.
    /// </summary>
    bool resetValue;

    public void SetUnit(Unit unit)
    {
        // The face, which home has shown already: the page with the large cards would hold up a frame.
        if (unit.GetUnitConfig().GetUnitData()?.GetIcon() is { } icon && Assets.IsKnown(icon))
            Pieces.Get(icon.Key, found => (unitImage.sprite, unitImage.color) = (found, Color.White));
    }

    public void Show() => appearing.Show();

    public void Hide() => appearing.Hide();

    public void ForceHidden(bool hidden)
    {
        resetValue = hidden;
        appearing.KeepAway(hidden);
    }

    public void TmpHidden(bool hidden) => appearing.KeepAway(hidden);

    public void TmpReset() => appearing.KeepAway(resetValue);

    public static SceneObject Create(RectTransform rect, Action press, out SwapButton swap)
    {
        // The same picture goes to the component and into the tree; otherwise SetUnit would change
        // one that nobody sees.
        var face = new RoundImage { raycastTarget = false, color = Skin.Dusk };
        var appearing = new Appearing();
        swap = new() { unitImage = face, appearing = appearing };
        return new(
            nameof(HudPart.Swap),
            rect,
            new Piece("button-blue"),
            new Button(press),
            new GenericButtonSFX(GenericButtonSfxEnum.Select),
            appearing,
            swap
        )
        {
            new SceneObject("Frame", Skin.Middle(92, 92, -8, -10), new RoundImage { color = Skin.Honey, raycastTarget = false })
            {
                new SceneObject("Face", Skin.Middle(82, 82), face),
            },
            Skin.Art("sign-swap", RectTransform.At(Anchor.LowerRight, -4, 14, 50, 50)),
        };
    }
}

/// Tells whose turn begins: a ribbon that runs through.
public sealed class HudPlayerTurnElement : Component
{
    const float seconds = 1.1f;

    public required CanvasGroup group;
    /// <summary>
    /// Starts as run out, so that OnStart hides a ribbon that has not been played yet.
    /// </summary>
    float time = seconds;

    /// <summary>
    /// Sets the time back and places the ribbon at once, so its last position does not show before
    /// the next frame. A call during a run starts it over.
    /// </summary>
    public void Play()
    {
        time = 0;
        owner.SetActive(true);
        Show();
    }

    public void Stop() => owner.SetActive(false);

    protected override void OnStart()
    {
        // If Play came before the start, time is below the limit and the ribbon stays on.
        if (time >= seconds)
            Stop();
    }

    protected override void OnFrame()
    {
        time += Clock.Step;
        if (time >= seconds)
            Stop();
        else
            Show();
    }

    /// <summary>
    /// The first quarter of the time brings the ribbon in from the left, the last takes it out to
    /// the right, and between them it stands still at X = 0. At a share of 0.125, coming is 0.875,
    /// which gives an alpha of 0.875 and X = -32.5; at 0.875, leaving is 0.125 and X = 32.5.
    /// </summary>
    void Show()
    {
        var share = time / seconds;
        var (coming, leaving) = (Ease.OutCubic(Math.Min(1, share / 0.25f)), Ease.InCubic(Math.Max(0, (share - 0.75f) / 0.25f)));
        group.alpha = coming - leaving;
        owner.rect!.anchoredPosition = owner.rect.anchoredPosition with { X = (coming - 1 + leaving) * 260 };
    }

    /// <summary>
    /// The key names the scene object and is also handed to its text.
    /// </summary>
    public static SceneObject Create(string ribbon, string key, out HudPlayerTurnElement element)
    {
        var group = new CanvasGroup { blocksRaycasts = false };
        element = new() { group = group };
        return new(key, RectTransform.At(Anchor.UpperCenter, 0, -130, 620, 106), group, element)
        {
            Skin.Art(ribbon, RectTransform.Fill()),
            Skin.Text(Skin.Words("", 52), RectTransform.Fill(90, 90, 0, 22), key),
        };
    }
}
