/*
 * Passes consent questions and the player's agreement straight to the platform's consent library,
 * and turns that library's text messages into typed events. The event handlers and the
 * subscription live in a Consent object held by the current host, not in static fields. Handlers
 * can be added at any time, but messages arrive only after Initialize has connected the two.
 */
using Duskroll.Engine.Platform;

namespace Duskroll.Services.Modules;

/// <summary>The player's consent to data processing.</summary>
public static class GDPRHelper
{
    public static event Action<GDPRConsentStatus> OnConsentResolvedAction
    {
        add => State.Resolved += value;
        remove => State.Resolved -= value;
    }

    public static event Action<bool> OnShouldAskForConsentUpdatedAction
    {
        add => State.ShouldAskUpdated += value;
        remove => State.ShouldAskUpdated -= value;
    }

    public enum GDPRConsentStatus
    {
        ConsentUnknown = 0,
        ConsentNotApplicable = 1,
        ConsentGranted = 2,
        ConsentNotGranted = 3,
    }

    [Unused]
    public static bool Initialized => State.Library != null;

    private static Consent State => Host.Current.Get<Consent>();

    private static IConsent Library => Host.Current.Get<PlatformServices>().Consent;

    public static void Initialize() => State.Listen(Library);

    public static bool ShouldAskForConsent() => Library.ShouldAskForConsent();

    public static void GrantConsent() => Library.GrantConsent();

    [Unused]
    public static bool UserIsInGDPRCountry() => Library.UserIsInGDPRCountry();

    [Unused]
    public static GDPRConsentStatus GetCurrentConsentStatus() => (GDPRConsentStatus)Library.GetCurrentConsentStatus();

    private sealed class Consent
    {
        public event Action<GDPRConsentStatus>? Resolved;

        public event Action<bool>? ShouldAskUpdated;

        public IConsent? Library { get; private set; }

        public void Listen(IConsent library)
        {
            // A second subscription would raise each event twice, so later calls do nothing.
            if (Library != null)
                return;
            Library = library;
            library.Told += OnMessage;
        }

        private void OnMessage(string message, string text)
        {
            // The text "2" gives ConsentGranted. Numbers outside the enum are passed on too, so
            // handlers need a default case. An unknown message and an unreadable text both end in
            // the error below.
            if (message == "OnConsentResolved" && int.TryParse(text, out var status))
                Resolved?.Invoke((GDPRConsentStatus)status);
            else if (message == "OnShouldAskForConsentUpdated" && bool.TryParse(text, out var shouldAsk))
                ShouldAskUpdated?.Invoke(shouldAsk);
            else
                Log.Error($"The consent message {message} can't be parsed");
        }
    }
}
