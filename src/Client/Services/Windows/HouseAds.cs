/*
 * Serves the ad interface from inside the game, so consent, start and loading answer at once
 * through their callbacks. A loaded ad is only a light `Film` handle; the `HouseFilm` itself is
 * created when the handle is shown. The handles share `_running`, through which a film on screen
 * holds back the others.
 */
using Duskroll.Engine.Platform;

namespace Duskroll.Services.Windows;

/// <summary>Built-in ads for machines without an ad network; they grant the same rewards. They need no connection and no consent
/// form.</summary>
public sealed class HouseAds(Host host) : IAds
{
    private HouseFilm? _running;

    private Scenes Scenes => host.Scenes;

    public bool IsReachable => true;

    public bool CanRequest => true;

    public void UpdateConsent(Action<string?> answered) => answered(null);

    public void ShowConsentForm(Action<string?> answered) => answered(null);

    public void SetConsent(bool isGiven)
    {
    }

    public void Start(Action<IReadOnlyDictionary<string, bool>> started) => started(new Dictionary<string, bool>());

    public void Load(IAds.AdKind kind, string unit, string? keyword, Action<ILoadedAd?, string?> loaded) => loaded(new Film(this), null);

    public void OpenInspector(Action<string?> closed) => closed("Nobody stands behind the game's own films");

    public void SetTestDevices(IReadOnlyList<string> devices)
    {
    }

    private sealed class Film(HouseAds house) : ILoadedAd
    {
        public string Adapter => "";

        /// <summary>
        /// Looks at the film of the whole house, not of this handle, so a second loaded ad can't
        /// start over a running one.
        /// </summary>
        public bool CanShow => !house._running.Exists();

        public void Show(Action<ILoadedAd.Step, string> told)
        {
            house._running = new HouseFilm
            {
                Ended = isSeen =>
                {
                    // The reward comes before the closing, so a listener that settles at `Closed`
                    // already knows of it.
                    if (isSeen)
                        told(ILoadedAd.Step.Rewarded, "");
                    told(ILoadedAd.Step.Closed, "");
                },
            };
            house.Scenes.Current.Add(house._running);
            told(ILoadedAd.Step.Opened, "");
        }

        public void Destroy()
        {
        }
    }
}
