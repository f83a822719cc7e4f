namespace Duskroll.Players.Records;

/// Why the server refused a request.
public sealed class Error
{
    public string? error;
    public long code;
    public Payload? payload;

    public sealed class Payload
    {
        public long code;
    }
}
