/*
 * Builds battles for tests out of made-up data: a skeleton without parts, effect recipes in JSON,
 * and units whose numbers are easy to add up. The constructor registers templates and recipes,
 * which the data then refers to by name. Tests combine Effect, Skill and Fighter into units, pass
 * them to Begin or Load, which wrap them in a Bench, and follow the action with Watch. Many
 * expected values elsewhere rest on the numbers here, such as clip times, health, attack and
 * recipe durations, so changing one can break distant tests.
 */
using System.Numerics;
using System.Text;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main;
using Tarnwick.Main.Battle;
using Tarnwick.Records;
using Tarnwick.Tests.Main.Core;
using Xunit;
using Shape = Tarnwick.Engine.Shape;
using SkillEffectData = Tarnwick.Records.SkillEffectData;
using Unit = Tarnwick.Main.Battle.Unit;

namespace Tarnwick.Tests.Main.Fights;

/// A real battle between units that consist only of clips and numbers.
public abstract class Field : WidgetFixture
{
    /// <summary>
    /// The names are used with the prefix "effects/" in template references. Times are in seconds
    /// and lengths in points, 100 to a unit. A loop names the part that repeats, and "then" names
    /// the effect that follows on arrival.
    /// </summary>
    const string effects = """
        {
            "moods": { "steel": { "core": "#FFF", "light": "#FFF", "body": "#FFF", "edge": "#FFF", "bit": "" } },
            "effects": {
                "slash": { "mood": "steel", "duration": 0.4, "effectFx": 0.2 },
                "arrow": { "mood": "steel", "duration": 0.6, "fly": { "time": 0.6, "height": 40 } },
                "bird": { "mood": "steel", "duration": 1, "from": "TopFront", "to": "TopFront", "fly": { "time": 0.4, "height": 20, "heightScaleWithDistance": true, "back": 0.4, "returnChangeDirection": true } },
                "bat": { "mood": "steel", "duration": 1, "from": "TopFront", "to": "TopFront", "fly": { "time": 0.4, "height": 20, "heightScaleWithDistance": true, "back": 0.4, "inverse": true, "returnChangeDirection": true } },
                "mark": { "mood": "steel", "mode": "Permanent", "duration": 1, "loop": [0.2, 0.8] },
                "frog": { "mood": "steel", "mode": "Permanent", "duration": 1.5, "loop": [0.6, 0.8], "changes": [0.2, 1.2] },
                "toad": { "mood": "steel", "mode": "Permanent", "duration": 1.5, "loop": [0.6, 0.8], "changes": [0.2, 1.2], "figure": "figures/frog" },
                "ultimate-frame": { "mood": "steel", "duration": 1, "loop": [0.2, 0.8] },
                "ray": { "mood": "steel", "duration": 0.6, "ray": 200 },
                "bottle": { "mood": "steel", "duration": 0.8, "fly": { "time": 0.4 }, "then": "splash" },
                "splash": { "mood": "steel", "duration": 0.3 },
                "storm": { "mood": "steel", "duration": 0.5, "layers": [{ "on": "TopFront", "keys": [] }, { "on": "MiddleBack", "keys": [] }] },
                "shield": { "mood": "steel", "mode": "Permanent", "duration": 1, "loop": [0.2, 0.8], "layers": [{ "art": "turns", "on": "TopFront", "x": 10, "y": -20, "keys": [{ "t": 0.2 }, { "t": 0.8 }] }] },
                "shield-absorb": { "mood": "steel", "duration": 0.3 },
                "aura": { "mood": "steel", "mode": "DuringTurn", "duration": 1, "loop": [0.2, 0.8] },
                "grave": { "mood": "steel", "duration": 2, "loop": [0.4, 1], "effectFx": 1.5 }
            }
        }
        """;

    protected Field()
    {
        // Earlier tests may have changed settings.
        Preferences.Close();
        Template.AddAll(typeof(Game).Assembly);
        // Fighter refers to this name, so it has to be registered before a battle is loaded.
        Template.Add("figures/tester", () => UnitTemplates.Create(Figure(), "tester"));
        BattleEffects.Connect(assets);
        BattleEffects.Book = new(Encoding.UTF8.GetBytes(effects), _ => null);
        // With all modifiers at 1, elements don't change the damage, and health can be reckoned
        // from the effects alone.
        GameDataManager.Current = new() { defaultBattleConfig = new() { elementalModifiersAsSingleArray = [1, 1, 1, 1, 1, 1, 1, 1, 1] } };
    }

    /// A skeleton with all clips of a unit, but without parts.
    public static SkeletonData Figure()
    {
        var figure = new SkeletonData
        {
            name = "tester",
            bones = [new("root", -1, default)],
            slots = [],
        };
        // Clips are stored by name, so a second one with the same name would replace the first.
        void Clip(string name, float length, params ClipEvent[] events) =>
            figure.clips[name] = new()
            {
                name = name,
                length = length,
                events = events,
            };
        foreach (var idle in new[] { "Idle", "Ready", "Run", "Incapacitated" })
            figure.clips[idle] = new()
            {
                name = idle,
                length = 1,
                loop = true,
            };
        // Each action has three clips of 0.3, 1 and 0.3 s.
        foreach (var action in new[] { "Action A", "Action B", "Ultimate" })
        {
            Clip(action + " Prepare", 0.3f);
            // The effect starts at 0.2 s, before the first hit at 0.3 s. Hits and a heal are in
            // the same clip, so that it suits skills of both kinds. Damage is spread over several
            // hits, which is why tests ask for the last one.
            Clip(action, 1, new("skill_fx", 0.2f), new("hit_low", 0.3f), new("heal", 0.3f), new("hit_low", 0.5f), new("hit_high", 0.7f, 2));
            Clip(action + " Finish", 0.3f);
        }
        foreach (
            var (name, length) in new[]
            {
                ("Hit Small", 0.3f),
                ("Hit Big", 0.5f),
                ("Die", 0.4f),
                ("Lie", 1),
                ("Stand Up", 0.4f),
                ("Idle Variant", 1),
            }
        )
            Clip(name, length);
        return figure;
    }

    /// <summary>
    /// A duration above 0 makes the effect a buff, even a harmful one; otherwise it is instant.
    /// Effect(Damage, 100) is thus instant, without text and without look, while a modifier for 2
    /// turns with the look "mark" is a buff that shows "!" and "effects/mark" on its target. A new
    /// object comes from each call, so tests can go on to set further values on it.
    /// </summary>
    protected static SkillEffectData Effect(
        SkillEffectType type,
        float value,
        int duration = 0,
        SkillEffectTarget target = SkillEffectTarget.SelectedEnnemy,
        string look = ""
    ) =>
        new()
        {
            type = type,
            hardValue = value,
            duration = duration,
            target = target,
            ingameText = type is SkillEffectType.Damage or SkillEffectType.Heal ? "" : "!",
            category = duration > 0 ? SkillEffectCategory.Buff : SkillEffectCategory.Instant,
            skillFx = new()
            {
                fxList = look.Length > 0 ? [new() { target = SkillEffectFxTarget.target, templateRef = new("effects/" + look) }] : [],
            },
        };

    /// <summary>
    /// The looks given here are played by the skill itself on its target, unlike the look of an
    /// Effect, which belongs to the effect. Without looks the list is empty, and the skill works
    /// unseen. With melee the unit runs to its target first.
    /// </summary>
    protected static SkillData Skill(SkillEffectData[] effects, bool melee = false, params string[] looks) =>
        new()
        {
            internalId = 7,
            moveToTarget = melee,
            skillEffectDatas = [.. effects.Select(e => new SkillEffectDataWithChance { skillEffectData = e })],
            skillFxData = new()
            {
                skillFxList =
                [
                    .. looks.Select(l => new SkillFxWithTarget { target = SkillFxTarget.target, templateRef = new("effects/" + l) }),
                ],
            },
        };

    /// <summary>
    /// Health is 1000 and attack 100 in all segments, so the level makes no difference and a damage
    /// effect of 50 takes 50 points. An action or ultimate that is left out still deals 1 damage,
    /// which matters when health is compared exactly. A passive skill that is left out stays null
    /// in its list.
    /// </summary>
    protected static PlayableUnitData Fighter(
        SkillData? first = null,
        SkillData? second = null,
        SkillData? ultimate = null,
        SkillData? passive = null
    )
    {
        var nothing = Skill([Effect(SkillEffectType.Damage, 1)]);
        return new()
        {
            unitNameReference = "tester",
            prefabAssetReference = new("figures/tester"),
            forwardSpeed = 6,
            backwardSpeed = 6,
            segments = new()
            {
                healthSegments = [.. Enumerable.Repeat((1000, 1000), 10)],
                attackSegments = [.. Enumerable.Repeat((100, 100), 10)],
            },
            skills = new()
            {
                actionSkills = [new([first ?? nothing]), new([second ?? nothing])],
                ultimateSkills = new([ultimate ?? nothing]),
                passiveSkills = [new([passive])],
            },
        };
    }

    /// As a player has it: three stars, and level 50.
    protected static PlayableUnitConfig Trained(PlayableUnitData data)
    {
        var hero = new PlayableUnitConfig();
        hero.Init(data, 3, 50, 0, [], 0);
        return hero;
    }

    /// A skill that calls a guest to the place of somebody who has fallen, or to an empty one.
    protected static SkillData Summons(PlayableUnitData guest)
    {
        // The value of -1 is set twice, as the hard and as the dynamic value. The guest is trained
        // like the heroes, so its numbers are the same as those of other fighters.
        var call = Effect(SkillEffectType.Invocation, -1, target: SkillEffectTarget.FreeOrDeathAllyRandomSlot);
        (call.dynamicValue, call.linkedUnit) = (-1, Trained(guest));
        return Skill([call]);
    }

    /// Starts a battle up to the first hero's turn, with all effects loaded.
    protected static Bench Begin(PlayableUnitData[] heroes, PlayableUnitData[] foes)
    {
        // If the first hero can't act within the 30 s that Until allows by default, an exception
        // names the condition.
        var bench = Load(heroes, foes);
        Bench.Until(() => bench.WaitsForOrder);
        return bench;
    }

    /// Loads a battle without starting it, so that scripts can take part from the beginning.
    protected static Bench Load(PlayableUnitData[] heroes, PlayableUnitData[] foes, params BattleScriptData[] scripts) =>
        Load(heroes, foes, null, scripts);

    /// <summary>
    /// Enemies get the same level and stars as Trained gives to heroes, so equal data means equal
    /// strength on both sides. Bench reads four enemies: missing ones become empty places, and a
    /// fifth would be ignored.
    /// </summary>
    protected static Bench Load(
        PlayableUnitData[] heroes,
        PlayableUnitData[] foes,
        List<List<BlessingData>>? blessings,
        params BattleScriptData[] scripts
    ) =>
        new(
            [.. heroes.Select(Trained)],
            [
                .. foes.Select(f => new BattleData.Enemy
                {
                    unitData = f,
                    unitDataType = UnitDataType.PLAYABLE,
                    level = 50,
                    starLevel = 3,
                }),
            ],
            blessings: blessings,
            scripts: scripts
        );

    /// Where a player presses to choose a unit.
    protected static Vector2 PlaceOf(Unit unit) =>
        Shape.Viewer(unit.SlotSelecter.owner)!.WorldToScreen(unit.SlotSelecter.areaSelector.Bounds.Center);

    /// Calls the action in each frame until everything has been shown.
    protected static void Watch(Bench bench, Action<float> see)
    {
        var time = 0f;
        // At least one frame runs before the first check, because a battle can still look quiet
        // right after an order. The callback sees the state after the frame, with times from 1/60
        // s upwards.
        do
        {
            World.Frame(Bench.Step);
            see(time += Bench.Step);
        } while (!bench.IsStill && time < 20);
        // Reached when all is still or after 20 s. In the second case the message tells what each
        // living unit is doing.
        Assert.True(bench.IsStill, bench.Explain());
    }
}
