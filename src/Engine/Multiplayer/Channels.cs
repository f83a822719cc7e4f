namespace Duskroll.Engine.Multiplayer;

/// <summary>The channels of a connection: each has its own delivery guarantee.</summary>
public static class Channels
{
    /// <summary>Reliable and ordered.</summary>
    public const int Reliable = 0;

    /// <summary>Unreliable. For object states: one older than the newest received is dropped.</summary>
    public const int Unreliable = 1;

    /// <summary>Reliable and ordered, independent of <see cref="Reliable"/>: neither channel blocks the other. For objects that appear and
    /// disappear, and for what happens to them, so that no event overtakes its object.</summary>
    public const int Events = 2;
}
