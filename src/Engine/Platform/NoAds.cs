/*
 * Acts as an ad network that has nothing to offer. Each callback is run before the method returns,
 * so callers must be ready for the answer when they make the request.
 */
namespace Duskroll.Engine.Platform;

public sealed class NoAds : IAds
{
    private const string Error = "There are no advertisements here";

    public bool IsReachable => false;

    public bool CanRequest => false;

    public void UpdateConsent(Action<string?> answered) => answered(Error);

    public void ShowConsentForm(Action<string?> answered) => answered(Error);

    public void SetConsent(bool isGiven)
    {
    }

    /// <summary>
    /// Start has no error to pass, so an empty dictionary says that there are no partners.
    /// </summary>
    public void Start(Action<IReadOnlyDictionary<string, bool>> started) => started(new Dictionary<string, bool>());

    public void Load(IAds.AdKind kind, string unit, string? keyword, Action<ILoadedAd?, string?> loaded) => loaded(null, Error);

    public void OpenInspector(Action<string?> closed) => closed(Error);

    public void SetTestDevices(IReadOnlyList<string> devices)
    {
    }
}
