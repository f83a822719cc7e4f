namespace Duskroll.Server;

/// <summary>Tells whether a game and servers, or two servers, understand each other. Whoever changes what accounts, chat or rooms say raises
/// the number.</summary>
public static class ProtocolVersion
{
    public const int Current = 1;

    /// <summary>The member of a handshake that holds the number. Without it somebody is older than the first.</summary>
    public const string Key = "protocol";

    /// <summary>How somebody with another number is refused.</summary>
    public const string Refusal = "update_available";
}
