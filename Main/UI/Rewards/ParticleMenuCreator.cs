using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.UI;

/// Lets rewards fly into the header.
public sealed class ParticleMenuCreator : Singleton<ParticleMenuCreator>
{
    readonly List<SceneObject> particleToDestroy = [];

    /// Does nothing if no visible part of the header counts the item. <paramref name="position"/> is in world coordinates.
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
            // Particles start at the place of their object, so it has to be set before activation.
            made.Active = false;
            parent.Add(made);
            made.position = position;
            made.Active = true;
            instance.particleToDestroy.Add(made);
        }
        instance.Repeat(instance.DestroyAllParticles, 1, 1);
    }

    /// Lets new rewards fly from <paramref name="from"/> into the header, which then counts them.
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
            // The header has the icon already.
            if (item != null && ParticleForceFieldProvider.Find(item.internalId)?.Get<Image>()?.sprite is { } picture)
                CreateParticle(ParticleToHeader.Handful(item, picture).particlesToSpawn, item.internalId, Header.instance.owner, start);
        }
        Header.instance.IncrementCurrencies();
    }

    /// Lets a collected reward fly from its cell into the header.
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

    /// Removes what is still flying, because its screen changes.
    public static void HideAllParticles()
    {
        foreach (var flight in instance?.particleToDestroy ?? [])
            flight.Destroy();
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
