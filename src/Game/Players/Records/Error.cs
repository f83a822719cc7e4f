namespace Duskroll.Players.Records;

/// Why the server refused a request.
public sealed class Error
{
    public string? error;
    public long code;
    public Payload? payload;

    public bool Empty() => error == null;

    public bool HasError(string text) => error?.Contains(text, StringComparison.Ordinal) == true;

    /// The server holds another state of the player than the request supposed.
    public bool IsMismatch() => HasError("mismatch");

    public bool HasCustomError(HandlerErrorCode code) => payload?.code == (long)code;

    public sealed class Payload
    {
        public long code;

        /// When the reason ends, if that is known.
        public DateTime? until;
    }
}
