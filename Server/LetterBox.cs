/*
 * Shows a form at /letters and appends what is sent to a file, one JSON object per line. TryServe
 * claims only GET and POST on that path and returns false otherwise, so that its caller can handle
 * the request. A GET turns the query into hidden fields, which come back with the POST; Take then
 * checks the sizes and the sender's allowance before Keep writes.
 */
using System.Net;
using System.Text;
using Tarnwick.Engine;

namespace Tarnwick.Server;

/// A sheet of paper in the browser, to which an errand and the settings lead. What the address tells of the player goes along with the
/// letter, and each letter becomes a line of `letters.jsonl` beside the accounts.
static class LetterBox
{
    /// <summary>
    /// In characters. The browser counts a line break as one but sends two, so Take allows twice
    /// this for the letter, 8000, and 12000 for all names and values together.
    /// </summary>
    const int longest = 4000;
    const int largestBox = 4 << 20;
    /// <summary>
    /// Requests run in parallel; the size check, the move and the append must not mix with those of
    /// another letter.
    /// </summary>
    static readonly Lock door = new();

    public static async Task<bool> TryServe(Services services, HttpContext context)
    {
        if (context.Request.Path.Value != "/letters" || context.Request.Method is not ("GET" or "POST"))
            return false;
        if (context.Request.Method == "GET")
            await Ask(context);
        else if (!context.Request.HasFormContentType)
            context.Response.StatusCode = 400;
        else
            await Take(services, await context.Request.ReadFormAsync(context.RequestAborted), context);
        // True means that an answer has been given, even if it was a 400.
        return true;
    }

    static Task Ask(HttpContext context) => Pages.Write(context, "letters", Form(context.Request));

    static string Form(HttpRequest request)
    {
        var send = ServerTexts.Get("PAGE_LETTERS_SEND", ServerTexts.LanguageOf(request));
        var form = new StringBuilder("<form method=\"post\" action=\"/letters\">");
        // The query is free text from the address, so it must be encoded before it goes into the
        // markup.
        foreach (var (name, value) in request.Query)
            form.Append($"""<input type="hidden" name="{WebUtility.HtmlEncode(name)}" value="{WebUtility.HtmlEncode(value)}">""");
        return form.Append(
                $"""<textarea name="letter" required autofocus maxlength="{longest}" rows="12" style="width:100%;font:inherit"></textarea>"""
            )
            .Append($"""<p><button style="font:inherit;padding:.3em 1.2em">{WebUtility.HtmlEncode(send)}</button></p></form>""")
            .ToString();
    }

    static Task Take(Services services, IFormCollection form, HttpContext context)
    {
        var letter = form.ToDictionary(f => f.Key, f => f.Value.ToString());
        // Trimming serves only this test, which turns away blank letters; the text is kept as it
        // was sent.
        if (
            letter.GetValueOrDefault("letter")?.Trim() is not { Length: > 0 and <= 2 * longest }
            || letter.Sum(f => f.Key.Length + f.Value.Length) > 3 * longest
        )
        {
            context.Response.StatusCode = 400;
            return Ask(context);
        }
        // Set after the size check, and replaces any field of that name from the form, so the time
        // is the server's.
        letter["received"] = services.Clock.Now.ToString("u");
        // The allowance comes first, so a sender who has used it up causes no writing. Either
        // failure ends in the same 507 page.
        if (
            services.HouseLetters.Take($"{context.Connection.RemoteIpAddress}")
            && Keep(Path.Combine(services.Options.DataFolder, "letters.jsonl"), Json.Write(letter))
        )
            return Pages.Write(context, "letters-thanks");
        context.Response.StatusCode = 507;
        return Pages.Write(context, "letters-full");
    }

    static bool Keep(string box, string letter)
    {
        try
        {
            lock (door)
            {
                // Checked before appending, so a box can pass 4 MiB (4194304 bytes) by one letter.
                // Only one old box is kept; the next move overwrites it.
                if (new FileInfo(box) is { Exists: true, Length: > largestBox })
                    File.Move(box, box + ".old", overwrite: true);
                File.AppendAllText(box, letter + "\n");
            }
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"A letter could not be kept: {error.Message}");
            return false;
        }
    }
}
