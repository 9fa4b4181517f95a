/*
 * Tests the builder that turns the JSON files of the world into the game's catalogue, and above
 * all the errors it reports. Tests of sound content read the real sources, in part through one
 * shared lazy builder. Tests of mistakes copy the real world or the tiny test village into a
 * temporary folder, replace a piece of text there, build again and look at the messages. CopyOf
 * and Copy prepare that folder, ErrorsAfter makes the changes and builds, and AreNamed also checks
 * that each mistake causes its own error and no other. Some tests compare the content with the C#
 * sources of the server, which they search as plain text.
 */
using System.Text;
using System.Text.RegularExpressions;
using Tarnwick.Content.Builder.World;
using Tarnwick.Records;
using Xunit;

namespace Tarnwick.Tests.Content;

public sealed class WorldTests : IDisposable
{
    static readonly string Sources = Path.Combine(ArtTests.Sources, "..", "World");

    /// <summary>
    /// xUnit makes a new instance for each test case, so each has a folder of its own, and cases
    /// cannot see each other's changes.
    /// </summary>
    readonly string folder = Directory.CreateTempSubdirectory("tarnwick-world").FullName;

    /// <summary>
    /// The folder may hold symbolic links to the real pictures, sounds and program. A recursive
    /// delete removes such links themselves and does not go into the folders they point to.
    /// </summary>
    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public void The_content_has_no_errors_and_can_be_read_by_the_game()
    {
        // The numbers are read before the build because a build without errors writes numbers for
        // new records into this same file. If a record was added and its number is not in ids.json
        // yet, the comparison below fails.
        var numbers = File.ReadAllText(Path.Combine(Sources, "ids.json"));
        var (catalogue, errors) = WorldBuilder.Build(Sources);
        Assert.Empty(errors);
        Assert.Equal(numbers, File.ReadAllText(Path.Combine(Sources, "ids.json")));

        // The catalogue goes through the game's own loader as well, since a build without errors
        // does not prove that the game can read the result.
        var loader = new ContentLoader();
        loader.Add("catalogue", catalogue);
        var world = loader.Load();
        Assert.Empty(loader.Errors);
        Assert.Contains(world.GetPlayableUnitDataList().Values, h => h.name == "wren");
        // GetLoca takes the language by reference and may replace it, as the test with es-MX
        // shows, so it needs a variable and not a literal.
        var (key, french) = ("fr-FR", default(Dictionary<string, string>));
        french = world.loca.GetLoca(ref key, null);
        Assert.Equal("Wren Sept-Lieues", french!["HERO_WREN"]);
        Assert.Empty(new Texts(Path.Combine(Sources, "Texts"), []).FrenchFaults);
    }

    /// Shares are in percent, numbers of effects are not.
    [Theory]
    [InlineData("SKILL_TAD_LILY_PAD_TEXT_2", "2 at a time, and heals by 160%")]
    [InlineData("SKILL_MIRELLE_LOUDER_TEXT_1", "first 10% attack")]
    [InlineData("SKILL_WREN_HOP_TEXT_1_CARD_PLURAL", "harder.\n{0} ({2}")]
    public void Skills_describe_their_values(string key, string part) => Assert.Contains(part, world.Value.Texts.English[key]);

    /// Of two equal effects only one has a text.
    [Fact]
    public void No_card_of_a_skill_says_the_same_twice() => Assert.All(world.Value.Records.OfType<SkillData>(), skill =>
        {
            // Builds the lines as a player would read them: the text gets the effect's name as
            // {0}, its chance as {1} and its duration as {2}, and a duration above 1 picks the
            // text whose key ends in _PLURAL. Effects with an empty description are left out,
            // which is how one of two equal effects stays silent.
            var lines = skill
                .skillEffectDatas.Where(e => e.simplifiedDescription.Length > 0)
                .Select(e =>
                    string.Format(
                        world.Value.Texts.English[e.simplifiedDescription + (e.skillEffectData.duration > 1 ? "_PLURAL" : "")],
                        e.skillEffectData.nameLoca,
                        e.hitChance,
                        e.skillEffectData.duration
                    )
                )
                .SelectMany(text => text.Split('\n'))
                .ToList();
            // Distinct keeps the first of equal lines, so the lines "a", "b", "a" are compared
            // with "a", "b", and the test fails.
            Assert.Equal(lines.Distinct(), lines);
        });

    /// <summary>
    /// Ties the server's code to the texts: a new refusal code there fails here until an English
    /// text exists or the code is added to the list of exceptions.
    /// </summary>
    [Fact]
    public void Each_refusal_of_the_server_has_a_text()
    {
        // The program has texts of its own for these.
        string[] unread =
        [
            "FILE_NOT_FOUND",
            "UNKNOWN_FAULT",
            "WRONG_SECRET",
            "NAME_UNKNOWN",
            "WORD_NOT_REPEATED",
            "TOO_MANY_TRIES",
            "PRODUCT_UNAVAILABLE",
            "DUPLICATE_TRANSACTION",
            "EXISTING_PURCHASE_PENDING",
            "ERR_JOIN_ON_COOLDOWN",
        ];
        // The files are joined as raw JSON, not parsed, because the pattern further down looks for
        // the key, the colon and the text just as they are written, with one space after the
        // colon.
        var texts = string.Concat(Directory.GetFiles(Path.Combine(Sources, "Texts", "en")).Select(File.ReadAllText));
        // Finds codes that stand as a literal right after "Refusal(", in capitals and underscores.
        // It reads the files directly in the two folders, not those in folders below them. The set
        // drops codes that are used more than once.
        var refusals = Directory
            .GetFiles(Path.Combine(ArtTests.Sources, "../../Server/Rules"), "*.cs")
            .Concat(Directory.GetFiles(Path.Combine(ArtTests.Sources, "../../Server"), "*.cs"))
            .SelectMany(file => Regex.Matches(File.ReadAllText(file), "Refusal\\(\"([A-Z_]+)\""))
            .Select(refusal => refusal.Groups[1].Value)
            .ToHashSet();
        // Guards the search itself. If the call were renamed or the pattern no longer matched, the
        // set would be empty, and a check of all its members would pass without testing anything.
        Assert.True(refusals.Count > 30);
        // Nothing would fill a gap.
        Assert.All(refusals.Except(unread), code => Assert.Matches($"\"{code}\": \"[^{{\"]+\"", texts));
        // Items other than currencies need a text for the case that a player has too few of them.
        // Its key is put together from the item's name key, so renaming that key means renaming
        // this one too.
        foreach (var item in world.Value.Records.OfType<ItemData>().Where(i => i is not CurrencyItemData && i.nameLoca.Length > 0))
            Assert.Contains("ERROR_NOT_ENOUGH_" + item.nameLoca, world.Value.Texts.English.Keys);
    }

    /// <summary>
    /// An objective that cannot be worked out from the saved state moves on only when the server
    /// reports the deed. This looks for such a report, a call of Did with the objective's type,
    /// anywhere in the server's sources.
    /// </summary>
    [Fact]
    public void The_server_counts_each_kind_of_errand()
    {
        var rules = string.Concat(
            Directory.GetFiles(Path.Combine(ArtTests.Sources, "../../Server"), "*.cs", SearchOption.AllDirectories).Select(File.ReadAllText)
        );
        var kinds = world.Value.Records.OfType<MissionListData>().SelectMany(l => l.missions).SelectMany(m => m.objectives).ToList();
        // The others can be read from the player's state.
        var counted = kinds.Where(o => !o.IsSaveDependent()).Select(o => o.type).Distinct().ToList();
        // As with the refusals, an empty or very short list would make the next check pass for
        // nothing.
        Assert.True(counted.Count > 5);
        Assert.All(counted, type => Assert.Contains($"Did(MissionObjectiveType.{type}", rules));
    }

    /// Each fault causes a plain message with its file and line, and at most two others.
    [Theory]
    [InlineData("\"ai\": \"brave\"", "\"ai\": \"brawe\"", "there is no ai \"brawe\" (did you mean \"brave\"?)")]
    [InlineData("[\"bite\", ", "[\"byte\", ", "there is no skill \"byte\" (did you mean \"bite\"?)")]
    [InlineData("{ \"Shield\":", "{ \"Sheild\":", "a skill effect with chance has no \"Sheild\"")]
    [InlineData("{ \"Drain\":", "{ \"Damage\":", "SteppedPassive needs a first action that drains")]
    [InlineData("\"skills/Claws\"", "\"skills/Clows\"", "there is no picture \"skills/Clows\"")]
    [InlineData("[\"battle green-1\", ", "[", "no region lists this battle")]
    [InlineData("\"unlockConditions\": [\"green-1\"]", "\"unlockConditions\": [\"green-2\"]", "nothing that can be won opens this battle")]
    [InlineData("\"weight\": 2", "\"weight\": 0.7", "weights are whole numbers above 0")]
    [InlineData(
        "\"hero wren\": {",
        "\"hero wren\": { \"battleShortcutIds\": [\"battle green-1\"],",
        "its page leads to green-1, which does not give it"
    )]
    [InlineData("\"region\": \"pit\", ", "", "it needs \"region\"")]
    [InlineData("\"mode\": \"FARMING\", ", "\"mode\": \"FARMING\", \"nameLocal\": \"pit\", ", "\"nameLocal\" has no effect")]
    [InlineData("fbc be B E", "fbc b B E", "\"b\" must have an even number of cells, or no path leads there")]
    [InlineData("LEVEL_UP_UNIT 3", "LEVEL_UP_UNIT 0", "goal is 0: it must be above 0")]
    [InlineData("\"button\": \"HeroesButton\"", "\"button\": \"Heros\"", "the step \"look\" points at \"Heros\", which no screen has")]
    [InlineData("\"isLoginRequired\": true, ", "", "no step asks for an account")]
    [InlineData("\"at\": \"MENU HOME\", ", "", "the step \"look\" has a name, but no screen on which it could continue")]
    [InlineData("\"button\": \"BattleButton\"", "\"button\": \"\"", "the lesson \"again\" points at \"\", which no screen has")]
    [InlineData(
        "\"Le Pré\"",
        "\"Le Pré {0}\"",
        "REGION_GREEN has other gaps than in English: {0} instead of nothing",
        "Texts/fr/village.json"
    )]
    [InlineData("\"nodeType\": \"CASTLE\"", "\"nodeType\": \"SPOT_STAR\", \"numUnlockStars\": 4", "it asks 4 stars, and green has 3")]
    [InlineData("be B E", "be BBB E", "\"BBB\" must be a single cell")]
    [InlineData("\"group\": \"one-penny\"", "\"group\": \"pennies\"", "it leads back to itself")]
    [InlineData("\"0.1 > 0.2\"", "\"0.1 > 0.2\", \"linkedSkill\": \"sulk\"", "skills that lead to each other")]
    [InlineData("\"missions\": [{", "\"missions\": [{ \"previousMissionId\": 7,", "mission 1 comes after one that is not here")]
    [InlineData(
        "\"game village\":",
        "\"cinematic storm\": { \"actions\": [{ \"type\": \"TIMELINE\", \"timelineName\": \"Thunder\" }] }, \"game village\":",
        "it has no timeline \"Thunder\""
    )]
    [InlineData(
        "\"game village\":",
        "\"fake leaderboard geese\": { \"players\": [{ \"score\": 5 }, { \"score\": 5 }] }, \"game village\":",
        "the highest score stands first"
    )]
    [InlineData(
        "\"hero wren\": {",
        "\"shard feather\": {}, \"hero wren\": { \"shard\": \"feather\",",
        "its shard must be the shard of this hero"
    )]
    [InlineData(
        "\"game village\":",
        "\"offer a\": { \"cost\": { \"kind\": \"money\", \"IAPId\": \"x\" }, \"loots\": [\"1 penny\"] }, \"offer b\": { \"cost\": { \"kind\": \"money\", \"IAPId\": \"x\" }, \"loots\": [\"1 penny\"] }, \"game village\":",
        "a is the store's x, too"
    )]
    [InlineData(
        "\"game village\":",
        "\"offer pond\": { \"cost\": { \"kind\": \"items\", \"free\": true }, \"loots\": [{ \"nested\": \"pennies\" }] }, \"game village\":",
        "its odds are not all listed"
    )]
    [InlineData(
        "\"game village\":",
        "\"offer bad\": { \"cost\": { \"kind\": \"items\", \"costs\": [\"-3 penny\"] }, \"loots\": [\"1 penny\"] }, \"game village\":",
        "quantity is -3: it must be above 0"
    )]
    [InlineData("\"game village\":", "\"offer bad\": { \"loots\": [\"1 penny\"] }, \"game village\":", "it needs a \"cost\"")]
    [InlineData(
        "\"game village\":",
        "\"offer bad\": { \"cost\": { \"kind\": \"items\", \"free\": true }, \"visualLoots\": [\"10 penny\"], \"loots\": [\"1 penny\"] }, \"game village\":",
        "it shows 10 penny, and gives 1"
    )]
    [InlineData("s be fbc be", "s be f.. be", "no path leads on from the \"e\" in \"be\"")]
    [InlineData("\"health\": 100, \"attack\": 25", "\"health\": 100", "it needs health and attack, both above 0")]
    [InlineData("\"louder\", \"sulk\"", "\"louder\"", "it needs 2 actions, an ultimate and 3 passives")]
    [InlineData("\"level\": 1, \"enemies\": [\"honk\"]", "\"level\": 9000, \"enemies\": [\"honk\"]", "honk has the level 9000")]
    [InlineData("\"enemies\": [\"honk\"]", "\"enemies\": [\"honk\", \"honk\", \"honk\", \"honk\", \"honk\"]", "there are 5 enemies")]
    [InlineData("\"enemies\": [\"honk\"]", "\"enemys\": [\"honk\"]", "a battle has no \"enemys\" (did you mean \"enemies\"?)")]
    [InlineData("\"level\": 1, ", "\"level\": 1, \"level\": 2, ", "\"level\" is written twice")]
    [InlineData("\"coolDown\": 3", "\"coolDown\": -2", "coolDown is -2: it must be at least 0")]
    [InlineData("{ \"Growth\": 0.1 }", "{ \"Growth\": 0.1, \"chance\": 500 }", "its chance is 500")]
    [InlineData("\"missions\": [{", "\"missions\": [{ \"after\": 1,", "mission 1 comes after itself")]
    [InlineData("\"regions\": [\"green\"]", "\"regions\": []", "add it to the \"regions\" of \"game mode story\"")]
    [InlineData("\"level\": 1, ", "\"level\": 1 ", "not readable: a comma or a quotation mark is missing before this '\"'")]
    [InlineData("\"level\": 1, ", "\"level\": \"high\", ", "a level is a number, not \"high\"")]
    [InlineData("\"loots\": [\"1 penny\"]", "\"loots\": \"1 penny\"", "a list is expected here")]
    [InlineData("\"unlockConditions\": [\"green-1\"]", "\"harder\": 1", "it is open from the beginning")]
    [InlineData(", \"bossBattleSequenceIds\": [\"battle green-2\"]", "", "add this tower to the \"bossBattleSequenceIds\" of green")]
    [InlineData(
        "\"battles\": [\"battle green-1\", ",
        "\"map\": \"regions/goblinmarket\", \"battles\": [\"battle green-1\", \"battle green-1\", \"battle green-1\", ",
        "its map has places for 3 of its 4 battles"
    )]
    [InlineData(
        "\"game village\":",
        "\"story events home\": { \"sequences\": [{ \"battle\": \"battle green-1\", \"endsStory\": true }] }, \"game village\":",
        "the story ends (endsStory) after green-1, but green-2 is its last battle"
    )]
    [InlineData("\"game village\":", "\"battle script nap\": {}, \"game village\":", "no battle names this script")]
    [InlineData("\"races\": \"Monster\"", "\"races\": \"Royal\"", "its family is Royal, and its last passive family-monster")]
    [InlineData(
        "\"loot group pennies\": { \"groups\": [{ \"group\": \"one-penny\"",
        "\"offer o\": { \"cost\": { \"kind\": \"items\", \"free\": true }, \"loots\": [{ \"nested\": \"pennies\" }] }, \"loot group pennies\": { \"groups\": [{ \"group\": \"pennies\"",
        "it leads back to itself"
    )]
    public void An_error_is_reported_in_one_clear_line(string sound, string broken, string message, string file = "village.json")
    {
        // The village has no language settings of its own, so they come from the real world. Copy
        // does not overwrite, so a file of the same name in both places would make it fail.
        var village = CopyOf(Path.Combine(ArtTests.Sources, "../../Tests/Content/Village"));
        Copy(Path.Combine(Sources, "Language"), Path.Combine(village, "Language"));
        // The village breaks some rules because it is so small.
        var known = new WorldBuilder(village).Errors;

        var path = Path.Combine(village, file);
        var text = File.ReadAllText(path);
        // Just the first place where the text occurs is changed, so a row must quote enough to hit
        // the right one. The assertion after this tells a row that has gone stale from a message
        // that is missing.
        var place = text.IndexOf(sound, StringComparison.Ordinal);
        Assert.True(place >= 0);
        // An empty replacement cuts the text out: without "region": "pit", the record lacks that
        // entry, and the builder must say so.
        File.WriteAllText(path, text[..place] + broken + text[(place + sound.Length)..]);
        // Takes away what the untouched village already reports, so that the mistake answers only
        // for the errors it adds.
        var errors = new WorldBuilder(village).Errors.Except(known).ToList();
        // The error must point at the file that was changed. The message is compared by its
        // beginning, so a row may leave out a tail such as a list of suggestions.
        Assert.Contains(errors, e => e.File == file && e.Message.StartsWith(message));
        Assert.True(errors.Count < 4, string.Join('\n', errors));
    }

    /// <summary>
    /// Covers both halves of the rule for ids.json: a build with errors leaves the file as it was,
    /// and a build without errors adds the missing numbers and keeps the old ones.
    /// </summary>
    [Fact]
    public void New_records_get_new_numbers_as_soon_as_the_content_has_no_errors()
    {
        var copy = CopyOf(Sources);
        var file = Path.Combine(copy, "ids.json");
        var old = Numbers();
        // Forgets the numbers of two records that still exist in the content, which makes them
        // look newly written.
        var known = old.Where(n => n.Key is not ("hero wren" or "skill brackle-bite")).ToDictionary();
        File.WriteAllText(file, System.Text.Json.JsonSerializer.Serialize(known));
        var texts = Path.Combine(copy, "Texts", "en", "heroes.json");
        // With the new ending the file is no longer a JSON file of the content, so the heroes lose
        // their English texts and the build must fail.
        File.Move(texts, texts + ".away");
        Assert.NotEmpty(WorldBuilder.Build(copy).Errors);
        Assert.Equal(known, Numbers());

        File.Move(texts + ".away", texts);
        Assert.Empty(WorldBuilder.Build(copy).Errors);
        var numbers = Numbers();
        Assert.Equal(old.Keys.Order(), numbers.Keys.Order());
        // New numbers follow the highest known one: if that is 1500, the two get 1501 and 1502,
        // and gaps further down are not filled. Sorting the differences leaves open which record
        // comes first.
        Assert.Equal([1, 2], numbers.Where(n => !known.ContainsKey(n.Key)).Select(n => n.Value - known.Values.Max()).Order());

        // Reads the file again at each call, so that it shows what the latest build has left
        // there.
        Dictionary<string, int> Numbers() => System.Text.Json.JsonSerializer.Deserialize<Dictionary<string, int>>(File.ReadAllText(file))!;
    }

    [Fact]
    public void Missing_translations_are_shown_in_English()
    {
        Copy(Path.Combine(ArtTests.Sources, "../../Tests/Content/Village/Texts"), folder);
        Directory.CreateDirectory(Path.Combine(folder, "es"));
        // An empty file is enough to make Spanish a language of the game, with each text still
        // missing.
        File.WriteAllText(Path.Combine(folder, "es", "start.json"), "{}");
        var faults = new List<ContentError>();
        var texts = new Texts(folder, faults);
        Assert.Empty(faults);
        Assert.Equal(["REGION_GREEN"], texts.Missing["es"]);
        // Nothing is stored for es-MX, so the lookup falls back to es and writes that into the
        // key. The text that Spanish lacks comes from English, while Missing still lists it for
        // the translators.
        var (key, shown) = ("es-MX", texts.Languages.ToLocaSettings());
        Assert.Equal("The Green", shown.GetLoca(ref key, null)!["REGION_GREEN"]);
        Assert.Equal("es", key);
    }

    [Fact]
    public void French_texts_are_complete_and_their_marks_stay_with_their_words()
    {
        Directory.CreateDirectory(Path.Combine(folder, "en"));
        File.WriteAllText(Path.Combine(folder, "en", "a.json"), """{ "A": "Yes!", "B": "No!", "C": "Oh!" }""");
        Directory.CreateDirectory(Path.Combine(folder, "fr"));
        File.WriteAllText(Path.Combine(folder, "fr", "a.json"), """{ "A": "Oui !", "B": "Non\u00a0!" }""");
        // Collection demands exactly these two faults in this order: the missing text first, then
        // the wrong space, although A comes before C in the file.
        Assert.Collection(
            new Texts(folder, []).FrenchFaults,
            f => Assert.StartsWith("C has no French text", f.Message),
            f => Assert.StartsWith("A needs a no-break space", f.Message)
        );
    }

    /// <summary>
    /// These mistakes keep the files readable and would show only in play. One example: when the
    /// recipe gives yarn instead of dust, 1 yarn becomes 5, which can be turned into 25, and so on
    /// without end. Another: a name in ids.json without a record counts as a lost record, so
    /// whoever renames a record must rename it there too and keep its number.
    /// </summary>
    [Fact]
    public void What_would_catch_rob_or_pay_players_is_an_error() =>
        AreNamed(
            ("starts.json", "\"50 milk\", \"100 gems\"", "\"50 milk\", \"50 gems\"", "the step \"first-wish\" costs 100 gems"),
            ("minigames.json", "\"Socks\", \"target", "\"Sock\", \"target", "there is no \"Sock\" in the little games"),
            (
                "Regions/inkspill.json",
                "\"level\": 62",
                "\"level\": 62, \"costs\": [\"5000 energy\"]",
                "it costs 5000 energy, and nobody can have more than 90"
            ),
            (
                "ids.json",
                "\"hero wren\"",
                "\"hero wrenna\": 1999, \"hero wren\"",
                "players would lose \"hero wrenna\": write its new name here"
            ),
            ("Shop/goods.json", "\"100 market-penny\"", "\"100 lantern-token\"", "goblin-market uses it, and lantern-token belongs to"),
            ("Regions/kettledown.json", "\"loots\": [", "\"loots\": [\"100 gems\", ", "it costs nothing and brings gems each time"),
            ("gear.json", "\"dust\", \"amount\": 5 }", "\"yarn\", \"amount\": 5 }", "it turns 1 yarn into 5, again and again"),
            ("calendars.json", "[\"50 gems\"]", "[\"50 gems\", \"1 gold\"]", "each day needs a present, and can show only one"),
            ("Heroes/ambrose.json", "\"0.1 > 0.15\"", "\"-1 > -1\"", "it takes all health")
        );

    /// <summary>
    /// No single value is wrong here; the battle just becomes too hard when the script's turn 9
    /// becomes turn 2. The builder can know this only by playing it, and ten defeats in ten tries
    /// make it an error.
    /// </summary>
    [Fact]
    public void Battles_are_fought_to_find_those_that_nobody_can_win() =>
        AreNamed(
            (
                "scripts.json",
                "\"turn\": 9 }], \"actions\": [",
                "\"turn\": 2 }], \"actions\": [",
                "tilda, tansy, meg lose it 10 times out of 10"
            )
        );

    /// <summary>
    /// The counterpart of the two tests above: changes that come close to those mistakes but do no
    /// harm. All are made in one copy, and a single error fails the test, so a rule that is made
    /// stricter shows here if it goes too far.
    /// </summary>
    [Fact]
    public void Generous_and_unusual_content_is_no_error() =>
        Assert.Empty(
            ErrorsAfter(
                // A hero whom the first wish would bring, so that nobody has to pay for it.
                ("starts.json", "{ \"unitData\": \"meg\" }],", "{ \"unitData\": \"meg\" }, { \"unitData\": \"tuft\" }],"),
                ("starts.json", "\"50 milk\", \"100 gems\"", "\"50 milk\", \"1 gems\""),
                // 40 gems for 30, but only twice a day.
                ("Shop/goods.json", "\"visualLoots\": [\"20 energy\"], \"loots\": [\"20 energy\"]", "\"loots\": [\"40 gems\"]"),
                ("Shop/pond.json", "\"offer penny-dip\": {", "\"offer penny-dip\": { \"displayedCount\": [5],"),
                ("gear.json", "\"hpBonus\": 60, \"atkBonus\": 5", "\"hpBonus\": 60, \"atkBonus\": -5"),
                // A key that the market sells.
                ("Regions/inkspill.json", "\"level\": 62", "\"level\": 62, \"costs\": [\"1 moon-tea\"]"),
                ("Regions/kettledown.json", "\"loots\": [", "\"loots\": [\"1 tuft-shard\", "),
                // A coin that belongs to no event.
                ("Events/lantern-fair.json", "\"100 gold\"]", "\"100 gold\", \"1 moon-coin\"]")
            )
        );

    [Fact]
    public void What_is_not_published_must_not_be_named_elsewhere()
    {
        (string File, string Record)[] hidden =
        [
            ("items.json", "idle hours long-nap"),
            ("Heroes/quill.json", "hero quill"),
            ("Regions/kettledown.json", "battle kettledown-3"),
            ("Shop/pond.json", "offer penny-dip"),
            ("Events/gold-mine.json", "mining event gold-mine"),
        ];
        // Puts "published": false right behind the opening brace of each record. A record chosen
        // here must be named by some other published content, or its message would not appear.
        // Further errors are allowed, as hiding records can break other rules too.
        var errors = ErrorsAfter([.. hidden.Select(h => (h.File, $"\"{h.Record}\": {{", $"\"{h.Record}\": {{ \"published\": false,"))]);
        Assert.All(hidden, h => Assert.Contains(errors, e => e.Message == $"it names \"{h.Record}\", which is not published"));
    }

    /// <summary>
    /// A word where a number belongs must end in one message that quotes it, not in an exception or
    /// a row of further errors.
    /// </summary>
    [Fact]
    public void A_word_in_a_curve_is_named() =>
        Assert.Equal(
            "lots: here must be a number, and not below 0",
            Assert.Single(ErrorsAfter(("Language/curves.json", "\"60\": 14000", "\"60\": \"lots\""))).Message
        );

    /// <summary>
    /// Makes all mistakes in one copy and builds once. The equal count is the strict part: a
    /// mistake that causes a second error, or two that hide each other, fails the test, and the
    /// full list is shown.
    /// </summary>
    void AreNamed(params (string File, string Sound, string Broken, string Message)[] mistakes)
    {
        var errors = ErrorsAfter([.. mistakes.Select(m => (m.File, m.Sound, m.Broken))]);
        Assert.All(mistakes, mistake => Assert.Contains(errors, e => e.Message.StartsWith(mistake.Message)));
        Assert.True(errors.Count == mistakes.Length, string.Join('\n', errors));
    }

    /// <summary>
    /// Changes a fresh copy of the real world and returns what the builder says about it. A test
    /// can call this once only, because CopyOf uses a fixed place in the test's folder and neither
    /// links nor files are overwritten.
    /// </summary>
    IReadOnlyList<ContentError> ErrorsAfter(params (string File, string Old, string New)[] changes)
    {
        var copy = CopyOf(Sources);
        foreach (var change in changes)
        {
            // The file is read anew for each change, so several changes to one file add up in the
            // order given. A later one must quote the text as the earlier ones have left it.
            var file = Path.Combine(copy, change.File);
            var text = File.ReadAllText(file);
            var place = text.IndexOf(change.Old, StringComparison.Ordinal);
            // Content changes often, so a text that is no longer found stops the test at once and
            // is shown, instead of leaving the file sound and the expected error absent.
            Assert.True(place >= 0, change.Old);
            File.WriteAllText(file, text[..place] + change.New + text[(place + change.Old.Length)..]);
        }
        return new WorldBuilder(copy).Errors;
    }

    [Fact]
    public void Files_may_begin_with_a_mark_and_other_encodings_are_named()
    {
        var copy = CopyOf(Path.Combine(ArtTests.Sources, "../../Tests/Content/Village"));
        Copy(Path.Combine(Sources, "Language"), Path.Combine(copy, "Language"));
        var known = new WorldBuilder(copy).Errors;
        foreach (var name in (string[])["village.json", "Texts/fr/village.json"])
        {
            var file = Path.Combine(copy, name);
            var text = File.ReadAllText(file);
            // Writes the same text with a byte order mark in front. The builder must report just
            // what it did before.
            File.WriteAllText(file, text, new UTF8Encoding(true));
            Assert.Equal(known, new WorldBuilder(copy).Errors);
            File.WriteAllText(file, "// Pré\n" + text, Encoding.Latin1);
            Assert.Equal([$"{name}:1: not readable: the file must be saved as UTF-8"], new WorldBuilder(copy).Errors.Select(e => $"{e}"));
            // Restores the file, since the next round compares with the errors of the untouched
            // village.
            File.WriteAllText(file, text);
        }
    }

    /// Beside the pictures and sounds of the real world.
    string CopyOf(string world)
    {
        // Keeps the folder layout of the real project, so that paths leading out of World to the
        // pictures, sounds and program still work. The folder must exist before the links are
        // made, because two of them lie in Content.
        var copy = Path.Combine(folder, "Content/World");
        Directory.CreateDirectory(copy);
        // Links spare the copying of large folders. Their targets are made absolute, as a relative
        // one would be resolved from the place of the link.
        foreach (var part in (string[])["Content/Art", "Content/Sound", "Main"])
            Directory.CreateSymbolicLink(Path.Combine(folder, part), Path.GetFullPath(Path.Combine(ArtTests.Sources, "../..", part)));
        Copy(world, copy);
        return copy;
    }

    static void Copy(string from, string to)
    {
        // Takes JSON files only and keeps their subfolders. File.Copy throws if the target exists,
        // so two sources must not share a path.
        foreach (var file in Directory.GetFiles(from, "*.json", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(to, Path.GetRelativePath(from, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
    }

    /// <summary>
    /// Built at first use and then shared by the tests that only read. Tests that change content
    /// build from their own copy instead.
    /// </summary>
    static readonly Lazy<WorldBuilder> world = new(() => new(Sources));
}
