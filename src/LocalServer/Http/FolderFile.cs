/*
 * Answers requests for files that HttpHost.MapFolder puts below a path. Send answers 404 or sends
 * the file as it is, but hands HTML pages to SendPage, which picks one language and fills in the
 * texts from ServerTexts. Pages are read from disk and filled in anew for each request.
 */
using System.Globalization;
using System.Net;
using System.Text;
using System.Text.RegularExpressions;
using System.Threading.Tasks;
using Duskroll.Core.Languages;
using Duskroll.Engine.Storage;
using Duskroll.LocalServer.Content;
using Microsoft.AspNetCore.Http;

namespace Duskroll.LocalServer.Http;

/// <summary>Sends files of a folder, and nothing outside it.</summary>
public static partial class FolderFile
{
    public static async Task Send(HttpContext context, string folder, string name)
    {
        var path = Path.Combine(folder, name);
        if (!SafeNames.IsInside(name) || !File.Exists(path))
        {
            context.Response.StatusCode = StatusCodes.Status404NotFound;
            return;
        }
        if (path.EndsWith(".html", StringComparison.Ordinal))
        {
            await SendPage(context, await File.ReadAllTextAsync(path));
            return;
        }
        if (path.EndsWith(".css", StringComparison.Ordinal))
            context.Response.ContentType = "text/css";
        // The length is set before the check for HEAD, so that HEAD gets the same length as GET,
        // without the body.
        context.Response.ContentLength = new FileInfo(path).Length;
        if (!HttpMethods.IsHead(context.Request.Method))
            await context.Response.SendFileAsync(path);
    }

    /// <summary>Sends a page in the language of the query string, or else of the browser. Placeholders such as {{pages.privacy}} are
    /// replaced by the texts with these ids.</summary>
    private static async Task SendPage(HttpContext context, string page)
    {
        // The query comes first, then the browser's languages by quality. One without a quality
        // counts as 1: "fr;q=0.5, de-AT" tries de-AT before fr, and FindLanguage may turn it into
        // "de".
        var wanted =
            context.Request.Query["language"].Concat(
                context.Request.GetTypedHeaders().AcceptLanguage.OrderByDescending(static known => known.Quality ?? 1)
                    .Select(static known => known.Value.Value));
        var language = wanted.Select(ServerTexts.FindLanguage).FirstOrDefault(static known => known != null)
            ?? LocalizationData.DefaultBaseLanguage;
        // An unknown id makes ServerTexts.Get throw before anything is sent, so HttpHost can still
        // answer with status 500.
        var text = Encoding.UTF8.GetBytes(Place().Replace(page, place => place.Groups[1].Value switch
        {
            "language" => language,
            "direction" => CultureInfo.GetCultureInfo(language).TextInfo.IsRightToLeft ? "rtl" : "ltr",
            var id => WebUtility.HtmlEncode(ServerTexts.Get(id, language)),
        }));
        (context.Response.ContentType, context.Response.ContentLength) = ("text/html; charset=utf-8", text.Length);
        if (!HttpMethods.IsHead(context.Request.Method))
            await context.Response.Body.WriteAsync(text);
    }

    [GeneratedRegex(@"\{\{([\w.-]+)\}\}")]
    private static partial Regex Place();
}
