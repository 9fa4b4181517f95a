/*
 * Builds one large JSON catalogue in memory and loads it four times, each time with a new
 * ContentLoader. For each pass it prints the number of records, the loading time and the memory
 * still held afterwards. The first pass is labelled cold and the others warm, so the order of the
 * passes matters. A loading error ends the benchmark with an exception.
 */
using System.Diagnostics;
using System.Text;
using Tarnwick.Records;

namespace Tarnwick.Benchmarks;

/// Loads a catalogue of about ten thousand records, first in a fresh process, then again.
static class ContentBenchmark
{
    /// <summary>
    /// Each hero brings 8 effects, 8 skills, a unit and a battle of its own: 600 × 18 = 10,800
    /// named records.
    /// </summary>
    const int Heroes = 600;

    public static void Run()
    {
        var json = Encoding.UTF8.GetBytes(Catalogue());
        Console.WriteLine($"  {json.Length / 1024} KB of text");
        for (var i = 0; i < 4; i++)
        {
            // The text is already in memory here, so it does not count as held by the loader.
            var before = GC.GetTotalMemory(true);
            var watch = Stopwatch.StartNew();
            var loader = new ContentLoader();
            loader.Add("catalogue", json);
            var catalogue = loader.Load();
            // Read before the records are counted, so that walking through them is not part of the
            // loading time.
            var time = watch.Elapsed.TotalMilliseconds;
            if (loader.Errors.Count > 0)
                throw new InvalidOperationException(loader.Errors[0].ToString());
            var count =
                catalogue.names.All<SkillData>().Count()
                + catalogue.names.All<SkillEffectData>().Count()
                + catalogue.names.All<UnitData>().Count()
                + catalogue.names.All<BattleData>().Count();
            Console.WriteLine(
                $"  {(i == 0 ? "cold" : "warm")}: {count} records in {time:0} ms, {(GC.GetTotalMemory(true) - before) / 1024 / 1024} MB held (at most 300 ms and 60 MB)"
            );
            // Without this the runtime could collect the loader before the memory is read above,
            // and the printed size would be too small.
            GC.KeepAlive(loader);
        }
    }

    static string Catalogue()
    {
        var text = new StringBuilder("{ \"currency gold\": { \"id\": 1 },");
        for (var h = 0; h < Heroes; h++)
        {
            for (var s = 0; s < 8; s++)
            {
                // Numbers run on across heroes without gaps: hero 2, skill 3 gives 2 × 8 + 3 + 1 =
                // 20, and the last is 4800.
                var id = h * 8 + s + 1;
                text.Append(
                    $$"""
                    "effect e{{h}}-{{s}}": { "id": {{id}}, "nameLoca": "EFFECT_{{id}}", "icon": "icons/effect-{{id}}", "type": "Poison", "category": "Debuff", "target": "SelectedEnnemy", "dynamicValue": 0.2, "dynamicStat": "Attack", "duration": 3, "fx": ["target fx/poison"] },
                    "skill s{{h}}-{{s}}": { "id": {{id}}, "nameLoca": "SKILL_{{id}}", "descriptionLoca": "SKILL_{{id}}_DESC", "icon": "icons/skill-{{id}}", "moveToTarget": true, "coolDown": 2, "effects": [{ "effect": "e{{h}}-{{s}}", "chance": 50 }, { "effect": { "type": "Damage", "dynamicValue": 1.1 } }] },
                    """
                );
            }
            // Ten pairs, from [100, 290] to [1000, 2900], used for both health and attack.
            var curve = string.Join(", ", Enumerable.Range(1, 10).Select(s => $"[{s * 100}, {s * 290}]"));
            text.Append(
                $$"""
                "hero h{{h}}": { "id": {{h
                    + 1}}, "nameLoca": "HERO_{{h}}", "unitNameReference": "h{{h}}", "classes": "Attacker", "races": "God", "icon": "icons/h{{h}}", "visual": "figures/h{{h}}",
                    "skills": { "actions": [["s{{h}}-0", "s{{h}}-1"], ["s{{h}}-2", "s{{h}}-3"]], "ultimate": ["s{{h}}-4", "s{{h}}-5"], "passives": [["s{{h}}-6", "s{{h}}-7"]] },
                    "segments": { "health": [{{curve}}], "attack": [{{curve}}] } },
                "battle b{{h}}": { "id": {{h
                    + 1}}, "costs": ["5 gold"], "loots": ["100 gold", { "simple": "20 gold", "first": true }], "enemy1": { "unit": "h{{h}}", "unitDataType": "PLAYABLE", "level": 3 }, "enemy2": { "unit": "h0", "unitDataType": "PLAYABLE", "level": 3 } },
                """
            );
        }
        // The last battle ends with a comma like the others, so the loader must accept a comma
        // before the closing brace.
        return text.Append('}').ToString();
    }
}
