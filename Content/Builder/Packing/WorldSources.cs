using Tarnwick.Content.Builder.World;

namespace Tarnwick.Content.Builder.Packing;

/// The records and texts of the world, joined into the single text that the game reads.
static class WorldSources
{
    /// Faults are reported and the rest is published, unless the world cannot be read at all.
    public static bool Add(string folder, Action<string, byte[]> add, Action<string> say)
    {
        var (catalogue, errors) = WorldBuilder.Build(folder);
        // The game shows the last line to the player. The first error may have caused the others.
        foreach (var error in errors.Reverse())
            say(error.ToString());
        if (catalogue.Length == 0)
            return false;
        add("catalogue", catalogue);
        if (errors.Count > 0)
            say("The world has errors, see above, but can be played");
        return true;
    }
}
