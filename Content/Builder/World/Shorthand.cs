using System.Globalization;
using BattleLib;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Content.Builder.World;

/// Expands the short forms of the content into all fields that the loader needs: "hero wren" gets pictures and text keys from her name, `{
/// "Poison": 0.3 }` becomes an effect with icon and colours, and "1 > 1.2 > 1.5" a skill with three tiers. The folder `Language` defines
/// these forms, and README.md explains them.
sealed class Shorthand(Node habits, Node effects, Growth growth, Descriptions descriptions, List<ContentError> errors)
{
    /// The fields that only authors write, by kind of record.
    public static readonly IReadOnlyDictionary<string, string[]> Words = new Dictionary<string, string[]>
    {
        ["hero"] = ["health", "attack", "actions", "ultimate", "passives"],
        ["battle"] = ["level", "enemies", "harder"],
    };

    /// Fields for the use of an effect in its skill; all others belong to the effect itself.
    static readonly string[] ofThePlace = ["chance", "startConditions", "simplifiedDescription"];

    /// Passive skills that react. They stack only with other reactions.
    static readonly string[] answers =
    [
        nameof(SkillEffectType.Counter),
        nameof(SkillEffectType.CounterEffectType),
        nameof(SkillEffectType.LaunchSkillOnAllyDeath),
        nameof(SkillEffectType.LaunchSkillOnEnemyDeath),
    ];

    readonly Dictionary<string, string[]> tiers = [];

    /// The category for the effects of skills that last for the whole battle.
    readonly Dictionary<string, string> lasting = [];

    /// The values of each enemy at level 1, from which battles calculate others.
    public IReadOnlyDictionary<string, (double Health, double Attack)> Enemies => enemies;

    readonly Dictionary<string, (double Health, double Attack)> enemies = [];

    public IEnumerable<Entry> Expand(IReadOnlyList<Entry> written)
    {
        var entries = WithShopsNumbered(written).SelectMany(e => Brought(e).Prepend(e)).ToList();
        entries.AddRange([.. entries.Where(e => e.Kind == "blessing").Select(SkillOf).OfType<Entry>()]);
        foreach (var skill in entries.Where(e => e.Kind == "skill"))
            descriptions.Note(skill);
        foreach (var skill in PassiveSkills(entries))
            lasting[skill] = "Passive";
        foreach (var entry in entries)
            WriteOutEffects(entry.Fields, entry.Kind == "skill" ? lasting.GetValueOrDefault(entry.Name) : null);
        foreach (var entry in entries)
            if (habits[entry.Kind]?["has"] is { } usual)
                AddMissing(entry.Fields, Named(usual, entry.Name, entry.Line));
        var skills = entries.Where(e => e.Kind == "skill").SelectMany(Tiers).ToList();
        descriptions.Tidy();
        foreach (var enemy in entries.Where(e => e.Kind == "enemy"))
            enemies[enemy.Name] = (Number(enemy.Fields.Take("health")), Number(enemy.Fields.Take("attack")));
        foreach (var hero in entries.Where(e => e.Kind == "hero"))
            WriteOutHero(hero.Fields);
        foreach (var offer in entries.Where(e => e.Kind == "offer"))
            WriteOutOffer(offer);
        foreach (var missions in entries.Where(e => e.Kind == "missions"))
            MissionShorthand.WriteOut(missions.Fields);
        foreach (var battle in entries.Where(e => e.Kind == "battle"))
            WriteOutEnemies(battle.File, battle.Fields);
        return [.. entries.Where(e => e.Kind != "skill"), .. skills];
    }

    /// The game refers to a shop by its position in the list of all shops. Content files use "shop market" instead, so that the list can
    /// change.
    static IEnumerable<Entry> WithShopsNumbered(IReadOnlyList<Entry> entries)
    {
        var shops = (entries.FirstOrDefault(e => e.Kind == "game")?.Fields["shopMenuList"]?.Items ?? []).ConvertAll(s => "shop " + s.Text);
        return entries.Select(e => new Entry(
            e.File,
            e.Line,
            e.Key,
            e.Fields.Map(leaf => shops.IndexOf(leaf.Text) is >= 0 and var place ? Node.Of(leaf.Line, place) : leaf)
        ));
    }

    /// Records that belong to another one, such as the shards of a hero.
    IEnumerable<Entry> Brought(Entry entry) =>
        (habits[entry.Kind]?["brings"]?.Fields ?? []).Select(f => new Entry(
            entry.File,
            entry.Line,
            f.Name.Replace("*", entry.Name),
            Named(f.Value, entry.Name, entry.Line)
        ));

    /// * is the record's name, ^ its name in capitals.
    static Node Named(Node pattern, string name, int line) =>
        pattern.Map(leaf => !leaf.IsText ? leaf : Node.Of(line, leaf.Text.Replace("*", name).Replace("^", Entry.InCapitals(name))), line);

    static void AddMissing(Node fields, Node usual)
    {
        foreach (var (name, value) in usual.Fields!)
            if (fields[name] == null)
                fields.Add(name, value);
    }

    static double Number(Node? node) => double.TryParse(node?.Text, CultureInfo.InvariantCulture, out var number) ? number : 0;

    /// Heroes and summons have lists of them, enemies a single one.
    static IEnumerable<string> PassiveSkills(IEnumerable<Entry> entries) =>
        entries
            .SelectMany(e => (Node?[])[e.Fields["passives"], e.Fields["passiveSkill"]])
            .OfType<Node>()
            .SelectMany(skills => skills.Items ?? [skills])
            .Select(skill => skill.Text);

    /// A blessing can have effects of its own. They become a skill with its name. Without effects it only brings more of some rewards.
    Entry? SkillOf(Entry blessing)
    {
        var key = "BLESSING_" + Entry.InCapitals(blessing.Name);
        if (blessing.Fields.Take("effects") is not { Items.Count: > 0 } effects)
        {
            if (blessing.Fields["skill"] == null)
                AddMissing(
                    blessing.Fields,
                    Node.Object(
                        blessing.Line,
                        ("customName", Node.Of(blessing.Line, key)),
                        ("customDescription", Node.Of(blessing.Line, key + "_TEXT")),
                        ("customIcon", blessing.Fields.Take("icon") ?? Node.Of(blessing.Line, ""))
                    )
                );
            return null;
        }
        var name = "blessing-" + blessing.Name;
        blessing.Fields.Add("skill", Node.Of(blessing.Line, name));
        lasting[name] = "Buff, Blessing";
        var skill = Node.Object(
            blessing.Line,
            ("nameLoca", Node.Of(blessing.Line, key)),
            ("descriptionLoca", Node.Of(blessing.Line, key + "_TEXT")),
            ("effects", effects)
        );
        foreach (var field in (string[])["icon", "targetSide"])
            if (blessing.Fields.Take(field) is { } value)
                skill.Add(field, value);
        return new(blessing.File, blessing.Line, "skill " + name, skill);
    }

    void WriteOutEffects(Node node, string? category)
    {
        foreach (var item in node.Items ?? [])
            WriteOutEffects(item, category);
        foreach (var (name, value) in node.Fields ?? [])
        {
            WriteOutEffects(value, category);
            if (name != "effects")
                continue;
            for (var i = 0; i < value.Items?.Count; i++)
                value.Items[i] = WriteOutEffect(value.Items[i], category);
        }
    }

    /// Effects of passive skills and blessings last for the whole battle, even after a death. They cannot be removed, and show no
    /// animation.
    static Node AsLasting(Node usual, string category)
    {
        var lasting = Node.Object(
            usual.Line,
            usual.Fields!.Where(f => f.Name != "fx").Select(f => f.Name == "category" ? (f.Name, Node.Of(f.Value.Line, category)) : f)
        );
        if (usual["duration"] is not { Text: not "#" })
            return lasting;
        lasting.Take("duration");
        lasting.Add("duration", Node.Of(usual.Line, 999));
        // Otherwise a buff of two turns would replace the permanent effect, and leave nothing behind.
        var flags = answers.Contains(usual["type"]?.Text)
            ? SkillEffectFlags.KeepAfterDeath
            : SkillEffectFlags.KeepAfterDeath | SkillEffectFlags.Stackable;
        var others = lasting.Take("flags") is { } written ? $"{written.Text}, " : "";
        lasting.Add("flags", Node.Of(usual.Line, others + flags));
        return lasting;
    }

    Node WriteOutEffect(Node written, string? category)
    {
        if (written.Fields?.Find(f => effects[f.Name] != null) is not { Name: { } word } found)
            return written;
        var place = Node.Object(written.Line, written.Fields.Where(f => ofThePlace.Contains(f.Name)));
        var effect = Node.Object(written.Line, written.Fields.Where(f => f.Name != word && !ofThePlace.Contains(f.Name)));
        var usual = (category != null ? AsLasting(effects[word]!, category) : effects[word]!).Map(
            leaf => leaf.Text == "#" ? found.Value : leaf,
            written.Line
        );
        // Flags of a single effect are added to the common ones.
        if (category != null && usual["flags"] is { } common && effect.Take("flags") is { } own)
            effect.Add("flags", Node.Of(own.Line, $"{own.Text}, {common.Text}"));
        AddMissing(effect, usual);
        if (effect["icon"] != null)
        {
            var key = "EFFECT_" + Entry.InCapitals(word);
            AddMissing(
                effect,
                Node.Object(
                    written.Line,
                    ("nameLoca", Node.Of(written.Line, key)),
                    ("descriptionLoca", Node.Of(written.Line, key + "_TEXT")),
                    ("ingameText", Node.Of(written.Line, key)),
                    ("ingameTextTarget", Node.Of(written.Line, "target"))
                )
            );
        }
        place.Add("effect", effect);
        return place;
    }

    /// "20 > 30 > 40" in a skill are its values at the first, second and third tier. Each tier becomes a record.
    IEnumerable<Entry> Tiers(Entry skill)
    {
        var count = 1;
        skill.Fields.Map(leaf =>
        {
            count = Math.Max(count, leaf.Text.Split(" > ").Length);
            return leaf;
        });
        tiers[skill.Name] = [.. Enumerable.Range(1, count).Select(tier => tier == 1 ? skill.Name : $"{skill.Name}-{tier}")];
        for (var tier = 0; tier < count; tier++)
        {
            var fields = skill.Fields.Map(leaf => OfTier(leaf, tier));
            descriptions.Describe(skill.Name, fields, tier);
            yield return new(skill.File, skill.Line, "skill " + tiers[skill.Name][tier], fields);
        }
    }

    static Node OfTier(Node leaf, int tier)
    {
        var steps = leaf.Text.Split(" > ");
        if (steps.Length == 1)
            return leaf;
        var now = steps[Math.Min(tier, steps.Length - 1)];
        return new() { Text = now, IsText = !double.TryParse(now, CultureInfo.InvariantCulture, out _) };
    }

    /// Health and attack at level 1 become ten segments, and skills become lists of their tiers.
    void WriteOutHero(Node hero)
    {
        Gather("segments", ["health", "attack"], first => growth.Segments(first.Line, Number(first)));
        Gather("skills", ["actions", "ultimate", "passives"], s =>
            s.Items == null ? AllTiers(s) : Node.List(s.Line, s.Items.Select(AllTiers))
        );

        // What is missing is left to the rules for heroes.
        void Gather(string name, string[] parts, Func<Node, Node> writeOut)
        {
            var written = parts.Select(part => (part, Value: hero.Take(part))).Where(p => p.Value != null).ToList();
            if (written.Count > 0)
                hero.Add(name, Node.Object(written[0].Value!.Line, written.Select(p => (p.part, writeOut(p.Value!)))));
        }
    }

    /// `"promo": { "kind": "scheduled" }` and `"cost": { "kind": "ad" }` are sufficient: the other fields follow from the offer's number
    /// and name.
    static void WriteOutOffer(Entry offer)
    {
        var (line, name) = (offer.Line, Node.Of(offer.Line, offer.Name));
        if (offer.Fields["promo"] is { } promo && promo["kind"]?.Text is { } kind)
        {
            AddMissing(promo, Node.Object(line, (kind == "scheduled" ? "schedulerId" : "unlockId", Node.Of(line, offer.Key))));
            AddMissing(offer.Fields, Node.Object(line, ("promoType", Node.Of(line, kind.ToUpperInvariant()))));
        }
        if (offer.Fields["cost"] is not { } price)
            return;
        if (price["kind"]?.Text == "ad")
        {
            var ids = Node.Object(line, ("androidAdId", name), ("trackingName", name));
            AddMissing(price, Node.Object(line, ("placementId", name), ("mediationAdIds", ids)));
        }
        else if (price["IAPId"] is { } product)
            AddMissing(price, Node.Object(line, ("androidItemId", product)));
    }

    Node AllTiers(Node skill) =>
        Node.List(skill.Line, tiers.GetValueOrDefault(skill.Text, [skill.Text]).Select(name => Node.Of(skill.Line, name)));

    /// `"level": 7, "enemies": ["brackle", "", "honk +2", "gnaw boss"]`: a goblin, an empty place, a goose of level 9, and a boss.
    void WriteOutEnemies(string file, Node battle)
    {
        var written = battle.Take("level");
        if (written is { IsText: true })
        {
            errors.Add(new(file, written.Line, $"a level is a number, not \"{written.Text}\""));
            written = Node.Of(written.Line, 1);
        }
        var level = (int)Number(written);
        // What the enemies alone do not tell: a limit of turns, or somebody who joins later.
        var harder = (int)Number(battle.Take("harder"));
        if (battle.Take("enemies") is not { Items: { } places })
            return;
        if (places.Count > GameConstants.maxUnitsPerTeam)
        {
            errors.Add(
                new(file, places[0].Line, $"there are {places.Count} enemies, and at most {GameConstants.maxUnitsPerTeam} find room")
            );
            places.RemoveRange(GameConstants.maxUnitsPerTeam, places.Count - GameConstants.maxUnitsPerTeam);
        }
        for (var i = 0; i < places.Count; i++)
        {
            var (place, line) = (places[i], places[i].Line);
            if (place.Fields != null)
                battle.Add($"enemy{i + 1}", place);
            if (place.Text == "")
                continue;
            var words = place.Text.Split(' ');
            var own = level + words.Where(w => w[0] == '+').Sum(w => int.Parse(w, CultureInfo.InvariantCulture));
            var enemy = Node.Object(
                line,
                ("unit", Node.Of(line, words[0])),
                ("level", Node.Of(line, own)),
                ("starLevel", Node.Of(line, Growth.StarsAt(own))),
                (
                    "skillBonus",
                    Node.Of(line, harder + growth.SkillBonus(!enemies.ContainsKey(words[0]), own, places.Count(p => p.Text != "")))
                )
            );
            if (enemies.TryGetValue(words[0], out var stats))
            {
                enemy.Add("hp", Node.Of(line, growth.OfEnemy(stats.Health, own)));
                enemy.Add("attack", Node.Of(line, growth.OfEnemy(stats.Attack, own)));
            }
            else
                enemy.Add("unitDataType", Node.Of(line, "PLAYABLE"));
            if (words.Contains("boss"))
                enemy.Add("ennemyType", Node.Of(line, "BOSS"));
            battle.Add($"enemy{i + 1}", enemy);
        }
    }
}
