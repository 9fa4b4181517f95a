/*
 * Checks how Json.Read and Json.Write carry plain C# objects to text and back. The nested types
 * are the records: Animal has defaults of several kinds, Bird adds members that only a subclass
 * has, and AnimalReader picks between the two by content. Expected texts are compared whole, so
 * the order of members and the spacing count as well.
 */
using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Engine;

public sealed class JsonTests
{
    public enum Mood
    {
        Calm,
        Cross = 7,
    }

    public class Animal
    {
        public string name = "nobody";
        public int legs = 4;
        /// <summary>
        /// One element rather than none, so that a kept default (count 1) differs from an emptied
        /// list.
        /// </summary>
        public List<int> friends = [1];
        public Mood mood;
        public string? owner;

        [OnWire]
        readonly string chip = "none";

        public string Chip() => chip;

        public int Doubled => legs * 2;
    }

    public sealed class Bird : Animal
    {
        public float wings;
        public Animal? mate;
    }

    sealed class AnimalReader : RecordReader<Animal>
    {
        /// <summary>
        /// The presence of "wings" decides, whatever its value. Nested records come here too, which
        /// makes the inner mate a Bird.
        /// </summary>
        public override object Create(Type expected, System.Text.Json.JsonElement record, Reading reading) =>
            record.TryGetProperty("wings", out _) ? new Bird() : new Animal();
    }

    [Fact]
    public void A_missing_or_null_value_keeps_the_default_and_unknown_names_are_passed_over()
    {
        var animal = Json.Read<Animal>("""{ "name": null, "friends": null, "legs": 3, "chip": "x7", "colour": { "a": [1] } }""")!;
        Assert.Equal(("nobody", 3, 1, "x7"), (animal.name, animal.legs, animal.friends.Count, animal.Chip()));
    }

    [Fact]
    public void Records_are_written_with_their_names_numbers_for_enumerations_and_without_nulls() =>
        Assert.Equal(
            """{"name":"nobody","legs":4,"friends":[1],"mood":7,"chip":"none","Doubled":8}""",
            Json.Write(new Animal { mood = Mood.Cross })
        );

    [Fact]
    public void A_reader_chooses_the_subclass_also_inside()
    {
        var birds = Json.Read<List<Animal>>("""[{ "name": "cat" }, { "wings": 1.5, "mate": { "wings": 2 } }]""", new AnimalReader())!;
        Assert.Equal(1.5f, Assert.IsType<Bird>(birds[1]).wings);
        Assert.IsType<Bird>(((Bird)birds[1]).mate);
        Assert.IsType<Animal>(birds[0]);
    }

    [Theory]
    [InlineData("""{ "legs": 2.5 }""")]
    [InlineData("""{ "legs": "many" }""")]
    [InlineData("""{ "friends": 3 }""")]
    [InlineData("no json")]
    public void One_bad_value_fails_the_whole_text(string text) => Assert.Throws<JsonRecordException>(() => Json.Read<Animal>(text));

    [Fact]
    public void Large_numbers_and_maps_with_numbers_as_keys_come_back_exactly()
    {
        // Both values lie above 2^53, so a detour through double would change their last digits.
        var map = new Dictionary<int, long> { [-3] = 638_000_000_000_000_001, [7] = long.MaxValue };
        Assert.Equal("""{"-3":638000000000000001,"7":9223372036854775807}""", Json.Write(map));
        Assert.Equal(map, Json.Read<Dictionary<int, long>>(Json.Write(map)));
    }
}
