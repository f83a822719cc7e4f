/*
 * States of a connection: a new PomeloClient has CLOSED, and KICKED is final.
 */
namespace Duskroll.Server.Pomelo;

public enum NetWorkState
{
    CLOSED,
    CONNECTING,
    CONNECTED,
    DISCONNECTED,
    TIMEOUT,
    ERROR,
    KICKED,
}
