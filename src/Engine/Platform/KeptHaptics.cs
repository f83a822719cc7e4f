namespace Duskroll.Engine.Platform;

/// <summary>Records the last haptic pulse.</summary>
public sealed class KeptHaptics : IHaptics
{
    public IHaptics.Pulse? Last { get; private set; }

    public void Play(IHaptics.Pulse pulse) => Last = pulse;
}
