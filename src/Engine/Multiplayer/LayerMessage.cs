namespace Duskroll.Engine.Multiplayer;

/// <summary>The numbers of the messages that belong to the layer itself.</summary>
internal static class LayerMessage
{
    public const ushort RemoteCall = 2;
    public const ushort Piece = 3;
    public const ushort Spawn = 10;
    public const ushort Unspawn = 11;
    public const ushort State = 12;
    public const ushort Owner = 13;
    public const ushort Ready = 35;
    public const ushort AddPlayer = 37;
    public const ushort RemovePlayer = 38;
}
