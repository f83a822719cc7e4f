using Duskroll.Core;

namespace Duskroll.Tests.Ui;

/// <summary>Pretends to be connected, and counts the requests for a new profile.</summary>
internal sealed class ScriptedKeeper : IConnectionKeeper
{
    public int Resyncs { get; private set; }

    public bool IsConnected => true;

    public bool IsKicked => false;

    public void Resync() => Resyncs++;
}
