using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.Menus.Minigames.Rooms;

/// Makes a thing soft. It gives way to a touch and hops, swings behind whoever carries it, and slides home when it was dropped in the wrong place.
sealed class Toy : Component, IPointerDown, IBeginDrag, IEndDrag
{
    const float stiffness = 170;
    const float damping = 8;
    const float gravity = 26;
    const float catchingUp = 11;
    const float far = 0.4f;

    /// What moves. The object itself stands where it belongs.
    public readonly SceneObject body = new("Body");

    /// Swings from its place instead of hopping on it.
    public bool hangs;
    public string voice = "poke";

    /// Whoever is large gives way less.
    public float weight = 1;

    /// Something more that a touch does.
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
            // It is at the finger, or at home, at once; the eye sees it get there.
            behind -= moved;
            changesHands = false;
            if (!isHeld && moved.Length() > far)
                Room.Hear("drop-wrong");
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

/// Something too heavy to hop itself: whatever stands or hangs on it does.
sealed class Jolt(params SceneObject[] things) : Component, IPointerDown
{
    public void OnPointerDown(PointerEvent e)
    {
        Room.Hear("poke");
        foreach (var thing in things)
            thing.Need<Toy>().Hop(0.7f);
    }
}
