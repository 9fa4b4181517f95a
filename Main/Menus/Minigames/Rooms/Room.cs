using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Minigames.Rooms;

/// Builds the rooms of the little games. A room is a picture of 1600 by 900 that is always fully visible. Places in it are pixels from its
/// upper left corner. Later objects lie before earlier ones.
static class Room
{
    /// All pictures and figures are there.
    public static bool IsReady => !Pieces.AreComing && World.All<LoadedSkeleton>().TrueForAll(f => f.IsThere);

    /// How dark it gets beside the picture.
    public const float Indoors = 0.72f;
    public const float Outdoors = 0.16f;

    public static IEnumerable<SceneObject> Create(float dusk, params ReadOnlySpan<SceneObject> things)
    {
        var room = new SceneObject("Room");
        foreach (var thing in things)
        {
            thing.localPosition = thing.localPosition with { Z = -0.1f * room.Children.Count };
            room.Add(thing);
        }
        return
        [
            new("RoomCamera", new Camera { isMain = true, background = Skin.Night }, new WholePicture()),
            room,
            new("Dark", new Canvas { sortingOrder = -1 }) { new SceneObject("Nightfall", RectTransform.Fill(), new Nightfall(dusk)) },
        ];
    }

    /// Keeps the whole picture visible in windows of any shape.
    sealed class WholePicture : Component
    {
        protected override void OnAfterAnimation()
        {
            var camera = owner.Need<Camera>();
            camera.size = 4.5f * Math.Max(1, 16 / 9f / camera.Aspect);
        }
    }

    public static Vector3 At(float x, float y) => new((x - 800) / 100, (450 - y) / 100, 0);

    /// A place relative to the parent.
    public static Vector3 Off(float x, float y) => new(x / 100, -y / 100, 0);

    public static SceneObject Put(this SceneObject thing, Vector3 place)
    {
        thing.localPosition = place;
        return thing;
    }

    public static SceneObject Turned(this SceneObject thing, float clockwise)
    {
        thing.localRotation = -clockwise;
        return thing;
    }

    /// Mirrored, so that figures look to the left.
    public static SceneObject Mirrored(this SceneObject thing)
    {
        thing.localScale = new(-1, 1);
        return thing;
    }

    /// The background. Mirrored copies continue it where the window is wider or higher.
    /// Those above and below are <paramref name="stretch"/> times as high, so that things near the edge are not seen twice.
    public static SceneObject Ground(string piece, float stretch = 1)
    {
        var ground = Art(piece, 0, At(800, 900));
        foreach (
            var (x, y, mirrored) in ((float, float, Vector2)[])
                [(-16, 0, new(-1, 1)), (16, 0, new(-1, 1)), (0, 9 + 9 * stretch, new(1, -stretch)), (0, 0, new(1, -stretch))]
        )
            ground.Add(new SceneObject("Beside", new Prop(piece)) { localPosition = new(x, y, 0.01f), localScale = mirrored });
        return ground;
    }

    public static SceneObject Art(string piece, float width, Vector3 place) => new SceneObject(piece, new Prop(piece, width)).Put(place);

    /// A figure that stands at its position. The parts in <paramref name="without"/>, by default what it holds, are hidden.
    public static SceneObject Actor(string figure, float size, string? mood = null, string without = "itemNear", bool hasShadow = true)
    {
        var loaded = new LoadedSkeleton("figures/" + figure)
        {
            whenThere = body =>
            {
                (body.mood, body.hasShadow) = (mood, hasShadow);
                foreach (var part in without.Split(' '))
                    body.SetSlotColor(part, Color.Clear);
            },
        };
        loaded.Play("Idle", true);
        return new(figure, new SkeletonRenderer { scale = 0.01f * size }, loaded);
    }

    /// The area in which an object is touched: larger than its picture, to suit a thumb.
    public static BoxShape Touch(float width, float height, float middle = 0, bool isOn = true)
    {
        const float thumb = 25;
        return new()
        {
            size = new Vector2(width + 2 * thumb, height + 2 * thumb) / 100,
            offset = new(0, (middle == 0 ? height / 2 : middle) / 100),
            Enabled = isOn,
        };
    }

    /// An object that reacts softly to touches.
    public static SceneObject Toy(string name, Vector3 place, SceneObject look, Toy toy, params ReadOnlySpan<Component?> more)
    {
        toy.body.Add(look);
        return new SceneObject(name, [toy, .. more]) { toy.body }.Put(place);
    }

    /// An object that can be dragged away, and disappears when its action is done. Its picture is square, unless a height is given.
    public static SceneObject Thing(string name, Vector3 place, string piece, float width, bool isFree = true, float height = 0)
    {
        var halo = Prop.Light("#FFC94A", Math.Max(320, 2 * width), 0);
        var thing = Toy(
            name,
            place,
            Art(piece, width, default),
            new() { voice = "grab", halo = halo },
            new MinigameDragDropSprite { itemDisapearOnValidation = true },
            Touch(width, height > 0 ? height : width, 0, isFree)
        );
        // Behind the object while it is lifted.
        thing.Children[0].Add(new SceneObject("Halo", halo).Put(Off(0, -width * 0.4f) with { Z = 0.01f }));
        return thing;
    }

    /// A dropped object flies to a point of the world and disappears.
    public static void Swallow(Component who, SceneObject thing, string piece, float width, Vector2 mouth)
    {
        var from = new Vector2(thing.position.X, thing.position.Y);
        var morsel = new SceneObject(piece, new Prop(piece, width) { sortingOrder = 1 });
        who.owner.Parent!.Add(morsel);
        _ = new Tween(who, 0, 1, 0.24f, share =>
        {
            morsel.position = new(Vector2.Lerp(from, mouth, share), who.owner.position.Z);
            morsel.localScale = new(1 - 0.7f * share);
        }) { ease = Ease.InSine, completed = morsel.Destroy };
    }

    /// A state machine in which each trigger leads to the state of its name, from any state. Events of its clips are sounds.
    public static Animator Acts(params ReadOnlySpan<AnimatorState> states)
    {
        AnimatorState[] all = [new("Rest"), .. states];
        var machine = new Animator
        {
            controller = new() { states = all, fromAny = [.. all.Select(s => new Transition(s.Name, Condition.Trigger(s.Name)))] },
        };
        machine.Event += e => Hear(e.name);
        return machine;
    }

    public static AnimatorState Act(string name, float length, string sound, params Action<float>[] tracks) =>
        new(name, new(name, length) { tracks = tracks, events = sound.Length > 0 ? [new(sound, 0)] : [] });

    /// A state that calls an action when it begins.
    public static AnimatorState Act(string name, Action begin) => new(name) { behaviours = [() => new Beginning(begin)] };

    /// A state machine that finishes each state before the next trigger: set twice, a trigger acts twice.
    public static Animator Habits(params ReadOnlySpan<(string Name, float Length, Action Begin)> habits)
    {
        var rest = new AnimatorState("Rest");
        List<AnimatorState> all = [rest];
        foreach (var (name, length, begin) in habits)
        {
            rest.ways = [.. rest.ways, new(name, Condition.Trigger(name))];
            all.Add(new(name, new(name, length)) { behaviours = [() => new Beginning(begin)], ways = [Transition.AtEnd("Rest")] });
        }
        return new() { controller = new() { states = [.. all] } };
    }

    sealed class Beginning(Action begin) : StateBehaviour
    {
        public override void OnEnter(Animator animator, StateInfo state) => begin();
    }

    public static void Hear(string sound) => SoundManager.instance.PlayMenuSound(BattleSounds.Of(sound));

    public static T On<T>(SceneObject thing)
        where T : class => thing.GetBelow<T>(inactive: true)!;
}
