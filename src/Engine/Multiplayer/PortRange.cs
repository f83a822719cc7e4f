using System.Threading;

namespace Duskroll.Engine.Multiplayer;

/// <summary>UDP ports of an open server, so that firewalls and routers need to let only these in. Used in turn, because late datagrams for
/// a closed connection may still arrive at its port. Thread-safe.</summary>
public sealed class PortRange(int first, int last)
{
    private int _calls = -1;

    public int Count { get; } = last - first + 1;

    public int Next() => first + (int)((uint)Interlocked.Increment(ref _calls) % (uint)Count);

    public override string ToString() => $"{first} to {last}";
}
