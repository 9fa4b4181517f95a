/*
 * Answers GET requests for a few fixed paths with HTML made from the server's texts: TryServe
 * decides whether a request is one of them, and Write picks the language and sends what Read puts
 * together.
 */
using System.Net;
using System.Text;
using System.Text.RegularExpressions;

namespace Tarnwick.Server;

/// Pages for the browser, such as the terms, in the language that it asks for.
static partial class Pages
{
    [GeneratedRegex("^/(terms|privacy|newest)$")]
    private static partial Regex Known();

    public static async Task<bool> TryServe(Services services, HttpContext context)
    {
        var path = context.Request.Path.Value ?? "";
        // False leaves the request untouched for the next step of the pipeline.
        if (context.Request.Method != "GET" || !Known().IsMatch(path))
            return false;
        await Write(context, path[1..]);
        return true;
    }

    /// <param name="more">HTML below the text</param>
    public static Task Write(HttpContext context, string name, string more = "")
    {
        var language = ServerTexts.LanguageOf(context.Request);
        context.Response.ContentType = "text/html; charset=utf-8";
        return context.Response.WriteAsync(Read(name, language, more), context.RequestAborted);
    }

    static string Read(string name, string language, string more)
    {
        // The name "newest" gives PAGE_NEWEST_TITLE and PAGE_NEWEST_TEXT.
        var key = "PAGE_" + name.ToUpperInvariant().Replace('-', '_');
        var body = new StringBuilder("<h1>").Append(WebUtility.HtmlEncode(ServerTexts.Get(key + "_TITLE", language))).Append("</h1>");
        // Each line is encoded on its own, so that the tags around it stay tags.
        foreach (var paragraph in ServerTexts.Get(key + "_TEXT", language).Split('\n'))
            body.Append("<p>").Append(WebUtility.HtmlEncode(paragraph)).Append("</p>");
        // With two dollar signs only doubled braces insert a value, so the single ones of the CSS
        // stay as they are. What is passed as more goes in unchanged and has to be finished HTML.
        return $$"""
            <!doctype html><html lang="{{language}}"><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>Tarnwick</title>
            <style>body{max-width:42em;margin:3em auto;padding:0 1.5em;font:1.15em/1.6 Nunito,system-ui,sans-serif;background:#fff8e6;color:#4a2f63}h1{color:#98357f}</style>
            {{body}}{{more}}</html>
            """;
    }
}
