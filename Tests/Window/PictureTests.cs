/*
 * Compares pixels of a hidden GameWindow with what the scene should look like. The usual path is
 * World.Reset, a window, objects in Scenes.Active, World.Frame to compose them and Capture to read
 * the result, with Draw in between where a test needs a painted frame first. Some tests hand
 * textures to the window ahead of time through Texture.WillBeSeen, which is there only while a
 * window is open. Others compare the kept picture with one painted anew.
 */
using System.Runtime.InteropServices;
using Tarnwick.Engine;
using Tarnwick.Window;
using Xunit;

namespace Tarnwick.Tests.Window;

/// Checks that the window draws what the engine has composed. Everything else in a window is covered by the scripts of `Tests/Play`.
public sealed class PictureTests : IDisposable
{
    /// <summary>
    /// xUnit creates the class again for each test, so each has its own display, which must be open
    /// before a GameWindow is created.
    /// </summary>
    readonly VirtualDisplay display = VirtualDisplay.Open()
        ?? throw new InvalidOperationException("There is no display, and Xvfb is not installed");

    public void Dispose() => display.Dispose();

    [Fact]
    public void Colours_places_and_masks_arrive_on_the_screen()
    {
        World.Reset();
        using var window = new GameWindow("test", 320, 180, hidden: true);
        // Red and green above, blue and half-transparent white below.
        var four = new Texture("four", 2, 2, [255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255, 128, 128, 128, 128]) { Smooth = false };
        var sprite = new Sprite
        {
            name = "four",
            texture = four,
            source = new(0, 0, 2, 2),
            size = new(2, 2),
        };
        var canvas = new SceneObject("Canvas", new Canvas())
        {
            new SceneObject("Ground", RectTransform.Fill(), new Image { color = Color.Hex("#000080") }),
            new SceneObject("Four", RectTransform.Fill(), new Image { sprite = sprite }),
            // A black box that is larger than its window in the middle.
            new SceneObject("Mask", RectTransform.At(0, 0, 400, 400), new RectMask())
            {
                new SceneObject("Box", RectTransform.At(0, 0, 1600, 200), new Image { color = Color.Black }),
            },
        };
        Scenes.Active.Add(canvas);
        World.Frame(0);
        window.Draw();

        var (width, height, pixels) = window.Capture();
        Assert.Equal((320, 180), (width, height));
        // Four bytes a pixel, rows from above, alpha left out. At(10, 170) begins at byte (170 ×
        // 320 + 10) × 4 = 217640.
        string At(int x, int y) => Convert.ToHexString(pixels, (y * width + x) * 4, 3);
        Assert.Equal(("FF0000", "00FF00", "0000FF"), (At(10, 10), At(310, 10), At(10, 170)));
        // Half-transparent white over 000080: red and green are 128 = 80, and blue is 128 + 128 ×
        // 127 / 255, about 192 = C0.
        Assert.Equal("8080C0", At(310, 170));
        // The centre shows the box. Left of it the mask has cut the box off and red remains, and
        // further up the box does not reach, so green remains.
        Assert.Equal(("000000", "FF0000", "00FF00"), (At(160, 90), At(110, 85), At(165, 60)));
    }

    /// Large textures may be sent on another thread. The last row of each has a colour of its own, which is only visible if all of it has
    /// arrived.
    [Fact]
    public void Pictures_read_ahead_arrive_whole_while_others_are_released_and_the_window_closes()
    {
        const int size = 1024;
        World.Reset();
        using (var window = new GameWindow("test", 320, 180, hidden: true))
        {
            // The number of the texture is in its red: 6 for each step, at most 39 × 6 = 234,
            // which still fits into a byte.
            var textures = Enumerable.Range(0, 40).Select(i => Striped(size, (byte)(i * 6))).ToList();
            foreach (var texture in textures)
                Texture.WillBeSeen!(texture);
            // Every second texture goes while it may be waiting or on its way. The ones shown
            // below have even numbers and must not suffer from it.
            foreach (var texture in textures.Where((_, i) => i % 2 == 1))
                texture.Release();
            var image = new Image();
            Scenes.Active.Add(new SceneObject("Canvas", new Canvas()) { new SceneObject("Picture", RectTransform.Fill(), image) });
            // Number 38 is wanted first although most others were handed over before it, so a
            // frame must get its texture whole whatever its place in the order.
            foreach (var i in (int[])[38, 0, 20])
            {
                // Only the last row is stretched over the window. The rows before it are white, so
                // a wrong or missing row shows in the middle pixel.
                image.sprite = new()
                {
                    name = "last row",
                    texture = textures[i],
                    source = new(0, size - 1, size, 1),
                    size = new(size, 1),
                };
                World.Frame(0);
                window.Draw();
                var (width, height, pixels) = window.Capture();
                Assert.Equal(
                    (i * 6, 255),
                    (pixels[(height / 2 * width + width / 2) * 4], pixels[(height / 2 * width + width / 2) * 4 + 1])
                );
            }
            // Forty more are handed over right before the window closes, so that closing can meet
            // textures that are still to be sent.
            foreach (var texture in Enumerable.Range(0, 40).Select(i => Striped(size, 0)))
                Texture.WillBeSeen!(texture);
            window.Draw();
        }
        // A closed window must take its hook away, or later textures would be handed to it.
        Assert.Null(Texture.WillBeSeen);
    }

    /// Letters are drawn into a page of the atlas while another thread may be sending it.
    [Fact]
    public void Rows_that_change_while_a_picture_is_being_sent_arrive()
    {
        const int size = 1024;
        World.Reset();
        using var window = new GameWindow("test", 320, 180, hidden: true);
        var image = new Image();
        Scenes.Active.Add(new SceneObject("Canvas", new Canvas()) { new SceneObject("Picture", RectTransform.Fill(), image) });
        // How far the sending has come when the rows change differs from run to run, so ten rounds
        // give it more chances to overlap.
        for (var round = 0; round < 10; round++)
        {
            // The pixels must be kept, because the loop below writes into them after the page was
            // handed over. They begin as zeros, which the final check would find.
            var page = new Texture("page", size, size, new byte[size * size * 4]) { KeepPixels = true, Smooth = false };
            Texture.WillBeSeen!(page);
            window.Draw();
            for (var row = 0; row < size; row++)
            {
                page.pixels.AsSpan(row * size * 4, size * 4).Fill(255);
                // The end is exclusive: row 5 is marked as 5 to 6. Each row is marked only after
                // it has been filled.
                page.MarkChanged(row, row + 1);
            }
            image.sprite = new()
            {
                name = "page",
                texture = page,
                source = new(0, 0, size, size),
                size = new(size, size),
            };
            World.Frame(0);
            Assert.DoesNotContain((byte)0, window.Capture().Pixels);
        }
    }

    /// Letters of earlier texts stay on the card when their pixels are gone from the memory.
    [Fact]
    public void A_text_looks_the_same_after_many_others_were_shown()
    {
        World.Reset();
        using var window = new GameWindow("test", 320, 180, hidden: true);
        var label = new Label("Once upon", 241) { wrap = false };
        Scenes.Active.Add(new SceneObject("Canvas", new Canvas()) { new SceneObject("Text", RectTransform.Fill(), label) });
        byte[] Look()
        {
            World.Frame(0);
            return window.Capture().Pixels;
        }
        var first = Look();
        // Forty sizes from 600 to 1068 with seven letters each need far more room than one page,
        // so pages have to make way.
        for (var size = 600; size < 1080; size += 12)
        {
            (label.text, label.size) = ("MWOQGHD", size);
            Look();
        }
        // The number of pages stays bounded, however many letters were drawn.
        Assert.InRange(window.Pictures.Count(p => p.Name == "glyphs"), 4, 6);
        (label.text, label.size) = ("Once upon", 241);
        // Values between the extremes come from the edges of letters. Without this check two empty
        // pictures would pass as equal.
        Assert.Contains(first, p => p is > 0 and < 255);
        Assert.Equal(first, Look());
    }

    [Fact]
    public void A_picture_that_changes_in_its_place_is_painted_again()
    {
        World.Reset();
        using var window = new GameWindow("test", 320, 180, hidden: true);
        var page = new Texture("page", 1, 1, [255, 0, 0, 255]) { KeepPixels = true };
        var sprite = new Sprite
        {
            name = "page",
            texture = page,
            source = new(0, 0, 1, 1),
            size = new(1, 1),
        };
        Scenes.Active.Add(
            new SceneObject("Canvas", new Canvas()) { new SceneObject("Picture", RectTransform.Fill(), new Image { sprite = sprite }) }
        );
        foreach (var colour in (string[])["FF0000FF", "00FF00FF"])
        {
            Convert.FromHexString(colour).CopyTo(page.pixels!, 0);
            // Nothing in the scene changes between the two rounds, so this mark is what tells the
            // window to send and paint the pixel again.
            page.MarkChanged(0, 1);
            World.Frame(0);
            Assert.Equal(colour, Convert.ToHexString(window.Capture().Pixels, 0, 4));
        }
    }

    [Fact]
    public void A_picture_that_is_read_late_is_there_when_it_is_first_seen()
    {
        World.Reset();
        using var window = new GameWindow("test", 320, 180, hidden: true);
        var png = Png.Write(1, 1, [0, 255, 0, 255]);
        var file = new NativeBlock(png.Length);
        png.CopyTo(file.Span);
        var green = Png.ReadLater("green", file);
        // Nothing has been decoded yet. The single frame below must still show the picture.
        Assert.Null(green.unsent);
        var sprite = new Sprite
        {
            name = "green",
            texture = green,
            source = new(0, 0, 1, 1),
            size = new(1, 1),
        };
        Scenes.Active.Add(
            new SceneObject("Canvas", new Canvas()) { new SceneObject("Picture", RectTransform.Fill(), new Image { sprite = sprite }) }
        );
        World.Frame(0);
        Assert.Equal("00FF00", Convert.ToHexString(window.Capture().Pixels, 0, 3));
    }

    /// The first frame does not wait for it, and nothing else changes afterwards.
    [Fact]
    public void A_picture_that_arrives_late_is_painted_then()
    {
        const int size = 2048;
        World.Reset();
        using var window = new GameWindow("test", 320, 180, hidden: true);
        var pixels = new byte[size * size * 4];
        // Read as little-endian bytes this is 00 FF 00 FF, an opaque green.
        MemoryMarshal.Cast<byte, uint>(pixels.AsSpan()).Fill(0xFF00FF00);
        var png = Png.Write(size, size, pixels);
        var file = new NativeBlock(png.Length);
        png.CopyTo(file.Span);
        var sprite = new Sprite
        {
            name = "green",
            texture = Png.ReadLater("green", file),
            source = new(0, 0, size, size),
            size = new(size, size),
        };
        Scenes.Active.Add(
            new SceneObject("Canvas", new Canvas()) { new SceneObject("Picture", RectTransform.Fill(), new Image { sprite = sprite }) }
        );
        // Lets the first frame be painted without the picture. The switch is static, so it is set
        // back even if the frame throws, or later tests would run with it.
        Picture.IsCovered = false;
        try
        {
            World.Frame(0);
            window.Draw();
        }
        finally
        {
            Picture.IsCovered = true;
        }
        // There is no World.Frame in between: the arrival of the picture alone must cause the
        // repainting.
        Assert.Equal("00FF00", Convert.ToHexString(window.Capture().Pixels, 0, 3));
    }

    /// Without a graphics card the window keeps its picture and only paints what has changed.
    [Fact]
    public void A_kept_picture_looks_like_one_that_is_painted_anew()
    {
        World.Reset();
        using var window = new GameWindow("test", 640, 360, hidden: true);
        // A fixed seed gives the same changes in each run, so a failure can be repeated.
        var dice = new Random(7);
        var things = Enumerable
            .Range(0, 40)
            .Select(i => new SceneObject("Thing", RectTransform.At(0, 0, 40 + i * 7, 30 + i * 3), new Image()))
            .ToList();
        var label = new Label("Once upon a time", 60);
        var mask = new SceneObject("Mask", RectTransform.At(0, 0, 900, 500), new RectMask());
        foreach (var thing in things)
            mask.Add(thing);
        Scenes.Active.Add(
            new SceneObject("Canvas", new Canvas()) { mask, new SceneObject("Text", RectTransform.At(0, 0, 800, 200), label) }
        );
        for (var round = 0; round < 60; round++)
        {
            for (var frame = 0; frame < 3; frame++)
            {
                // Each call picks a thing anew, so place, colour and visibility usually change on
                // different ones. Many places lie partly or wholly outside the mask, and the
                // random alpha would reveal an area that is painted twice.
                var thing = things[dice.Next(things.Count)];
                thing.rect!.anchoredPosition = new(dice.Next(-900, 900), dice.Next(-500, 500));
                thing.localScale = new(0.5f + dice.NextSingle());
                things[dice.Next(things.Count)].Need<Image>().color = new(dice.NextSingle(), dice.NextSingle(), 1, dice.NextSingle());
                things[dice.Next(things.Count)].Active = dice.Next(3) > 0;
                // Changes from round to round but not within one: 0, 37, 74, 11 and so on, without
                // repeating in the 60 rounds.
                label.text = $"Once upon {round * 37 % 100} times";
                World.Frame(0.02f);
                window.Draw();
            }
            // Rounds 10, 30 and 50 change the width to 550, 650 and 750, after which the kept
            // picture no longer fits.
            if (round % 20 == 10)
                GameWindow.Resize(500 + round * 5, 400);
            // Three frames have been painted in parts by now, so what one of them left behind is
            // still there to be found.
            Assert.Equal(window.Capture().Pixels, window.Capture(anew: true).Pixels);
        }
    }

    /// Two shelves at a post. The upper one and the post are painted together, and the lower one lies within that area.
    [Fact]
    public void Translucent_things_that_change_side_by_side_are_painted_once()
    {
        World.Reset();
        using var window = new GameWindow("test", 640, 360, hidden: true);
        List<Image> things = [new(), new(), new()];
        var night = new Sprite
        {
            name = "night",
            texture = new("night", 1, 1, [0, 0, 0, 255]),
            source = new(0, 0, 1, 1),
            size = new(1, 1),
        };
        Scenes.Active.Add(
            new SceneObject("Canvas", new Canvas())
            {
                new SceneObject("Night", RectTransform.Fill(), new Image { sprite = night }),
                new SceneObject("Post", RectTransform.At(37.5f, -200, 17, 192), things[0]),
                new SceneObject("Upper", RectTransform.At(-137.5f, -187.5f, 317, 17), things[1]),
                new SceneObject("Lower", RectTransform.At(-150, -237.5f, 292, 17), things[2]),
            }
        );
        // The opaque round gives the window a picture to keep. In the second all three change at
        // once.
        foreach (var colour in new[] { Color.White, Color.White.WithAlpha(0.5f) })
        {
            things.ForEach(t => t.color = colour);
            World.Frame(0);
            window.Draw();
        }
        // Half-transparent white on black gives about 50 percent, and painted twice about 75, so a
        // second pass over the lower shelf would show.
        Assert.Equal(window.Capture().Pixels, window.Capture(anew: true).Pixels);
    }

    static Texture Striped(int size, byte red)
    {
        var pixels = new NativeBlock(size * size * 4);
        pixels.Span.Fill(255);
        // Starts at the last row, for 1024 at byte 4190208 of 4194304. Only red and blue are set,
        // so green and alpha stay at 255.
        for (var at = (size - 1) * size * 4; at < pixels.Length; at += 4)
            (pixels.Span[at], pixels.Span[at + 2]) = (red, 0);
        return new("striped", size, size) { unsent = pixels, Smooth = false };
    }
}
