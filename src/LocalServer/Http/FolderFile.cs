using System.Threading.Tasks;
using Duskroll.Engine.Storage;
using Microsoft.AspNetCore.Http;

namespace Duskroll.LocalServer.Http;

/// Sends files, and nothing that lies outside their folder.
public static class FolderFile
{
    public static async Task Send(HttpContext context, string folder, string name)
    {
        var path = Path.Combine(folder, name);
        if (!SafeNames.IsInside(name) || !File.Exists(path))
        {
            context.Response.StatusCode = StatusCodes.Status404NotFound;
            return;
        }
        context.Response.ContentLength = new FileInfo(path).Length;
        if (path.EndsWith(".html", StringComparison.Ordinal))
            context.Response.ContentType = "text/html; charset=utf-8";
        if (!HttpMethods.IsHead(context.Request.Method))
            await context.Response.SendFileAsync(path);
    }
}
