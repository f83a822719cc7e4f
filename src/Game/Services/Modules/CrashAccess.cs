namespace Duskroll.Services.Modules;

/// <summary>Adds information to the crash report. Does nothing when the player's events aren't sent anywhere.</summary>
public static class CrashAccess
{
    extension(App)
    {
        public static void CrashlyticsLog(string message) => Report?.Add(message);

        public static void CrashlyticsLogException(Exception exception) => Report?.Add(exception.ToString());

        public static void SetCrashlyticsUserId(string identifier) => SetCrashlyticsCustomKey("User", identifier);

        public static void SetCrashlyticsCustomKey(string key, string value) => Report?.Set(key, value);
    }

    private static CrashReport? Report => Host.Current.Get<EventServices>().FirebaseEnabled ? Host.Current.Get<CrashReport>() : null;
}
