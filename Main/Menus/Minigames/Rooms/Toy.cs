using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.Menus.Minigames.Rooms;

/// Animates an object softly: it hops when touched, swings while it is dragged, and slides back when it was dropped in the wrong place.
sealed class Toy : Component, IPointerDown, IBeginDrag, IEndDrag
{
    const float stiffness = 170;
    const float damping = 8;
    const float gravity = 26;
    const float catchingUp = 11;
    const float far = 0.4f;

    /// The part that moves. The object itself keeps its exact position.
    public readonly SceneObject body = new("Body");

    /// Hangs, and swings instead of hopping.
    public bool hangs;
    public string voice = "poke";

    /// Heavier objects move less.
    public float weight = 1;

    /// Called by a touch.
    public Action? touched;

    /// Shines behind it while it is held.
    public Prop? halo;

    Vector2 place;
    Vector2 behind;
    Spring squash;
    Spring lean;
    Spring size;
    float height;
    float rising;
    bool isHeld;
    bool changesHands;

    public void Hop(float strength = 1)
    {
        strength /= weight;
        squash.speed -= 3.5f * strength;
        if (hangs)
            lean.speed += 160 * strength;
        else if (height == 0)
            rising = 3.6f * strength;
    }

    public void OnPointerDown(PointerEvent e)
    {
        Room.Hear(voice);
        Hop();
        touched?.Invoke();
    }

    public void OnBeginDrag(PointerEvent e) => isHeld = changesHands = true;

    public void OnEndDrag(PointerEvent e) => (isHeld, changesHands) = (false, true);

    protected override void OnEnable() => place = new(owner.position.X, owner.position.Y);

    protected override void OnAnimate()
    {
        var step = Math.Min(Clock.Step, 1 / 30f);
        if (step <= 0)
            return;
        var now = new Vector2(owner.position.X, owner.position.Y);
        var moved = now - place;
        place = now;
        if (changesHands)
        {
            // The object itself jumps to the pointer or back; only the body follows smoothly.
            behind -= moved;
            changesHands = false;
            if (!isHeld)
                Room.Hear(moved.Length() > far ? "drop-wrong" : "drop-right");
        }
        var way = behind * (1 - MathF.Exp(-catchingUp * step));
        behind -= way;
        lean.speed += (isHeld ? moved.X : way.X) * (hangs ? -90 : 70);
        rising -= height > 0 || rising > 0 ? gravity * step : 0;
        height += rising * step;
        if (height <= 0 && rising < 0)
        {
            squash.speed += 0.7f * rising;
            (height, rising) = (0, 0);
        }
        squash.Step(0, step);
        lean.Step(0, step);
        size.Step(isHeld ? 0.12f : 0, step);
        body.localPosition = new(behind + new Vector2(0, height), body.localPosition.Z);
        body.localRotation = Math.Clamp(lean.at, -35, 35);
        body.localScale = new Vector2(1 - 0.7f * squash.at, 1 + squash.at) * (1 + size.at);
        if (halo != null)
            halo.color = halo.color.WithAlpha(Math.Clamp(size.at * 7, 0, 0.8f));
    }

    struct Spring
    {
        public float at;
        public float speed;

        public void Step(float goal, float step)
        {
            speed += ((goal - at) * stiffness - speed * damping) * step;
            at += speed * step;
        }
    }
}

/// For heavy objects: a touch makes the things on them hop.
sealed class Jolt(params SceneObject[] things) : Component, IPointerDown
{
    public void OnPointerDown(PointerEvent e)
    {
        Room.Hear("poke");
        foreach (var thing in things)
            thing.Need<Toy>().Hop(0.7f);
    }
}
