using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// A place in the bar to which rewards fly: it stands for the items that are counted there, as long as it is seen.
public sealed class ParticleForceFieldProvider : Component
{
    static readonly List<ParticleForceFieldProvider> all = [];

    readonly List<int> itemDataIds = [];

    /// The first place that counts an item.
    public static ParticleForceFieldProvider? Find(int itemId) => all.Find(p => p.itemDataIds.Contains(itemId));

    public void SetDataId(ItemData itemData)
    {
        itemDataIds.Clear();
        itemDataIds.Add(itemData.internalId);
    }

    protected override void OnEnable() => all.Add(this);

    protected override void OnDisable() => all.Remove(this);
}
