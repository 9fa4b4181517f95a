using System.Numerics;

namespace Tarnwick.Engine;

/// The base of buttons, switches, sliders and text fields: on or off, hover and pressed looks, and keyboard focus.
public abstract class Control : Component, INeedsRect, IPointerDown, IPointerUp, IPointerEnter, IPointerExit
{
    const float PressedSize = 0.96f;
    const float PressSeconds = 0.06f;
    const float ReleaseSeconds = 0.16f;
    const float ShakeWay = 6;
    const float ShakeSeconds = 0.18f;

    static readonly List<Control> all = [];
    bool hovered;
    bool pressed;
    bool looked;
    int seenGroups;
    float size = 1;
    float sizeFrom = 1;
    float sizeTime = float.MaxValue;
    float shakeTime = float.MaxValue;

    /// The graphic that changes with the state. By default the one on this object.
    public Graphic? graphic;

    public Sprite? hoverSprite;
    public Sprite? pressedSprite;
    public Sprite? offSprite;

    /// Whether the control shrinks a little while it is pressed.
    public bool isSoft = true;

    /// A lesser choice beside others, such as "Do not ask again". The keyboard focus begins elsewhere, and goes sideways to others first.
    public bool isAside;

    /// Raised by a press on a disabled control, which also shakes. Listeners can explain why it is disabled.
    public readonly Listeners onRefused = new();

    /// Called for each control that refuses a press, before <see cref="onRefused"/>: for the common sound.
    public static Action? Refusing { get; set; }

    internal static IReadOnlyList<Control> All => all;

    public bool interactable
    {
        get;
        set
        {
            field = value;
            if (IsActiveAndEnabled)
                ShowState();
        }
    } = true;

    /// Whether it reacts at the moment: the control itself, its component and all groups above are enabled.
    public bool IsInteractable => interactable && IsActiveAndEnabled && CanvasGroup.LetsWork(owner);

    public bool IsPressed => pressed;

    protected override void OnEnable()
    {
        graphic ??= Get<Graphic>();
        all.Add(this);
        looked = false;
    }

    protected override void OnDisable()
    {
        all.Remove(this);
        Focus.Forget(this);
        hovered = pressed = false;
        size = 1;
        sizeTime = float.MaxValue;
        shakeTime = float.MaxValue;
        SetGesture(Matrix3x2.Identity);
    }

    public virtual void OnPointerDown(PointerEvent e)
    {
        if (!IsInteractable)
            return;
        pressed = true;
        Resize();
        ShowState();
    }

    public virtual void OnPointerUp(PointerEvent e)
    {
        if (!pressed)
            return;
        pressed = false;
        Resize();
        ShowState();
    }

    public virtual void OnPointerEnter(PointerEvent e)
    {
        hovered = true;
        ShowState();
    }

    public virtual void OnPointerExit(PointerEvent e)
    {
        hovered = false;
        ShowState();
    }

    /// Set while the control stands for something behind the interface, such as a figure in the world. Keys then reach it wherever the
    /// interface does not cover it, although there is nothing to press.
    public virtual bool IsBehindInterface => false;

    /// Whether the control uses the keys for text, so that they do not move the focus.
    internal virtual bool TakesKeys => false;

    /// Runs before anything else in the frame handles the keys.
    internal virtual void OnKeys() { }

    /// The control got or lost the keyboard focus.
    protected internal virtual void OnChosen(bool chosen) { }

    /// Enter or the space bar on the focused control.
    public virtual void OnSubmit() { }

    /// An arrow key on the focused control; true keeps the focus here.
    public virtual bool OnArrow(Vector2 direction) => false;

    /// Shakes the control and calls <see cref="onRefused"/>. Within a disabled group, which is usually only waiting for something, nothing
    /// happens.
    protected void Refuse()
    {
        if (interactable || !CanvasGroup.LetsWork(owner))
            return;
        shakeTime = 0;
        Refusing?.Invoke();
        onRefused.Invoke();
    }

    /// Animates a press that came from the keyboard.
    protected void Nudge()
    {
        size = PressedSize;
        Resize();
    }

    void Resize()
    {
        if (!isSoft)
            return;
        (sizeFrom, sizeTime) = (size, 0);
    }

    protected void ShowState()
    {
        (looked, seenGroups) = (true, CanvasGroup.Changes);
        if (!graphic.IsAlive())
            return;
        if (graphic is Image image && (hoverSprite ?? pressedSprite ?? offSprite) != null)
            image.overrideSprite =
                !IsInteractable ? offSprite
                : pressed ? pressedSprite
                : hovered ? hoverSprite
                : null;
    }

    protected override void OnFrame()
    {
        if (!looked || seenGroups != CanvasGroup.Changes)
            ShowState();
        if (sizeTime > ReleaseSeconds && shakeTime > ShakeSeconds)
            return;
        // Real time, because controls also react while the game is paused.
        sizeTime += Clock.UnscaledStep;
        shakeTime += Clock.UnscaledStep;
        size = pressed
            ? sizeFrom + (PressedSize - sizeFrom) * Math.Min(1, sizeTime / PressSeconds)
            : sizeFrom + (1 - sizeFrom) * BackOut(Math.Min(1, sizeTime / ReleaseSeconds));
        var shake =
            shakeTime < ShakeSeconds ? MathF.Sin(shakeTime / ShakeSeconds * MathF.Tau * 2) * ShakeWay * (1 - shakeTime / ShakeSeconds) : 0;
        SetGesture(
            size == 1 && shake == 0
                ? Matrix3x2.Identity
                : Matrix3x2.CreateScale(size, owner.rect!.Area.Center) * Matrix3x2.CreateTranslation(shake, 0)
        );
    }

    void SetGesture(Matrix3x2 value)
    {
        if (owner.rect is not { } rect || rect.gesture == value)
            return;
        rect.gesture = value;
        owner.MarkMoved();
    }

    /// Overshoots a little before it comes to rest.
    static float BackOut(float share)
    {
        const float over = 1.70158f;
        share--;
        return 1 + share * share * ((over + 1) * share + over);
    }
}
