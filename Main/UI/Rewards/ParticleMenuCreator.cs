using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.UI;

/// Lets rewards fly from where they were granted to where they are counted, and clears away what has arrived.
public sealed class ParticleMenuCreator : Singleton<ParticleMenuCreator>
{
    readonly List<SceneObject> particleToDestroy = [];

    /// Nothing flies when no visible part of the bar counts the item. <paramref name="position"/> is a point of the world.
    public static void CreateParticle(IEnumerable<ParticleEffect> particleSystems, int itemId, SceneObject parent, Vector3 position)
    {
        if (!instance.IsAlive() || ParticleForceFieldProvider.Find(itemId) is not { } destination)
            return;
        var goal = destination.owner.position;
        foreach (var effect in particleSystems)
        {
            var flight = new ParticleGraphic { effect = effect };
            flight.Particles.target = new(goal.X, goal.Y);
            var made = new SceneObject("Reward", Skin.Middle(0, 0), flight);
            // Particles are born where their object is, so it has to be there before it wakes.
            made.SetActive(false);
            parent.Add(made);
            made.position = position;
            made.SetActive(true);
            instance.particleToDestroy.Add(made);
        }
        instance.Repeat(instance.DestroyAllParticles, 1, 1);
    }

    /// What the player has just been given flies out of <paramref name="from"/> into the bar, which counts it. For every screen that grants something.
    public static void FlyToHeader(IEnumerable<ChangeTracer>? changes, SceneObject from)
    {
        if (!Header.instance.IsAlive())
            return;
        var start = new Vector3(from.ToWorld(from.rect!.Area.Center), from.position.Z);
        foreach (var change in changes?.OfType<QuantityChangeTracer>() ?? [])
        {
            var item = change switch
            {
                _ when change.newValue <= change.oldValue => null,
                CurrencyChangeTracer { changeType: (int)ChangeEnum.CURRENCY } gain => GameDataManager.Current?.GetCurrencyItemData(
                    (CurrencyEnum)gain.currencyType
                ),
                ItemChangeTracer gain => GameDataManager.Current?.GetItemData(gain.itemId),
                _ => null,
            };
            // The bar has the picture of what it counts.
            if (item != null && ParticleForceFieldProvider.Find(item.internalId)?.Get<Image>()?.sprite is { } picture)
                CreateParticle(ParticleToHeader.Handful(item, picture).particlesToSpawn, item.internalId, Header.instance.owner, start);
        }
        Header.instance.IncrementCurrencies();
    }

    /// A reward that was collected flies out of its cell to where it is counted, if that is on the screen.
    public static void Fly(UIReward cell)
    {
        if (Header.instance.IsAlive() && cell is { icon.sprite: { } picture } && cell.ItemData is { } item)
            CreateParticle(
                ParticleToHeader.Handful(item, picture).particlesToSpawn,
                item.internalId,
                Header.instance.owner,
                new(cell.owner.ToWorld(cell.owner.rect!.Area.Center), cell.owner.position.Z)
            );
    }

    void DestroyAllParticles()
    {
        particleToDestroy.RemoveAll(flight =>
        {
            if (flight.IsAlive() && flight.HasLiveParticles())
                return false;
            flight.Destroy();
            return true;
        });
        if (particleToDestroy.Count == 0)
            Cancel(DestroyAllParticles);
    }
}
