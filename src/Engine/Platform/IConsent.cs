namespace Duskroll.Engine.Platform;

/// The library that knows whether the player agreed to the processing of their data, where the law asks for it.
public interface IConsent
{
    /// "OnConsentResolved" with a status, "OnShouldAskForConsentUpdated" with "True" or "False"; on the host's thread.
    event Action<string, string>? Told;

    /// The player has to be asked before data may be processed.
    bool ShouldAskForConsent();

    void GrantConsent();

    bool UserIsInGDPRCountry();

    /// 0 unknown, 1 not needed, 2 granted, 3 refused.
    int GetCurrentConsentStatus();
}
