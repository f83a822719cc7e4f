/*
 * Tells apart how a connection ended; Closed is the default value.
 */
namespace Duskroll.Server;

public enum DisconnectReason
{
    Closed,
    Disconnected,
    Error,
    Timeout,
    Kicked,
}
