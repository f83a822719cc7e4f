using Duskroll.Engine.Web;

namespace Duskroll.Core.Assets;

/// <summary>Error of a <see cref="WebRequestTask"/>: no response, or one with an error status.</summary>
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
