/*
 * Checks that DrawList may reorder quads to save batches but keeps the order wherever they
 * overlap. Draw adds a quad whose colour is its number, so after arranging, a test can look up its
 * page and place from the vertices alone.
 */
using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Engine;

public sealed class DrawListTests
{
    readonly DrawList list = new() { targetSize = new(1600, 900) };
    readonly Texture[] pages = [.. Enumerable.Range(0, 20).Select(i => new Texture($"page {i}", 8, 8))];

    /// The colour tells which quad it was.
    void Draw(int page, Area place, uint number)
    {
        Vertex Corner(float x, float y) => new() { position = new(x, y), color = number };
        var (min, max) = (place.Min, place.Max);
        // The corners run around the quad, and all four carry the number, so reading the first is
        // enough.
        list.Quad(pages[page], Corner(min.X, min.Y), Corner(max.X, min.Y), Corner(max.X, max.Y), Corner(min.X, max.Y));
    }

    [Fact]
    public void Overlapping_quads_are_drawn_in_their_order()
    {
        // The fixed seed makes a failure repeatable.
        var dice = new Random(7);
        var quads = new List<(int Page, Area Place)>();
        for (var i = 0; i < 400; i++)
        {
            quads.Add(
                (dice.Next(pages.Length), new(new(dice.Next(-100, 1600), dice.Next(-100, 900)), new(dice.Next(1, 300), dice.Next(1, 200))))
            );
            Draw(quads[i].Page, quads[i].Place, (uint)i);
        }
        list.Arrange();

        var drawn = new List<int>();
        for (var b = 0; b < list.BatchCount; b++)
        for (var q = list[b].firstQuad; q < list[b].firstQuad + list[b].quads; q++)
        {
            // Each quad owns four vertices in a row, and slot picks its texture within the batch.
            var corner = list.vertices[q * 4];
            Assert.Same(pages[quads[(int)corner.color].Page], list[b].textures[(int)corner.slot]);
            foreach (var earlier in drawn.Where(e => e > corner.color))
                Assert.False(Overlap(quads[earlier].Place, quads[(int)corner.color].Place), $"{earlier} lies under {corner.color}");
            drawn.Add((int)corner.color);
        }
        Assert.Equal(list.Quads, drawn.Count);
    }

    /// <summary>
    /// Strict comparison: quads that only share an edge do not overlap.
    /// </summary>
    static bool Overlap(Area a, Area b) => a.Min.X < b.Max.X && b.Min.X < a.Max.X && a.Min.Y < b.Max.Y && b.Min.Y < a.Max.Y;

    [Fact]
    public void A_row_of_cards_takes_no_more_batches_than_one_card()
    {
        for (var card = 0; card < 10; card++)
        for (var page = 0; page < pages.Length; page++)
            Draw(page, new(new(card * 150, 100), new(100, 200)), 0);
        // Cards are 100 wide and 150 apart, so equal pages of different cards can share a batch.
        // The expected number is the page count divided by Slots, rounded up.
        Assert.Equal((pages.Length + DrawList.Slots - 1) / DrawList.Slots, list.BatchCount);
    }
}
