/*
 * Holds what can be moved in a film, the camera and the actors, as numbers under letters. Tweens
 * write these numbers, and Show turns them into position, size and colour. x and y are pixels of a
 * 1600 by 900 picture with y downwards; 100 of them are one world unit, and the world's origin is
 * the middle. Actors also read the camera's place for their parallax. FilmActor.Create gives an
 * actor words, a figure or a picture, and each way sets the colour action that Show calls.
 */
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Story;

/// Has the values that the moves of a cinematic can change, by the letters of <see cref="FilmMove.Values"/>.
abstract class Filmed : Component
{
    readonly float[] values = new float[FilmMove.Values.Length];

    public float this[char letter]
    {
        // A letter that is not in FilmMove.Values gives index -1 and throws.
        get => values[FilmMove.Values.IndexOf(letter)];
        set => values[FilmMove.Values.IndexOf(letter)] = value;
    }

    protected abstract void Show();

    protected override void OnAfterAnimation() => Show();
}

/// Shows a picture of 1600 by 900, or a part of it.
sealed class FilmCamera : Filmed
{
    public FilmCamera()
    {
        this['x'] = 800;
        this['y'] = 450;
        this['s'] = 1;
    }

    /// The distance from the middle of the picture, in world units.
    public Vector2 Place => new((this['x'] - 800) / 100, (450 - this['y']) / 100);

    /// How much wider the window is than the picture.
    public float Spread => Math.Max(1, Get<Camera>()!.Aspect * 9 / 16);

    protected override void Show()
    {
        var camera = Get<Camera>()!;
        // Half the visible height: 4.5 units at 16:9. A 4:3 window gets 6, so that the full width
        // of 16 units still fits. An s of 2 halves it, and s must not reach 0.
        camera.size = 4.5f * Math.Max(1, 16 / 9f / camera.Aspect) / this['s'];
        owner.localPosition = new(Place, 0);
    }
}

/// A thing or figure in a cinematic. Distant things move less when the camera moves.
sealed class FilmActor(FilmThing thing, Vector2 place) : Filmed
{
    public required FilmCamera camera;
    public required float depth;

    LoadedSkeleton? figure;

    /// Sets the colour of the picture, figure or text.
    Action<Color>? colour;

    /// <summary>
    /// Words and pictures have no figure and count as there; the stage waits for pictures through
    /// Pieces.
    /// </summary>
    public bool IsThere => figure?.IsThere != false;

    protected override void OnCreate()
    {
        this['x'] = place.X;
        this['y'] = place.Y;
        this['r'] = thing.turn;
        this['s'] = this['w'] = this['h'] = this['a'] = 1;
        // Comes after the defaults, so that the film's own start values win.
        foreach (var (value, start) in FilmMove.Start(thing.starts).goals)
            this[value] = start;
        Show();
    }

    protected override void Show()
    {
        // With move 1 the thing stays put in the world, with 0 it travels along with the camera.
        // For 0.25 and a camera at x 1000, which is 2 units off, it follows by 1.5 and seems to
        // shift by only 0.5.
        var left = (1 - thing.move) * camera.Place;
        owner.localPosition = new((this['x'] - 800) / 100 + left.X, (450 - this['y']) / 100 + left.Y, depth);
        owner.localRotation = -this['r'] - (float)(thing.spin * Clock.Now % 360);
        float width = this['s'] * this['w'] * (thing.fills ? camera.Spread : 1),
            height = this['s'] * this['h'];
        owner.localScale = new(thing.size < 0 ? -width : width, thing.upside ? -height : height);
        // An ease that overshoots can push a out of range, hence the clamp.
        colour?.Invoke(thing.color.WithAlpha(thing.color.A * Math.Clamp(this['a'], 0, 1)));
    }

    public void Play(string clip, string face)
    {
        if (face.Length > 0 && Get<SkeletonRenderer>()?.Skeleton is { } skeleton)
            skeleton.mood = face;
        if (clip.Length > 0)
            figure?.Play(clip, clip.StartsWith("Idle") || clip is "Ready" or "Run" or "Lie");
    }

    public static SceneObject Create(string name, FilmThing thing, FilmActor actor)
    {
        var made = new SceneObject(name, actor);
        if (thing.words.Length > 0)
            actor.Write(made);
        else if (thing.IsFigure)
            actor.Dress(made);
        else
            actor.Paint(made);
        return made;
    }

    /// <summary>
    /// The sign only means mirrored, which Show applies through the scale.
    /// </summary>
    float Size => Math.Abs(thing.size);

    void Write(SceneObject made)
    {
        var words = new Label(TextProvider.GetText(thing.words), Size) { wrap = false, horizontal = HorizontalAlignment.Center };
        colour = color => words.color = color;
        made.Add(
            new SceneObject(
                "Words",
                new Canvas { mode = CanvasMode.World, takesPresses = false },
                RectTransform.At(0, 0, 800, Size * 1.3f),
                words
            )
            {
                // Brings the 800 units of the text box to 8 world units, half the width of the
                // picture.
                localScale = new(0.01f),
            }
        );
    }

    void Paint(SceneObject made)
    {
        var picture = new FilmPicture
        {
            height = Size,
            isPaper = thing.paper,
            glows = thing.glows,
            spins = thing.spin != 0,
            isVeil = thing.art.Length == 0,
        };
        Pieces.Get(thing.art, made, found => picture.sprite = found);
        colour = color => picture.color = color;
        made.Add(picture);
    }

    void Dress(SceneObject made)
    {
        var body = new SkeletonRenderer { scale = 0.01f * Size };
        colour = color => body.color = color;
        // Added ahead of the body, so that it is drawn behind.
        if (thing.paper)
            made.Add(new PaperEdge { figure = body });
        made.Add(body);
        figure = made.Add(
            new LoadedSkeleton(thing.art)
            {
                whenThere = skeleton =>
                {
                    // Paper has a shadow of its own in Paper.Layers.
                    skeleton.hasShadow = !thing.paper && !thing.upside;
                    skeleton.mood = thing.face.Length > 0 ? thing.face : null;
                },
            }
        );
        figure.Play(thing.clip, true);
    }
}
