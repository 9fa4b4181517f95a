using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// A place in the header to which rewards fly, while it is visible.
public sealed class ParticleForceFieldProvider : Component
{
    static readonly List<ParticleForceFieldProvider> all = [];

    readonly List<int> itemDataIds = [];

    /// The first visible place that counts the item.
    public static ParticleForceFieldProvider? Find(int itemId) => all.Find(p => p.itemDataIds.Contains(itemId));

    public void SetDataId(ItemData itemData)
    {
        itemDataIds.Clear();
        itemDataIds.Add(itemData.internalId);
    }

    protected override void OnEnable() => all.Add(this);

    protected override void OnDisable() => all.Remove(this);
}
