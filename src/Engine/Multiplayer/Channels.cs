namespace Duskroll.Engine.Multiplayer;

/// The numbered channels of a connection.
public static class Channels
{
    /// In order, and sent again until it arrives.
    public const int Reliable = 0;

    /// May be lost. What is older than the newest of the same object is dropped.
    public const int Unreliable = 1;

    /// In order and reliable, apart from the first: neither waits for the other.
    public const int Events = 2;
}
