namespace Duskroll.Engine.Platform;

/// A network that brings advertisements. It may answer on any thread; an error in an answer is told in words.
public interface IAds
{
    /// Whether it could answer now.
    bool IsReachable { get; }

    /// Whether what the player has agreed to lets it bring anything.
    bool CanRequest { get; }

    /// Finds out whether the player has to be asked.
    void UpdateConsent(Action<string?> answered);

    /// Asks him, if he has to be. Answered once nothing is open any more.
    void ShowConsentForm(Action<string?> answered);

    /// Hands the player's answer on to the partners whose advertisements it brings, too.
    void SetConsent(bool isGiven);

    /// Answered with its partners, and which of them are ready.
    void Start(Action<IReadOnlyDictionary<string, bool>> started);

    /// Loads one for a unit, which is a place in the network's books.
    void Load(AdKind kind, string unit, string? keyword, Action<ILoadedAd?, string?> loaded);

    /// Opens what the network shows developers.
    void OpenInspector(Action<string?> closed);

    /// These devices get advertisements that nobody pays for.
    void SetTestDevices(IReadOnlyList<string> devices);

    enum AdKind { Rewarded, Interstitial }
}
