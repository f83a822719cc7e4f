using Duskroll.Engine.Web;

namespace Duskroll.Core.Assets;

/// <summary>A request that brought no answer, or one that tells of an error.</summary>
public sealed class WebRequestException : Exception
{
    public WebRequestException(int statusCode, string message) : base(message) => StatusCode = statusCode;

    public WebRequestException(WebRequest request)
        : this(
            request.StatusCode,
            request.Error == "" ? $"{(System.Net.HttpStatusCode)request.StatusCode}" : $"{request.Error} {request.StatusCode}")
    {
    }

    [Unused]
    public int StatusCode { get; }
}
