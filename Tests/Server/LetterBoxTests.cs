/*
 * Writes to the /letters form of a running server and reads letters.jsonl in its data folder to
 * see what was kept; a theory also fetches pages in the reader's language. The tests share one
 * server, and so one file and one clock. The test that fills the box therefore deletes it again
 * and moves the clock on, because another test expects to find exactly one letter.
 */
using System.Globalization;
using System.Net;
using System.Net.Http.Headers;
using System.Text.Json.Nodes;
using Xunit;

namespace Tarnwick.Tests.Server;

public sealed class LetterBoxTests(CompanyTests.Everything everything) : IClassFixture<CompanyTests.Everything>
{
    [Fact]
    public async Task A_letter_is_stored_with_the_fields_of_its_address()
    {
        using var http = new HttpClient { BaseAddress = new(everything.Server.Address), Timeout = TimeSpan.FromMinutes(5) };
        // The field holds a quote and a tag, which must come back escaped, or they would end the
        // value attribute and become part of the page.
        var sheet = await http.GetStringAsync("/letters?entry.1=a%22%3E%3Cscript%3E");
        Assert.Contains("value=\"a&quot;&gt;&lt;script&gt;\"", sheet);

        async Task<HttpStatusCode> Post(string letter)
        {
            using var answer = await http.PostAsync(
                "/letters",
                new FormUrlEncodedContent(new Dictionary<string, string> { ["entry.1"] = "Linux", ["letter"] = letter })
            );
            return answer.StatusCode;
        }
        Assert.Equal(HttpStatusCode.BadRequest, await Post("  "));
        Assert.Equal(HttpStatusCode.BadRequest, await Post(new('x', 100_000)));
        // A multipart type without a boundary cannot be taken apart, and must give a 400 like the
        // other bad letters.
        using (var nonsense = new StringContent("nonsense", new MediaTypeHeaderValue("multipart/form-data")))
        using (var answer = await http.PostAsync("/letters", nonsense))
            Assert.Equal(HttpStatusCode.BadRequest, answer.StatusCode);
        Assert.Equal(HttpStatusCode.OK, await Post("More\nMunch, please"));
        // Single shows that the refused letters left no line, and that a line break inside a
        // letter is escaped and does not split its record.
        var kept = JsonNode.Parse(
            Assert.Single(await File.ReadAllLinesAsync(Path.Combine(everything.Server.Services.Options.DataFolder, "letters.jsonl")))
        )!;
        Assert.Equal(("Linux", "More\nMunch, please"), ((string)kept["entry.1"]!, (string)kept["letter"]!));
        var now = everything.Server.Services.Clock.Now;
        Assert.InRange(DateTimeOffset.Parse((string)kept["received"]!, CultureInfo.InvariantCulture).UtcDateTime, now.AddMinutes(-5), now);
    }

    /// <summary>
    /// There are no German terms, so the first row gets French, which has the next highest weight;
    /// a reader with German alone gets the English page of newest.
    /// </summary>
    [Theory]
    [InlineData("terms", "de, fr;q=0.8, en;q=0.5", "Conditions d’utilisation")]
    [InlineData("privacy", "en", "Privacy")]
    [InlineData("newest", "de", "A newer Tarnwick")]
    public async Task Pages_have_the_first_language_of_the_reader_that_there_is(string page, string languages, string title)
    {
        using var http = new HttpClient();
        http.DefaultRequestHeaders.Add("Accept-Language", languages);
        Assert.Contains($"<h1>{title}</h1>", WebUtility.HtmlDecode(await http.GetStringAsync($"{everything.Server.Address}/{page}")));
    }

    [Fact]
    public async Task A_full_box_is_put_aside_and_nobody_can_fill_the_next_one_alone()
    {
        var box = Path.Combine(everything.Server.Services.Options.DataFolder, "letters.jsonl");
        File.WriteAllBytes(box, new byte[5_000_000]);
        using var http = new HttpClient { BaseAddress = new(everything.Server.Address) };
        var answers = new List<HttpStatusCode>();
        // Where the refusals begin is left open: the first of twelve letters must pass and the
        // last must not.
        for (var i = 0; i < 12; i++)
        {
            using var letter = new FormUrlEncodedContent(new Dictionary<string, string> { ["letter"] = $"Letter {i}" });
            using var answer = await http.PostAsync("/letters", letter);
            answers.Add(answer.StatusCode);
        }
        // Still the exact size, so the box was moved before the first letter was written.
        Assert.Equal(5_000_000, new FileInfo(box + ".old").Length);
        Assert.Equal((HttpStatusCode.OK, HttpStatusCode.InsufficientStorage), (answers[0], answers[^1]));
        // A proxy passes on the letters of several people.
        http.DefaultRequestHeaders.Add("X-Forwarded-For", "192.168.1.7");
        using (var letter = new FormUrlEncodedContent(new Dictionary<string, string> { ["letter"] = "Another one" }))
        using (var answer = await http.PostAsync("/letters", letter))
            Assert.Equal(HttpStatusCode.OK, answer.StatusCode);
        everything.Server.Services.Clock.Offset += TimeSpan.FromHours(1.1);
        File.Delete(box);
    }
}
