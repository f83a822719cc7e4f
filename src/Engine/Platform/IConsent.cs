namespace Duskroll.Engine.Platform;

/// <summary>The consent library: whether the player agreed to data processing, where the law requires it.</summary>
public interface IConsent
{
    /// <summary>Raised on the host's thread: "OnConsentResolved" with a status, or "OnShouldAskForConsentUpdated" with "True" or
    /// "False".</summary>
    event Action<string, string>? Told;

    /// <summary>Whether the player must be asked before data is processed.</summary>
    bool ShouldAskForConsent();

    void GrantConsent();

    bool UserIsInGDPRCountry();

    /// <summary>0 unknown, 1 not needed, 2 granted, 3 refused.</summary>
    int GetCurrentConsentStatus();
}
