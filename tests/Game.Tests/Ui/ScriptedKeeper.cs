using Duskroll.Core;

namespace Duskroll.Tests.Ui;

/// <summary>Says that the game is connected, and counts how often the profile would have been fetched anew.</summary>
internal sealed class ScriptedKeeper : IConnectionKeeper
{
    public int Resyncs { get; private set; }

    public bool IsConnected => true;

    public bool IsKicked => false;

    public void Resync() => Resyncs++;
}
