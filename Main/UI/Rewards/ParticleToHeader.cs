using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// The effects that fly for an item.
public sealed record ParticleToHeader(int itemId, params ParticleEffect[] particlesToSpawn)
{
    /// Several copies of the item's icon.
    public static ParticleToHeader Handful(ItemData item, Sprite picture) =>
        new(
            item.internalId,
            new ParticleEffect
            {
                sprites = [picture],
                duration = 0.25f,
                rate = 40,
                shape = ParticleShape.Disc,
                extent = new(24),
                outward = true,
                speed = (160, 420),
                drag = 3,
                life = (0.75f, 1.05f),
                pullFrom = 0.25f,
                size = (40, 54),
                sizeOverLife = new((0, 0.4f), (0.2f, 1), (0.9f, 0.8f), (1, 0.5f)),
                turn = (-20, 20),
                spin = (-90, 90),
            }
        );
}
