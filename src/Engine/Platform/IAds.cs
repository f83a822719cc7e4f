namespace Duskroll.Engine.Platform;

/// <summary>An ad network. Callbacks may come on any thread; their errors are messages in words.</summary>
public interface IAds
{
    /// <summary>Whether the network is reachable.</summary>
    bool IsReachable { get; }

    /// <summary>Whether the player's consent allows requesting ads.</summary>
    bool CanRequest { get; }

    /// <summary>Updates whether the player has to be asked for consent.</summary>
    void UpdateConsent(Action<string?> answered);

    /// <summary>Shows the consent form if required. Called back when it is closed, or was not needed.</summary>
    void ShowConsentForm(Action<string?> answered);

    /// <summary>Passes the player's consent on to the network's partners.</summary>
    void SetConsent(bool isGiven);

    /// <summary>Initialises the network. Called back with its partners and whether each is ready.</summary>
    void Start(Action<IReadOnlyDictionary<string, bool>> started);

    /// <summary>Loads an ad for an ad unit.</summary>
    void Load(AdKind kind, string unit, string? keyword, Action<ILoadedAd?, string?> loaded);

    /// <summary>Opens the network's debugging screen.</summary>
    void OpenInspector(Action<string?> closed);

    /// <summary>Sets the devices that receive test ads.</summary>
    void SetTestDevices(IReadOnlyList<string> devices);

    enum AdKind { Rewarded, Interstitial }
}
