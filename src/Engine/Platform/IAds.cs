namespace Duskroll.Engine.Platform;

/// <summary>A network that brings advertisements. It may answer on any thread; an error in an answer is told in words.</summary>
public interface IAds
{
    /// <summary>Whether it could answer now.</summary>
    bool IsReachable { get; }

    /// <summary>Whether what the player has agreed to lets it bring anything.</summary>
    bool CanRequest { get; }

    /// <summary>Finds out whether the player has to be asked.</summary>
    void UpdateConsent(Action<string?> answered);

    /// <summary>Asks him, if he has to be. Answered once nothing is open any more.</summary>
    void ShowConsentForm(Action<string?> answered);

    /// <summary>Hands the player's answer on to the partners whose advertisements it brings, too.</summary>
    void SetConsent(bool isGiven);

    /// <summary>Answered with its partners, and which of them are ready.</summary>
    void Start(Action<IReadOnlyDictionary<string, bool>> started);

    /// <summary>Loads one for a unit, which is a place in the network's books.</summary>
    void Load(AdKind kind, string unit, string? keyword, Action<ILoadedAd?, string?> loaded);

    /// <summary>Opens what the network shows developers.</summary>
    void OpenInspector(Action<string?> closed);

    /// <summary>These devices get advertisements that nobody pays for.</summary>
    void SetTestDevices(IReadOnlyList<string> devices);

    enum AdKind { Rewarded, Interstitial }
}
