namespace Duskroll.Server;

/// <summary>Version of the protocol between game and servers, and among servers. Raise it when messages of accounts, chat or rooms
/// change.</summary>
public static class ProtocolVersion
{
    public const int Current = 6;

    /// <summary>Handshake member that holds the version. It is missing in versions before the first.</summary>
    public const string Key = "protocol";

    /// <summary>Handshake status that refuses a client of another version.</summary>
    public const string Refusal = "update_available";
}
