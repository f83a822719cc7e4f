/*
 * Answers consent questions from one flag and the constructor's choice whether the player must be
 * asked.
 */
namespace Duskroll.Engine.Platform;

/// <summary>Keeps the player's consent in memory.</summary>
public sealed class KeptConsent(bool mustAsk = false) : IConsent
{
    private bool _granted;

    public event Action<string, string>? Told;

    public bool ShouldAskForConsent() => mustAsk && !_granted;

    public bool UserIsInGDPRCountry() => mustAsk;

    /// <summary>
    /// With mustAsk the status goes from 0 to 2 on consent; without it, it stays 1.
    /// </summary>
    public int GetCurrentConsentStatus() => !mustAsk ? 1 : _granted ? 2 : 0;

    public void GrantConsent()
    {
        if (_granted)
            return;
        // Set before the events are raised, so handlers that query the status see the new one.
        _granted = true;
        Told?.Invoke("OnConsentResolved", "2");
        Told?.Invoke("OnShouldAskForConsentUpdated", "False");
    }
}
