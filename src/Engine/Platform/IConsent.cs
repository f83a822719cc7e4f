namespace Duskroll.Engine.Platform;

/// <summary>The library that knows whether the player agreed to the processing of their data, where the law asks for it.</summary>
public interface IConsent
{
    /// <summary>"OnConsentResolved" with a status, "OnShouldAskForConsentUpdated" with "True" or "False"; on the host's thread.</summary>
    event Action<string, string>? Told;

    /// <summary>The player has to be asked before data may be processed.</summary>
    bool ShouldAskForConsent();

    void GrantConsent();

    bool UserIsInGDPRCountry();

    /// <summary>0 unknown, 1 not needed, 2 granted, 3 refused.</summary>
    int GetCurrentConsentStatus();
}
