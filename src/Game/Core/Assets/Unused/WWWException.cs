using System.Globalization;
using Duskroll.Engine.Web;

namespace Duskroll.Core.Assets.Unused;

/// <summary>Error of a <see cref="WWWTask"/>. Its message starts with the HTTP status code, if there was one.</summary>
public sealed class WWWException : Exception
{
    public WWWException(int statusCode, string message) : base(message) => StatusCode = statusCode;

    public WWWException(WebRequest request) : this(CodeOf(ErrorOf(request)), ErrorOf(request))
    {
    }

    public int StatusCode { get; }

    internal static string ErrorOf(WebRequest request) => request switch
    {
        { IsNetworkError: true } => request.Error,
        { IsHttpError: true } => $"{request.StatusCode} {(System.Net.HttpStatusCode)request.StatusCode}",
        _ => "",
    };

    private static int CodeOf(string error) =>
        int.TryParse(error.Split(' ')[0], NumberStyles.Integer, CultureInfo.InvariantCulture, out var code) ? code : 0;
}
