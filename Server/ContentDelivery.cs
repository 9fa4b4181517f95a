/*
 * Answers GET requests below the content address straight from one flat folder. IsFor decides by
 * method and prefix alone, and Door also uses it to queue downloads apart from other calls.
 * TryServe returns false only for requests that are not for content; a missing file is answered
 * here with 404 and counts as handled.
 */
namespace Tarnwick.Server;

/// Serves the files of the content folder, and no others. Byte ranges let a download resume.
static class ContentDelivery
{
    const string Prefix = "/content" + Discovery.ContentSuffix + "/";

    public static bool IsFor(HttpRequest request) =>
        request.Method == "GET" && request.Path.Value?.StartsWith(Prefix, StringComparison.Ordinal) == true;

    public static async Task<bool> TryServe(Services services, HttpContext context)
    {
        if (!IsFor(context.Request))
            return false;
        var path = context.Request.Path.Value!;
        // Only the last part of the address counts, and it must be a plain file name.
        var name = path[(path.LastIndexOf('/') + 1)..];
        var file = new FileInfo(Path.Combine(services.Options.ContentFolder, name));
        if (
            name.Length == 0
            || name[0] == '.'
            || name.Any(c => !char.IsAsciiLetterOrDigit(c) && c is not ('.' or '-' or '_'))
            || !file.Exists
            || file.LinkTarget != null
        )
        {
            context.Response.StatusCode = 404;
            return true;
        }
        var from = 0L;
        // Only the start of the first range is used, and the answer runs to the end of the file.
        // For 1000 bytes, a start of 400 gives "bytes 400-999/1000" and a length of 600. Without a
        // usable start the whole file goes out with 200.
        if (context.Request.GetTypedHeaders().Range?.Ranges.FirstOrDefault() is { From: { } start } && start < file.Length)
        {
            from = start;
            context.Response.StatusCode = 206;
            context.Response.Headers.ContentRange = $"bytes {from}-{file.Length - 1}/{file.Length}";
        }
        context.Response.Headers.AcceptRanges = "bytes";
        context.Response.ContentType = name.EndsWith(".json", StringComparison.Ordinal) ? "application/json" : "application/octet-stream";
        context.Response.ContentLength = file.Length - from;
        await context.Response.SendFileAsync(file.FullName, from, null, context.RequestAborted);
        return true;
    }
}
