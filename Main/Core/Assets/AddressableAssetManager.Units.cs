using Tarnwick.Engine;
using Tarnwick.Main.Battle;

namespace Tarnwick.Main.Core;

/// Looks of units, and visual effects.
public sealed partial class AddressableAssetManager
{
    static readonly AssetReference bookOfEffects = new("effects-book");

    Cache<UnitVisualConfig>? units;
    Cache<EffectBook>? effectBooks;

    /// Keeps the units that were shown last, for players who go back to them. Each takes about 5 MB.
    const int mostIdleUnits = 2;

    Cache<UnitVisualConfig> Units =>
        units ??= Add(new Cache<UnitVisualConfig>(clearedByUpdates: true, purged: true, mostIdle: mostIdleUnits));

    public void ReleaseAllCachedUnits() => Units.ReleaseAll();

    Cache<EffectBook> EffectBooks => effectBooks ??= Add(new Cache<EffectBook>(clearedByUpdates: true));

    /// Creates a unit's look under a parent. With <paramref name="shouldStayCached"/>, the asset stays loaded for the next one.
    public void InstantiateUnitAsync(
        AssetReference reference,
        SceneObject? parent,
        Action<UnitVisualConfig?> callback,
        bool shouldStayCached
    ) => Instantiate(Units, new ComponentReference<UnitVisualConfig>(reference.Key), parent, callback, shouldStayCached);

    /// Releases one instance, or a load that produced none.
    public void ReleaseUnit(UnitVisualConfig? instance, AssetReference? reference)
    {
        if (instance.IsAlive())
            instance.owner.Destroy();
        if (reference != null)
            Units.Release(new ComponentReference<UnitVisualConfig>(reference.Key), nameof(ReleaseUnit));
    }

    public void PreloadSkillFxAsync(AssetReference reference, Action<Template?> callback) =>
        PreloadEffect("skill-fx/", reference, callback);

    public void PreloadSkillEffectFxAsync(AssetReference reference, Action<Template?> callback) =>
        PreloadEffect("status-fx/", reference, callback);

    /// All effects are in one file, so they are loaded and kept together.
    void PreloadEffect(string kind, AssetReference reference, Action<Template?> callback) =>
        LoadEffects(() =>
        {
            var name = reference.Key[(reference.Key.LastIndexOf('/') + 1)..];
            var known = BattleEffects.Find(name) != null;
            if (!known)
                Log.Warning($"There is no effect \"{reference.Key}\"");
            callback(known ? Template.Find(kind + name) : null);
        });

    public void LoadEffects(Action done) => Load(EffectBooks, bookOfEffects, book =>
        {
            if (book != null)
                BattleEffects.Book = book;
            done();
        });

    public void ReleaseEffects() => EffectBooks.Release(bookOfEffects, nameof(ReleaseEffects));
}
