using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// Creates the visual effects of skills and lasting effects from the recipes in the effect book.
public static class BattleEffects
{
    /// Null while no effect is loaded.
    public static EffectBook? Book { get; set; }

    public static Effect? Find(string name) => Book?.Find(name);

    /// Loads the content's effects through the shared cache.
    public static void Connect(AddressableAssetManager assets)
    {
        FxReference.Load = (fx, done) =>
        {
            // The two kinds of record have separate preload calls, so the type of the reference
            // decides which one is used.
            if (fx is SkillEffectFxWithTarget)
                assets.PreloadSkillEffectFxAsync(fx.templateRef!, template => done(template));
            else
                assets.PreloadSkillFxAsync(fx.templateRef!, template => done(template));
        };
        FxReference.Release = _ =>
        {
            // The released reference is ignored, because the call goes to the manager as a whole.
            // It is skipped once the manager is no longer alive.
            if (assets.IsAlive())
                assets.ReleaseEffects();
        };
    }

    [Template("skill-fx/*")]
    static SceneObject SkillEffect(string name)
    {
        // The name must be in the loaded book. Only `Play` checks this before it builds.
        var effect = Find(name)!;
        var data = effect.Data;
        var root = EffectPlayer.Create(effect);
        var player = root.Need<EffectPlayer>();
        // A flight takes precedence over a ray, and a recipe with neither stays at its place. A
        // ray of 300 gives a reference size of 3.
        SkillFx fx =
            data.fly is { } fly ? SkillFxProjectile.Of(player, fly)
            : data.ray > 0 ? new SkillFxRay(player) { referenceSize = data.ray / 100 }
            : new SkillFxBasic(player);
        // If a skill uses the recipe of a lasting effect, the loop plays once.
        fx.lifeTime = data.loop == null ? data.duration + (data.copies - 1) * data.every : data.LoopEnd;
        fx.appearSound = SoundOf(effect);
        if (fx is SkillFxToTarget led)
        {
            // `Enum.Parse` throws on an unknown name, so the layer names in a recipe must match
            // `FxLayerEnum` exactly.
            led.sourceSkeletonBoneName = data.bone;
            (led.sourceLayer, led.targetLayer) = (Enum.Parse<FxLayerEnum>(data.from), Enum.Parse<FxLayerEnum>(data.to));
        }
        root.Add(fx);
        return root;
    }

    [Template("status-fx/*")]
    static SceneObject Status(string name)
    {
        var effect = Find(name)!;
        var root = EffectPlayer.Create(effect);
        var player = root.Need<EffectPlayer>();
        var fx = new SkillEffectFx(player)
        {
            skillEffectMode = Enum.Parse<SkillEffectFx.SkillEffectMode>(effect.Data.mode),
            appearSound = SoundOf(effect),
        };
        // In the other modes `disappearSound` stays null here.
        if (fx.skillEffectMode == SkillEffectFx.SkillEffectMode.Permanent)
            fx.disappearSound = BattleSounds.Of(FarewellOf(effect.Data.name));
        root.Add(fx);
        if (effect.Data.name == "shield")
            root.Add(new SkillEffectFxAbsorb { absorbSound = BattleSounds.Of("block") });
        // The turn display looks up this layer with `First` when it starts, so it may only be
        // added if the layer exists.
        if (effect.Data.layers.Any(l => l.art == "turns"))
            root.Add(new SkillEffectFxDisplayTurnCount(fx, player));
        // Needs exactly two moments. Subtracting `LoopEnd` makes the second one a delay after the
        // loop: with `LoopEnd` 2 and `back` 2.5, the sound waits 0.5.
        if (effect.Data.changes is [var there, var back])
        {
            (fx.delayOfAppearSound, fx.delayOfDisappearSound) = (there, back - effect.Data.LoopEnd);
            root.Add(new UnitVisualChanger(fx, player, there, back));
        }
        return root;
    }

    /// Plays an effect once, without a skill result.
    public static SkillEffectFx? Play(string name, Unit unit, Vector3? place = null)
    {
        if (Find(name) is not { } effect)
            return null;
        var root = Status(name);
        var fx = root.Get<SkillEffectFx>()!;
        // Replaces the mode of the recipe and must happen before `Init`, which reads it. The other
        // modes wait for events of a unit that is found through the result, and here there is
        // none.
        fx.skillEffectMode = SkillEffectFx.SkillEffectMode.OneShot;
        // Attached before `Init`, because a bone layer is hung on the parent of the effect.
        unit.GetFxAttachNodes(FxLayerEnum.MiddleFront).Add(root);
        fx.Init(unit, unit, null);
        // Only possible after `Init`, which creates the holders that `MoveTo` moves.
        if (place is { } at)
            fx.MoveTo(FxLayerEnum.MiddleFront, at);
        return fx;
    }

    /// The sound, by the name of the effect and by its mood.
    static BattleAudio? SoundOf(Effect effect)
    {
        var sound = effect.Data.name switch
        {
            "slash" => "strike-sword",
            "arrow" => "strike-arrow",
            "star-shot" or "ray" or "soul" => "strike-magic",
            "boomerang" or "magpie" => "swing",
            "bottle" or "splash" => "poison",
            "heal" or "heal-small" or "heal-leaves" => "heal",
            "buff" or "turn-aura" => "buff",
            "debuff" or "taunt" or "sting" => "debuff",
            "shield" => "shield",
            "stun" => "stun",
            "freeze" => "freeze",
            "burn" or "bomb" => "burn",
            "poison" => "poison",
            "immune" => "block",
            "resurrect" => "resurrection",
            "summon" or "polymorph" => "summon",
            "blessing" => "blessing",
            "hit-small" or "hit-small-2" => "hit-small",
            "hit-big" or "hit-big-2" => "hit-big",
            "cast-circle" or "fireball" or "star-rain" or "world-flash" or "weapon-glow" => Spell(effect.Mood.bit),
            _ => "",
        };
        // Names without an entry are silent, whereas `FarewellOf` and `Spell` fall back to a
        // general sound.
        return sound.Length > 0 ? BattleSounds.Of(sound) : null;
    }

    static string FarewellOf(string name) =>
        name switch
        {
            "shield" => "shield-ends",
            "freeze" => "thaw",
            "polymorph" => "summon",
            _ => "wears-off",
        };

    static string Spell(string bit) =>
        bit switch
        {
            "flame" or "drop" => "cast-fire",
            "shard" => "cast-ice",
            "leaf" or "pebble" => "cast-nature",
            "blot" => "cast-ink",
            "bubble" => "cast-shadow",
            _ => "cast-light",
        };
}
