/*
 * ConnectorConnectionResult derives these outcomes, except ConnectionError, from the server's
 * handshake reply.
 */
namespace Duskroll.Server;

public enum ConnectionResult
{
    Success = 0,
    WrongVersion = -1,
    ConnectionError = -2,
    Redirect = -3,
    Maintenance = -4,
}
