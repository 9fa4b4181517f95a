/*
 * Gives each interface test a fresh world and checks afterwards that it logged as many errors as
 * it announced. The test framework creates a new instance for each test, so the constructor runs
 * before it and Dispose after it. The static helpers build boxes, fetch the draw list and compare
 * areas.
 */
using System.Numerics;
using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Engine;

/// What all tests of the interface need: a canvas of 1600 × 900 units on a screen of the same size, and a robot in front of it.
public abstract class InterfaceTests : IDisposable
{
    protected readonly Robot player = new();
    protected readonly SceneObject canvas;
    readonly List<string> errors = [];

    protected InterfaceTests()
    {
        World.Reset();
        Screen.Resize(1600, 900);
        Log.Written += Note;
        canvas = new("Canvas", new Canvas());
        Scenes.Active.Add(canvas);
    }

    public void Dispose()
    {
        // Detached first, so that errors logged during the reset are not counted. The check comes
        // last because a failure throws and would skip the cleanup.
        Log.Written -= Note;
        World.Reset();
        Assert.Equal(ExpectedErrors, errors.Count);
        GC.SuppressFinalize(this);
    }

    protected int ExpectedErrors { get; set; }

    void Note(LogLevel level, string text)
    {
        if (level == LogLevel.Error)
            errors.Add(text);
    }

    /// <summary>
    /// The position is that of the centre, measured from the centre of the parent. Null components
    /// are skipped.
    /// </summary>
    protected static SceneObject Box(string name, float x, float y, float width, float height, params ReadOnlySpan<Component?> more)
    {
        var box = new SceneObject(name, RectTransform.At(x, y, width, height), new Image());
        foreach (var component in more)
            if (component != null)
                box.Add(component);
        return box;
    }

    protected static DrawList Compose()
    {
        Picture.Compose();
        return Picture.Shots[^1].list;
    }

    /// Left, bottom, width and height in units of the canvas.
    protected Area Place(SceneObject o)
    {
        // World coordinates are in screen pixels, so they are divided by the scale: at 0.5, 800
        // pixels are 1600 units.
        var (area, scale) = (o.rect!.Area, canvas.Get<Canvas>()!.ScaleFactor);
        var (least, most) = (Vector2.Transform(area.Min, o.World), Vector2.Transform(area.Max, o.World));
        return new(least / scale, (most - least) / scale);
    }

    const float Tolerance = 0.02f;

    protected static void Near(Area expected, Area actual)
    {
        if (Vector2.Distance(expected.Min, actual.Min) > Tolerance || Vector2.Distance(expected.Size, actual.Size) > Tolerance)
            Assert.Fail($"expected {expected}, got {actual}");
    }
}
