using Duskroll.Engine.Storage;

namespace Duskroll.Battle.View.Onboarding;

/// <summary>Remembers on this device that the first battle was won, until an account has recorded it.</summary>
public static class OnboardingProgress
{
    private const string WonKey = "OnboardingWon";

    public static bool IsWon => Preferences.Has(WonKey);

    private static Preferences Preferences => Host.Current.Get<Preferences>();

    public static void SaveWon() => Preferences.Set(WonKey, 1);

    public static void Forget() => Preferences.Delete(WonKey);
}
