namespace Duskroll.Players.Records;

/// <summary>Why the server refused a request.</summary>
public sealed class Error
{
    public string? error;
    public long code;
    public Payload? payload;

    public bool Empty() => error == null;

    public bool HasError(string text) => error?.Contains(text, StringComparison.Ordinal) == true;

    /// <summary>True when the request assumed another state of the account than the server has.</summary>
    public bool IsMismatch() => HasError("mismatch");

    public bool HasCustomError(HandlerErrorCode code) => payload?.code == (long)code;

    public sealed class Payload
    {
        public long code;

        /// <summary>When the reason for the refusal ends; null when unknown.</summary>
        public DateTime? until;
    }
}
