/*
 * States of the chat connection; a field never set reads as Starting.
 */
namespace Duskroll.Social.Chat;

public enum MqttConnectionState
{
    Starting,
    Connected,
    Disconnected,
}
