namespace Duskroll.Engine.Platform;

/// <summary>Moves nothing, but knows the last pulse.</summary>
public sealed class KeptHaptics : IHaptics
{
    public IHaptics.Pulse? Last { get; private set; }

    public void Play(IHaptics.Pulse pulse) => Last = pulse;
}
