/*
 * Checks helpers for texts, numbers, languages and filters. The tests do not depend on one
 * another: each calls its helper directly and compares the result.
 */
using Tarnwick.Records.Core;
using Xunit;

namespace Tarnwick.Tests.Client.Core;

public sealed class TextTests : CoreFixture
{
    /// <summary>
    /// Doubled braces become single ones, a gap without an argument such as {7} is left empty, and
    /// an unclosed one stays as it is. string.Format would throw for the last text.
    /// </summary>
    [Theory]
    [InlineData("{0} of {1}", "3 of 5")]
    [InlineData("{{0}} {0}", "{0} 3")]
    [InlineData("{7}|{0", "|{0")]
    public void Gaps_in_texts_are_filled_without_errors(string text, string expected) =>
        Assert.Equal(expected, TextProvider.Format(text, "3", "5"));

    /// <summary>
    /// The rest is cut off and not rounded: 86,999 gives 86k, not 87k.
    /// </summary>
    [Theory]
    [InlineData(999, "999")]
    [InlineData(1340, "1,340")]
    [InlineData(86_999, "86k")]
    [InlineData(12_999_999, "12m")]
    public void Big_numbers_are_short(long number, string text) => Assert.Equal(text, TextProvider.BigNumbers(number));

    /// <summary>
    /// A quarter of the range is 2.5 and gives 2, three quarters are 7.5 and give 8. Clamped brings
    /// 12 down to the upper end.
    /// </summary>
    [Fact]
    public void Numbers_of_a_range_round_to_the_even_neighbour() =>
        Assert.Equal((2L, 8L, 10L), (new LRange(0, 10).Value(0.25f), new LRange(0, 10).Value(0.75f), new LRange(0, 10).Clamped(12)));

    /// <summary>
    /// A region is only dropped and never added: fr-CA finds fr, but pt does not find pt-BR.
    /// </summary>
    [Theory]
    [InlineData("fr-CA", "fr")]
    [InlineData("pt-BR", "pt-BR")]
    [InlineData("pt", "en")]
    [InlineData("xx", "en")]
    public void The_language_of_a_region_falls_back_to_the_general_one(string device, string expected)
    {
        var texts = new Translations();
        foreach (var language in (string[])["en", "fr", "pt-BR"])
            texts[language] = new() { ["HELLO"] = language };
        texts.FillGaps();
        Assert.Equal(expected, texts.ToLocaSettings().GetId(device));
        // For pt and xx, Find gives null where GetId falls back to en.
        Assert.Equal(expected == "en" ? null : expected, texts.Find(device));
    }

    enum Size
    {
        Small,
        Large,
    }

    enum Kind
    {
        Cat,
        Owl,
    }

    [Fact]
    public void Filters_of_one_kind_add_up_and_those_of_several_kinds_restrict()
    {
        var filters = new FilterList();
        string Shown() =>
            string.Join(
                ' ',
                from size in Enum.GetValues<Size>()
                from kind in Enum.GetValues<Kind>()
                where filters.ValidateFilter(size, kind)
                select $"{size}{kind}"
            );
        // The filters stay set from one step to the next. Pressing Owl a second time takes it away
        // again, and null clears the Large and Cat that are left.
        foreach (
            var (press, shown) in ((Enum?, string)[])
                [
                    (Kind.Owl, "SmallOwl LargeOwl"),
                    (Size.Large, "LargeOwl"),
                    (Kind.Cat, "LargeCat LargeOwl"),
                    (Kind.Owl, "LargeCat"),
                    (null, "SmallCat SmallOwl LargeCat LargeOwl"),
                ]
        )
        {
            filters.UpdateFilter(press);
            Assert.Equal(shown, Shown());
        }
    }
}
