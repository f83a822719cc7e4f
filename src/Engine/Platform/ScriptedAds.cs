namespace Duskroll.Engine.Platform;

/// <summary>An ad network for tests. By default its ads end at once and are watched to the end.</summary>
[ForTests]
public sealed class ScriptedAds : IAds
{
    private Film? _running;

    /// <summary>Whether the next ads are watched to the end, in order.</summary>
    public Queue<bool> Outcomes { get; } = new();

    public List<IAds.AdKind> Shown { get; } = [];

    /// <summary>All requests, in order.</summary>
    public List<string> Asked { get; } = [];

    /// <summary>When false, no ad can be loaded, and loaded ones can't be shown.</summary>
    public bool HasAds { get; set; } = true;

    /// <summary>When true, an ad runs until <see cref="End"/>.</summary>
    public bool IsSlow { get; set; }

    /// <summary>Class name of the partner's adapter.</summary>
    public string Adapter { get; set; } = "";

    /// <summary>Error of consent requests; null for success.</summary>
    public string? ConsentError { get; set; }

    public bool IsReachable { get; set; } = true;

    public bool CanRequest { get; set; } = true;

    public void UpdateConsent(Action<string?> answered)
    {
        Asked.Add("consent");
        answered(ConsentError);
    }

    public void ShowConsentForm(Action<string?> answered)
    {
        Asked.Add("form");
        answered(null);
    }

    public void SetConsent(bool isGiven) => Asked.Add($"consent {isGiven}");

    public void Start(Action<IReadOnlyDictionary<string, bool>> started)
    {
        Asked.Add("start");
        started(new Dictionary<string, bool> { ["partner"] = true });
    }

    public void Load(IAds.AdKind kind, string unit, string? keyword, Action<ILoadedAd?, string?> loaded)
    {
        Asked.Add($"load {kind}");
        loaded(HasAds ? new Film(this, kind) : null, HasAds ? null : "There are none");
    }

    public void OpenInspector(Action<string?> closed) => closed(null);

    public void SetTestDevices(IReadOnlyList<string> devices) => Asked.Add($"test {string.Join(' ', devices)}");

    /// <summary>Ends the running ad.</summary>
    public void End(bool isSeen) => _running?.End(isSeen);

    private sealed class Film(ScriptedAds network, IAds.AdKind kind) : ILoadedAd
    {
        private Action<ILoadedAd.Step, string>? _told;

        public string Adapter => network.Adapter;

        public bool CanShow => network is { HasAds: true, _running: null };

        public void Show(Action<ILoadedAd.Step, string> told)
        {
            if (!CanShow)
            {
                told(ILoadedAd.Step.Failed, "It can't be shown");
                return;
            }
            network.Shown.Add(kind);
            (network._running, _told) = (this, told);
            told(ILoadedAd.Step.Opened, "");
            told(ILoadedAd.Step.Paid, "0.01 EUR");
            if (!network.IsSlow)
                End(!network.Outcomes.TryDequeue(out var isSeen) || isSeen);
        }

        public void Destroy()
        {
        }

        public void End(bool isSeen)
        {
            network._running = null;
            if (isSeen)
                _told!(ILoadedAd.Step.Rewarded, "film, 1");
            _told!(ILoadedAd.Step.Closed, "");
        }
    }
}
