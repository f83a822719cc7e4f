namespace Duskroll.Players.Records;

/// <summary>Why the server refused a request.</summary>
public sealed class Error
{
    public string? error;
    public long code;
    public Payload? payload;

    public bool Empty() => error == null;

    public bool HasError(string text) => error?.Contains(text, StringComparison.Ordinal) == true;

    /// <summary>The server holds another state of the player than the request supposed.</summary>
    public bool IsMismatch() => HasError("mismatch");

    public bool HasCustomError(HandlerErrorCode code) => payload?.code == (long)code;

    public sealed class Payload
    {
        public long code;

        /// <summary>When the reason ends, if that is known.</summary>
        public DateTime? until;
    }
}
