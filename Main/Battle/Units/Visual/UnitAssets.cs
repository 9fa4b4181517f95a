using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.Battle;

/// Loads the looks of units, and visual effects.
public static class UnitAssets
{
    static readonly AssetReference bookOfEffects = new("effects-book");

    /// Keeps the units that were shown last, for players who go back to them. Each takes about 5 MB.
    const int mostIdleUnits = 2;

    extension(AddressableAssetManager assets)
    {
        Cache<UnitVisualConfig> Units =>
            assets.CacheOf(() => new Cache<UnitVisualConfig>(clearedByUpdates: true, purged: true, mostIdle: mostIdleUnits));

        Cache<EffectBook> EffectBooks => assets.CacheOf(() => new Cache<EffectBook>(clearedByUpdates: true));

        public void ReleaseAllCachedUnits() => assets.Units.ReleaseAll();

        /// Creates a unit's look under a parent. With <paramref name="shouldStayCached"/>, the asset stays loaded for the next one.
        public void InstantiateUnitAsync(
            AssetReference reference,
            SceneObject? parent,
            Action<UnitVisualConfig?> callback,
            bool shouldStayCached
        ) => assets.Instantiate(assets.Units, new ComponentReference<UnitVisualConfig>(reference.Key), parent, callback, shouldStayCached);

        /// Releases one instance, or a load that produced none.
        public void ReleaseUnit(UnitVisualConfig? instance, AssetReference? reference)
        {
            if (instance.IsAlive())
                instance.owner.Destroy();
            if (reference != null)
                assets.Units.Release(new ComponentReference<UnitVisualConfig>(reference.Key), nameof(ReleaseUnit));
        }

        public void PreloadSkillFxAsync(AssetReference reference, Action<Template?> callback) =>
            assets.PreloadEffect("skill-fx/", reference, callback);

        public void PreloadSkillEffectFxAsync(AssetReference reference, Action<Template?> callback) =>
            assets.PreloadEffect("status-fx/", reference, callback);

        /// All effects are in one file, so they are loaded and kept together.
        void PreloadEffect(string kind, AssetReference reference, Action<Template?> callback) =>
            assets.LoadEffects(() =>
            {
                var name = reference.Key[(reference.Key.LastIndexOf('/') + 1)..];
                var known = BattleEffects.Find(name) != null;
                if (!known)
                    Log.Warning($"There is no effect \"{reference.Key}\"");
                callback(known ? Template.Find(kind + name) : null);
            });

        public void LoadEffects(Action done) => assets.Load(assets.EffectBooks, bookOfEffects, book =>
            {
                if (book != null)
                    BattleEffects.Book = book;
                done();
            });

        public void ReleaseEffects() => assets.EffectBooks.Release(bookOfEffects, nameof(ReleaseEffects));
    }
}
