/*
 * Looks up the parts of guild emblems by position, with null for an index outside the list;
 * reordering a list changes what an index yields.
 */
using Tarnwick.Engine;

namespace Tarnwick.Records;

/// The parts of guild emblems.
public sealed class GuildIconLibrary : DataAsset
{
    public List<AssetReference> backgrounds = [];
    public List<AssetReference> fronts = [];
    public List<Color> colors = [];

    public AssetReference? GetBackground(int index) => backgrounds.ElementAtOrDefault(index);

    public AssetReference? GetFront(int index) => fronts.ElementAtOrDefault(index);
}
