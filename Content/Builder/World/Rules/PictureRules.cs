/*
 * Reports each set asset reference whose key the world's pictures do not know, once per record
 * however often the record uses it.
 */
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Content.Builder.World;

static class PictureRules
{
    public static IEnumerable<(DataAsset, string)> EveryPictureIsThere(WorldBuilder world) =>
        from record in world.Records
        from reference in Walk.Within<AssetReference>(record).DistinctBy(r => r.Key)
        where reference.IsSet && !world.Pictures.IsKnown(reference.Key)
        select (record, $"there is no picture \"{reference.Key}\"");
}
