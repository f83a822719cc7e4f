/*
 * Plays vibration pulses through the platform's haptics, reading the player's setting at each
 * call, so that a change applies from the next pulse.
 */
using Duskroll.Engine.Platform;
using Duskroll.Services;

namespace Duskroll.Battle.Sim;

/// <summary>Vibration of controllers and devices that support it.</summary>
public sealed class HapticFeedback : AutoCreateManager<HapticFeedback>
{
    /// <summary>
    /// Cast by number to IHaptics.Pulse, so the values of both enums must stay in step.
    /// </summary>
    public enum FeedbackType
    {
        LIGHT = 0,
        MEDIUM = 1,
        HEAVY = 2,
        FAILURE = 3,
        SUCCESS = 4,
        SELECTION = 5,
    }

    [Unused]
    public static void Initialize() => Create();

    public static void GenerateFeedback(FeedbackType type)
    {
        if (GameSettings.VibrationEnabled)
            Host.Current.Get<PlatformServices>().Haptics.Play((IHaptics.Pulse)type);
    }
}
