namespace Duskroll.Engine.Platform;

/// <summary>A network that does what it is told to. Its advertisements end at once, seen to their end, unless something else is
/// said.</summary>
[ForTests]
public sealed class ScriptedAds : IAds
{
    private Film? _running;

    /// <summary>How the next ones end: whether they are seen to their end.</summary>
    public Queue<bool> Outcomes { get; } = new();

    public List<IAds.AdKind> Shown { get; } = [];

    /// <summary>What was asked of it, in order.</summary>
    public List<string> Asked { get; } = [];

    /// <summary>Off while nothing can be loaded, and what was loaded can't be shown.</summary>
    public bool HasAds { get; set; } = true;

    /// <summary>Those that are shown run until <see cref="End"/>.</summary>
    public bool IsSlow { get; set; }

    /// <summary>Whose advertisements it brings.</summary>
    public string Adapter { get; set; } = "";

    /// <summary>What goes wrong when it is asked about the player's consent.</summary>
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

    /// <summary>Ends the one that runs.</summary>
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
