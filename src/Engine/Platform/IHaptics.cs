/*
 * Plays short vibrations, chosen from a fixed set of pulses.
 */
namespace Duskroll.Engine.Platform;

public interface IHaptics
{
    void Play(Pulse pulse);

    enum Pulse { Light, Medium, Heavy, Failure, Success, Selection }
}
