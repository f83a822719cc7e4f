namespace Duskroll.Engine.Multiplayer;

/// <summary>The numbered channels of a connection.</summary>
public static class Channels
{
    /// <summary>In order, and sent again until it arrives.</summary>
    public const int Reliable = 0;

    /// <summary>May be lost. What is older than the newest of the same object is dropped.</summary>
    public const int Unreliable = 1;

    /// <summary>In order and reliable, apart from the first: neither waits for the other.</summary>
    public const int Events = 2;
}
