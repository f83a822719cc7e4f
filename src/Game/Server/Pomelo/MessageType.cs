/*
 * Kinds of message, carried in the flag byte; Decode rejects values above MSG_PUSH.
 */
namespace Duskroll.Server.Pomelo;

public enum MessageType
{
    MSG_REQUEST = 0,
    MSG_NOTIFY = 1,
    MSG_RESPONSE = 2,
    MSG_PUSH = 3,
}
