/*
 * Runs the advertising code against a scripted network and small providers that write down what is
 * asked of them. The tests advance time by frames, because consent, loading, retries and most
 * callbacks happen between frames, and then compare the whole list of notes, so an extra or
 * misplaced call fails too. The first half covers single managers and their callbacks; the second
 * half covers the Ads module, which picks a provider by configuration, readiness and session
 * limit. Taken empties the notes, so each assertion sees only what came since the last one.
 */
using Duskroll.Engine.Platform;
using Duskroll.Services.Ads;
using Duskroll.Services.Modules;
using Duskroll.Services.Modules.AdsModule;
using Duskroll.Services.Unused;
using Duskroll.Tests.Core;
using Analytics = Duskroll.Services.Modules.AnalyticsModule.Analytics;

namespace Duskroll.Tests.Services;

/// <summary>Starting the advertising network, and choosing among several providers.</summary>
public sealed class AdsTests : RunTest
{
    private readonly ScriptedAds _network = new();

    public AdsTests()
    {
        // The managers find the network through PlatformServices, so the scripted one must be in
        // place before a test creates them. The region reappears as country=SE in the logged
        // events.
        Host.Get<PlatformServices>().Ads = _network;
        Region.Id = "SE";
    }

    /// <summary>The network starts after the player's consent: it waits for a connection, retries after an error, and accepts a
    /// refusal.</summary>
    [Fact]
    public void TheNetworkStartsOnceThePlayerAgrees()
    {
        _network.IsReachable = false;
        _network.ConsentError = "no answer";
        var manager = new AdmobManager();
        manager.Init();
        // A second Init must not start a second round: the list below holds only one consent for
        // the first attempt.
        manager.Init();
        // Five seconds without a connection, in which the network must not be asked for anything.
        Frames(50, 0.1);
        Assert.Empty(_network.Asked);
        _network.IsReachable = true;
        // Three seconds are enough for the first request, which fails, but too short for a second
        // one.
        Frames(30, 0.1);
        Assert.Equal(["consent"], _network.Asked);
        _network.ConsentError = null;
        // About 320 seconds of game time, which leaves room for the repeated consent request and
        // for all loads.
        Frames(1000, 0.32);
        // The order matters: the second consent is the retry, the form follows it, and the network
        // starts only after the answer has been passed on. Loads come last.
        Assert.Equal(
            [
                "consent", "consent", "form", "consent True", "start", .. Enumerable.Repeat("load Rewarded", 3),
                .. Enumerable.Repeat("load Interstitial", 3),
            ],
            _network.Asked);
        Assert.True(manager.AdsSDKEnabled && manager.IsLoadedReward.Value && manager.IsLoadedInterstitial.Value);

        // Both managers write to the same network, so the list is emptied before the second one
        // begins.
        _network.Asked.Clear();
        _network.CanRequest = false;
        var refused = new AdmobManager();
        refused.Init();
        Frames(1000, 0.32);
        Assert.DoesNotContain("start", _network.Asked);
        Assert.Contains("consent False", _network.Asked);
        // With nothing loaded, ShowRewardAd returns false, and a null callback is allowed.
        Assert.False(refused.IsLoadedReward.Value || refused.ShowRewardAd(null));
    }

    /// <summary>One partner network doesn't report that a video was seen, so closing counts for it. A second video can't start during the
    /// first.</summary>
    [Theory]
    [InlineData("partner.applovin.Adapter", true)]
    [InlineData("partner.other.Adapter", false)]
    public void WhoeverWaitsForAVideoIsTold(string adapter, bool isPaid)
    {
        (_network.Adapter, _network.IsSlow) = (adapter, true);
        // IsSlow keeps a video open until End is called, which gives the second request a chance
        // to arrive during the first.
        AdsController.Instance.Init();
        Frames(30, 0.1);
        var (first, second) = (AdsController.Instance.AsyncShowRewardAd(), AdsController.Instance.AsyncShowRewardAd());
        // The second request is finished at once with false, while the first is still waiting.
        Assert.Equal((false, true, false), (first.IsFinished, second.IsFinished, second.Result));
        // The network says that the video was not seen, so a paid result can come only from the
        // rule for the adapter.
        _network.End(isSeen: false);
        Frames(5);
        Assert.True(first.IsFinished);
        Assert.Equal(isPaid, first.Result);
        var between = AdsController.Instance.AsyncShowInterstitialAd();
        _network.End(isSeen: false);
        Frames(5);
        // An interstitial promises no reward, so closing it gives true with either adapter.
        Assert.True(between.Result);
    }

    [Fact]
    public void ASourceThatFailsIsAskedAgain()
    {
        // Init makes the first attempt and fails, the next one fails too, and the third succeeds.
        // That takes more than three seconds but no more than six, hence the two blocks of 30
        // frames.
        var source = new Source(failures: 2);
        source.Init(() => Note("open"), () => Note("close"));
        Frames(30, 0.1);
        Assert.False(source.IsLoadedReward.Value);
        Frames(30, 0.1);
        Assert.True(source.IsLoadedReward.Value);
        source.ShowRewardAd(isPaid => Note($"{isPaid}"));
        // This callback must never run, since a video is already being shown; otherwise "twice"
        // would be among the notes.
        source.ShowRewardAd(_ => Note("twice"));
        Frames(5, 0.1);
        // The source reports success before closing, yet the player is paid after "close": the
        // result is held back until the video is gone.
        Assert.Equal(["open", "close", "True"], Taken());
        // A new video is loaded after the first was used up. The source's counter is below zero by
        // now, so this load succeeds at once.
        Assert.True(source.IsLoadedReward.Value);
    }

    [Fact]
    public void TheTrialManagerPaysInTheNextFrame()
    {
        var fake = new FakeAdsManager();
        fake.Init();
        bool? isPaid = null;
        Assert.True(fake.ShowRewardAd(paid => isPaid = paid));
        // The call returns true first and the callback comes a frame later, so callers can't count
        // on the result when ShowRewardAd returns.
        Assert.Null(isPaid);
        Frame();
        Assert.True(isPaid);
        fake.AdsEnabled = false;
        Assert.False(fake.ShowRewardAd(paid => isPaid = paid));
        // The value was true before, so the callback must have run with false, and without waiting
        // for a frame.
        Assert.False(isPaid);
    }

    /// <summary>Takes the first provider in the list that is ready, up to the session's limit. Paying players see only advertisements for
    /// the maker's own games.</summary>
    [Fact]
    public void TheModuleChoosesAmongItsProviders()
    {
        var config = new Ads.AdsConfig { videosMaxImpressionsPerSession = 2, surveyEnable = false };
        config.providers.videos.AddRange(["vungle", "admob"]);
        config.crosspromoProviders.videos.Add("xp");
        Ads.Initialize(() => config);
        var (second, first, own, unknown) =
            (new Provider("admob", Note), new Provider("vungle", Note), new OwnProvider("xp", Note), new Provider("other", Note));
        // The providers are registered in another order than the configured one, one of them
        // twice, and "other" isn't configured at all.
        foreach (var provider in new Provider[] { second, first, own, unknown, first })
            Ads.RegisterProvider(provider);
        Ads.InitializeProviders();
        Ads.InitializeProviders();
        // Providers begin in the order of registration, each once despite the second call, and the
        // one that isn't configured never begins.
        Assert.Equal(["admob begins", "vungle begins", "xp begins"], Taken());

        Analytics.Instance!.Loggers.Add(Host.Get<EventServices>().Recorder);
        Show();
        first.IsThere = false;
        Show();
        Show();
        // The configured order decides who shows: vungle first, then admob when vungle isn't
        // ready. The third request exceeds the limit of two and gets false.
        Assert.Equal(["vungle shows", "True", "admob shows", "True", "False"], Taken());
        // Only videos that were shown are logged, so the refused third request leaves no event.
        Assert.Equal(
            ["log ads:tview provider=vu, country=SE, type=rewardedVideo", "log ads:tview provider=am, country=SE, type=rewardedVideo"],
            Host.Get<EventServices>().Recorder.Events.Select(static told => $"{told}"));
        Host.SetPaused(true);
        Host.SetPaused(false);
        // Changing the same config object is enough; the module needs no new Initialize to see it.
        config.videosPrioritizeCrosspromo = true;
        Show();
        Assert.Equal(["xp shows", "True"], Taken());
        config.enable = false;
        Show();
        // When advertising is disabled the callback isn't called at all, whereas at the limit it
        // was called with false.
        Assert.Empty(Taken());

        void Show() => Ads.Show(Ads.Ad.Video, "garage", shown => Note($"{shown}"));
    }

    /// <summary>An advertisement for a campaign opens once on a device, whatever restarts.</summary>
    [Fact]
    public void ACampaignIsSeenOnce()
    {
        var config = new Ads.AdsConfig { crossPromoOpeningOneTimeAdEnable = true, crossPromoOpeningOneTimeAdCurrentCampaign = "spring" };
        config.crosspromoProviders.interstitials.Add("xp");
        // Each pass stands for a start of the game, with a new Initialize and a new provider. Only
        // what is saved on the device carries over.
        for (var run = 0; run < 2; run++)
        {
            Ads.Initialize(() => config);
            Ads.RegisterProvider(new OwnProvider("xp", Note));
            Frames(2);
            Ads.InitializeProviders();
        }
        // The second start begins the provider again but doesn't show the campaign.
        Assert.Equal(["xp begins", "xp shows one_time_ad#spring", "xp begins"], Taken());
        config.crossPromoOpeningOneTimeAdCurrentCampaign = "summer";
        Ads.InitializeProviders();
        // The seen mark belongs to the campaign's name, so a new name shows again, here without
        // restarting the provider.
        Assert.Equal(["xp shows one_time_ad#summer"], Taken());
    }

    /// <summary>
    /// A source that fails the given number of times before it loads.
    /// </summary>
    private sealed class Source(int failures) : Duskroll.Services.Unused.AdsData
    {
        private int _failures = failures;

        protected override void Init() => AdLoadReward();

        protected override void AdLoadReward()
        {
            if (_failures-- > 0)
                OnFailedLoadReward("none there");
            else
                OnLoadReward();
        }

        /// <summary>
        /// Reports opening, success and closing in one go, so that the test can see in which order
        /// the base class passes them on.
        /// </summary>
        protected override void AdShowReward()
        {
            OnOpenReward();
            OnSuccessReward();
            OnCloseReward();
        }
    }

    private class Provider(string id, Action<string> note) : IVideo
    {
        public string Id => id;

        public bool IsThere { get; set; } = true;

        protected Action<string> Note => note;

        public void Initialize() => note($"{id} begins");

        public bool IsReady() => IsThere;

        /// <summary>
        /// Implemented explicitly because OwnProvider also has a Show with the same parameters for
        /// interstitials, and the two must stay apart.
        /// </summary>
        void IVideo.Show(string placement, Action<bool>? completed)
        {
            note($"{id} shows");
            completed?.Invoke(true);
        }
    }

    private sealed class OwnProvider(string id, Action<string> note) : Provider(id, note), IVideoCrosspromo, IInterstitialCrosspromo
    {
        public void SetCacheEventHandler(Action handler)
        {
        }

        /// <summary>
        /// The tests compare whole lists of notes, so an unexpected call would show up as "caches".
        /// </summary>
        public void Cache() => Note("caches");

        /// <summary>
        /// Notes the placement, which carries the campaign's name, and never calls the callback.
        /// </summary>
        void IInterstitial.Show(string placement, Action<bool>? completed) => Note($"{Id} shows {placement}");
    }
}
