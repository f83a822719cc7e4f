/*
 * Numbers the built-in messages, on which both ends must agree: NetworkClient handles Spawn to
 * Owner and RemoteCall, and sends those from Ready on.
 */
namespace Duskroll.Engine.Multiplayer;

/// <summary>Message ids that the multiplayer layer uses itself.</summary>
internal static class LayerMessage
{
    public const ushort RemoteCall = 2;
    public const ushort Fragment = 3;
    public const ushort Spawn = 10;
    public const ushort Unspawn = 11;
    public const ushort State = 12;
    public const ushort Owner = 13;
    public const ushort Ready = 35;
    public const ushort AddPlayer = 37;
    public const ushort RemovePlayer = 38;
}
