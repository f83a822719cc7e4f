/*
 * Plays rewarded videos through the running game, from a button or AdsManager.ShowVideo to the
 * reward in the account. The constructor puts in a scripted ad service and waits for a loaded
 * video, so each test starts with one on offer. Tests choose through _ads whether videos exist,
 * how they end and how long they last, then step frames and compare Kept(), the account, with
 * Profile, the game's view of it. After a change of availability Look() must run, and after a
 * reward Settle(), before the result can be asserted. Time.Offset moves the clock ahead where a
 * cycle has to pass.
 */
using Duskroll.Battle.Entry;
using Duskroll.Career;
using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;
using Duskroll.Events;
using Duskroll.Home;
using Duskroll.LocalServer;
using Duskroll.Players;
using Duskroll.Services.Ads;
using Duskroll.Services.Windows;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Tests.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Services;

/// <summary>Rewarded videos, from the button to the reward in the account.</summary>
public sealed class VideoTests : WindowTest
{
    /// <summary>
    /// Outcomes queues how the next videos end, false for one closed early; with an empty queue a
    /// video is watched to its end. While IsSlow is set, a video stays open until End is called
    /// with its outcome.
    /// </summary>
    private readonly ScriptedAds _ads = new();
    /// <summary>
    /// Names of the placements that WatchedAd announced, in order. Videos closed early don't appear
    /// here.
    /// </summary>
    private readonly List<string> _watched = [];

    public VideoTests()
    {
        // The service has to be in place before Init, which starts the loading that the last line
        // waits for.
        Host.Get<PlatformServices>().Ads = _ads;
        Host.Scenes.Lasting.Add(new AdsManager());
        // The game's own handler runs beside the recorder, so a test can check both the
        // announcement and the payment.
        AdsManager.WatchedAd += App.OnWatchedAds;
        AdsManager.WatchedAd += placement => _watched.Add(((DataRecord)placement).Name);
        AdsController.Instance.Init();
        Fetch();
        FramesUntil(static () => AdsController.Instance.IsLoadedReward.Value);
    }

    /// <summary>The results window counts its own video instead of reporting it as usual. If it closes before the video ends, later videos
    /// must be reported again.</summary>
    [Fact]
    public void AVideoThatOutlivesItsWindowLeavesTheNextOnesAlone()
    {
        _ads.IsSlow = true;
        Profile.GetAdsPlacementState(VideoOffer.Find("Double Reward")!)!.CycleCount = 1;
        var window = new BattleResultsWindow();
        Host.Scenes.Current.Add(new Canvas { Children = [window] });
        window.Init(new());
        window.Show();
        Frames(60, 0.1);
        // Two buttons read "×2": the first takes gold, the last shows the video.
        window.GetAllBelow<PriceButton>().Last(button => button is { ActiveInScene: true, Verb: "×2" }).Click();
        Frames(3);
        // The window goes while its video is still open, so the outcome below arrives when nothing
        // is left to receive it.
        window.Object.Destroy();
        Frames(3);
        _ads.End(false);
        Frames(5);

        // Read only now, so that nothing from the abandoned video can pass for the reward of the
        // next one.
        var gold = Kept().hardCurrency;
        _ads.IsSlow = false;
        Watch(VideoOffer.Find("Garage Gold")!);
        Settle();
        Assert.True(Kept().hardCurrency > gold);
    }

    /// <summary>A video that was closed too early grants nothing, but the battle can still be doubled for gold.</summary>
    [Fact]
    public void AVideoThatBroughtNothingLeavesTheOtherWayOpen()
    {
        Change(static player => player.Account.ScoreToDouble = 40);
        Profile.GetAdsPlacementState(VideoOffer.Find("Double Reward")!)!.CycleCount = 1;
        var window = new BattleResultsWindow();
        Host.Scenes.Current.Add(new Canvas { Children = [window] });
        // The score equals ScoreToDouble in the account, so there is a battle of that score to
        // double.
        window.Init(new() { Score = 40 });
        window.Show();
        Frames(60, 0.1);
        _ads.Outcomes.Enqueue(false);
        var (gold, battles) = (Kept().hardCurrency, Kept().totalBattles);
        var ways = window.GetAllBelow<PriceButton>().Where(static button => button is { ActiveInScene: true, Verb: "×2" }).ToList();
        ways[^1].Click();
        Frames(5);
        // Neither button may still be waiting after the failed video, or the gold button couldn't
        // be used next.
        Assert.Equal((gold, false), (Kept().hardCurrency, ways.Exists(static way => way.IsWaiting)));
        ways[0].Click();
        // Doubling shows in the account as one more battle.
        FramesUntil(() => Kept().totalBattles == battles + 1);
        Assert.True(Kept().hardCurrency < gold);
    }

    /// <summary>A video may have made progress in a mission.</summary>
    [Fact]
    public void MissionsAreAskedForAgainAfterAVideo()
    {
        var manager = MissionsManager.Instance!;
        FramesUntil(() => manager.DailyMissions != null);
        // Lets the requests from the start run out, so that a list arriving late isn't mistaken
        // for the effect of the video.
        for (var i = 0; i < 3; i++)
        {
            Frames(2);
            Settle();
        }
        var known = manager.DailyMissions;
        Frames(10);
        Settle();
        Frames(2);
        // The counter-check: without a video, the same list object stays in place over several
        // frames.
        Assert.Same(known, manager.DailyMissions);
        Watch(VideoOffer.Find("Garage Gold")!);
        FramesUntil(() => manager.DailyMissions != known);
    }

    /// <summary>A view counts from its start until the end of the cycle, which is inclusive.</summary>
    [Fact]
    public void APlacementShowsSoManyVideosACycle()
    {
        var garage = VideoOffer.Find("Garage Gold")!;
        _ads.Outcomes.Enqueue(false);
        // The calls run from left to right, so the first takes the queued false and the second,
        // with nothing queued, is watched to its end.
        var (closed, seen) = (Watch(garage), Watch(garage));
        Assert.True(closed is { IsCancelled: true } && seen is { IsFinished: true, IsFaulted: false });
        Assert.Equal(["Garage Gold"], _watched);
        // With needVideo false a missing video is no reason to refuse, so the refusal comes from
        // the views already used.
        Assert.False(AdsManager.CanShowVideo(garage, false, needVideo: false));
        using var refused = AdsManager.ShowVideo(garage, false);
        // A refusal doesn't throw from ShowVideo; it is found in the returned task.
        Assert.IsType<AdsManager.ShowVideoException>(refused.Exception);
        var state = Profile.GetAdsPlacementState(garage)!;
        // The cycle now ends 30 seconds from now, so the views in it still count. The second date
        // below puts the end one second into the past, which frees the placement.
        state.CycleStartDate = App.ServerTime - garage.CycleDuration + TimeSpan.FromSeconds(30);
        Assert.False(AdsManager.CanShowVideo(garage, false, needVideo: false));
        state.CycleStartDate = App.ServerTime - garage.CycleDuration - TimeSpan.FromSeconds(1);
        Assert.True(AdsManager.CanShowVideo(garage, false, needVideo: true));
        _ads.HasAds = false;
        Look();
        // Without videos, needVideo alone decides: the placement is still due, but there is
        // nothing to play.
        Assert.True(AdsManager.CanShowVideo(garage, false, needVideo: false));
        Assert.False(AdsManager.CanShowVideo(garage, false, needVideo: true));
    }

    /// <summary>The next video is offered half a day after the last one was watched, however long that one had been on offer.</summary>
    [Fact]
    public void AVideoIsOfferedAgainWhenTheAccountPaysTheNextOne()
    {
        var crate = VideoOffer.Find("Free Chest")!;
        Assert.True(IsOffered());
        // The video is watched 11 hours after it was first offered. Two hours later, 13 in all, a
        // cycle counted from the offer would be over; counted from the view it has 10 hours left.
        // A further 10.1 hours make 12.1 since the view.
        Time.Offset += TimeSpan.FromHours(11);
        Watch(crate);
        Settle();
        Time.Offset += TimeSpan.FromHours(2);
        Assert.False(IsOffered());
        Time.Offset += TimeSpan.FromHours(10.1);
        Assert.True(IsOffered());

        bool IsOffered() => AdsManager.CanShowVideo(crate, isCustom: false, needVideo: false);
    }

    /// <summary>A video that ends in the next cycle is paid there, and counts there.</summary>
    [Fact]
    public void AVideoThatOutlivesItsCycleCountsInTheNextOne()
    {
        var garage = VideoOffer.Find("Garage Gold")!;
        var gold = Kept().hardCurrency;
        Watch(garage);
        Settle();
        FramesUntil(static () => AdsController.Instance.IsLoadedReward.Value);
        var (left, state) = (TimeSpan.FromSeconds(3), Profile.GetAdsPlacementState(garage)!);
        state.CycleStartDate = App.ServerTime - garage.CycleDuration + left;
        // The account gets the same start date as the game, or the two would disagree on which
        // cycle a view belongs to.
        Change(player => player.User.adsStates![garage.UniqueId].cycleStartDate = state.CycleStartDate);
        _ads.IsSlow = true;
        var late = AdsManager.ShowVideo(garage, false);
        // The cycle had 3 seconds left when the video began. Moving on by 6 puts its end 3 seconds
        // into the next one.
        Time.Offset += 2 * left;
        _ads.End(true);
        FramesUntil(() => late.IsFinished);
        // IsFinished is also true for a failed view, so a failure has to be brought out here.
        late.Rethrow();
        _ads.IsSlow = false;
        // Starts at 1 because the late video has already used one view of the new cycle.
        for (var more = 1; more < garage.CycleLimit; more++)
        {
            FramesUntil(static () => AdsController.Instance.IsLoadedReward.Value);
            Watch(garage);
            Settle();
        }
        AssertBothSidesAgree();
        // One view before, the late one and CycleLimit - 1 from the loop make CycleLimit + 1
        // rewards, and the new cycle is then used up.
        Assert.Equal(
            (gold + ((garage.CycleLimit + 1) * garage.CurrencyReward.HardCurrency), false),
            (Kept().hardCurrency, AdsManager.CanShowVideo(garage, false, needVideo: false)));
    }

    /// <summary>
    /// An entry holds up to and including its own level. Level 5 takes the first entry, 6 is past
    /// it and takes the second, and 11 is past both and gets 0.
    /// </summary>
    [Theory]
    [InlineData(5, 3)]
    [InlineData(6, 1)]
    [InlineData(11, 0)]
    public void TheFirstEntryThatALevelHasNotOutgrownCounts(int level, int limit) =>
        Assert.Equal(limit, new PlacementData { CustomCycleLimit = [new() { level = 5, limit = 3 }, new() { level = 10, limit = 1 }] }
            .GetCustomLimit(level));

    [Fact]
    public void GoldForAVideoReachesTheAccountAndThenPauses()
    {
        var gold = Kept().hardCurrency;
        var tile = new FreeGoldButton();
        Host.Scenes.Current.Add(new Canvas { Children = [tile] });
        tile.Click();
        Frames(5);
        Settle();
        // The account and the game's own profile must both show the gold, so a reward that is only
        // displayed would fail here.
        Assert.Equal((gold + 2, gold + 2), (Kept().hardCurrency, Profile.HardCurrency));
        Assert.False(tile.Interactable);
        Time.Offset += TimeSpan.FromMinutes(16);
        // The offset changes the clock but runs nothing; the tile needs frames to notice that its
        // pause is over.
        Frames(3);
        Assert.True(tile.Interactable);
    }

    /// <summary>Videos become unavailable and available many times while home is open; one that was watched is still announced
    /// once.</summary>
    [Fact]
    public void AVideoIsToldOfOnceHoweverOftenTheyCameAndWent()
    {
        var told = Host.Scenes.Current.Add(new ToldGold());
        Profile.HardCurrencyChanged += static () => { };
        var tile = new FreeGoldButton();
        Host.Scenes.Current.Add(new Canvas { Children = [tile] });
        // If the tile subscribed again each time videos came back, five rounds would make one
        // click count several times.
        for (var i = 0; i < 5; i++)
        {
            _ads.HasAds = false;
            Look();
            _ads.HasAds = true;
            Look();
        }
        tile.Click();
        FramesUntil(() => told.Amounts.Count > 0);
        // The wait above stops at the first announcement. This gives a second one time to arrive
        // before the count is checked.
        Settle();
        Assert.Equal([2], told.Amounts);
        Assert.Equal(["Garage Gold"], _watched);
    }

    /// <summary>The crate can also be taken from the window that shows its possible contents.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheFreeCrateComesAfterItsVideoAndAgainAfterHalfADay(bool isLookedInto)
    {
        Host.Put<Store.IClerk>(new StoreClerk());
        var cards = Kept().cardCollection!.Values.Sum();
        _ads.HasAds = false;
        Look();
        var store = Open<StoreWindow>();
        Assert.False(IsMarked());
        _ads.HasAds = true;
        Look();
        // Opening the tab removes the badge, in the store and at home.
        Assert.True(IsMarked() && StoreNews.IsAny(Profile));
        store.ShowChests();
        Frames(30, 0.02);
        Assert.False(IsMarked() || StoreNews.IsAny(Profile));
        // Another player on this machine hasn't opened it.
        Assert.True(StoreNews.IsOn(
            PackItemData.PackCategory.ChestPack, new LocalProfile(Profile.Data, default, UniqueId.Generate(), default, default)));
        if (isLookedInto)
        {
            // Pressing the card itself, not its price button, opens the window with the contents.
            Press(FreeCrate()!);
            Frames(30, 0.02);
            var take = Manager.Take<ChestRewardsPopUp>().GetBelow<PriceButton>()!;
            Assert.Equal(("Free", Engine.Interface.Look.Claim), (take.Verb, take.Style));
            Press(take);
        }
        else
            Press(FreeCrate()!.GetBelow<PriceButton>()!);
        Assert.Equal(["Free Chest"], _watched);
        AwaitNext();
        // This one comes just after midnight, and the next on the same day.
        Press(FreeCrate()!.GetBelow<PriceButton>()!);
        AwaitNext();

        void AwaitNext()
        {
            // The purchase is sent after the video.
            FramesUntil(() => Kept().cardCollection!.Values.Sum() > cards && Manager.IsOnTop(Manager.Take<ChestOpeningView>()));
            // Raises the mark for the next call, which must see the total grow again.
            cards = Kept().cardCollection!.Values.Sum();
            Manager.Take<ChestOpeningView>().Back();
            Frames(30, 0.02);
            Assert.True(CountsDown(FreeCrate()!));
            // Opening the crates tab clears its badge, so the store has to show another tab for
            // the badge to come back.
            store.ShowSoft();
            Frames(5);
            Assert.False(IsMarked());
            Time.Offset += TimeSpan.FromHours(12.1);
            FramesUntil(IsMarked);
            store.ShowChests();
            FramesUntil(() => FreeCrate() is { } crate && !CountsDown(crate));
        }

        bool IsMarked() => store.GetAllBelow<Tab>().First(static tab => tab.Label!.Text == "Crates").Badge.IsOn;

        // Gives null until the card is active in the scene, which the wait in AwaitNext allows
        // for.
        StoreListItem? FreeCrate() =>
            store.GetAllBelow<StoreListItem>().Find(card => card is { ActiveInScene: true, Item.Data.Name: "Free Crate" });
    }

    /// <summary>A view counts from its start, so the store sells no second one meanwhile. The crate is granted at the video's end, even if
    /// the store was closed.</summary>
    [Theory]
    [InlineData(true, false)]
    [InlineData(true, true)]
    [InlineData(false, false)]
    public void TheFreeCrateComesAtTheEndOfItsVideo(bool isSeen, bool isStoreClosed)
    {
        var (cards, gold) = (Kept().cardCollection!.Values.Sum(), Kept().hardCurrency);
        _ads.IsSlow = true;
        var store = Open<StoreWindow>();
        store.ShowChests();
        Frames(30, 0.02);
        var crate = store.GetAllBelow<StoreListItem>().First(static card => card is { ActiveInScene: true, Item.Data.Name: "Free Crate" });
        Press(crate.GetBelow<PriceButton>()!);
        // The video is still open after these 6 seconds, yet the card must already count down.
        Frames(60, 0.1);
        Assert.True(CountsDown(crate));
        if (isStoreClosed)
            Manager.Back();
        Frames(30, 0.1);
        _ads.End(isSeen);
        // The outcome first has to reach the game, then the account, and the answer needs frames
        // to reach the profile.
        Frames(5);
        Settle();
        Frames(5);
        Assert.Equal(isSeen, Kept().cardCollection!.Values.Sum() > cards);
        // Not an exact comparison: the crate must not cost gold, but more gold is no error.
        Assert.True(Kept().hardCurrency >= gold);
        // The cards in the account must equal those in the game's inventory, also when the video
        // was closed early and brought none.
        Assert.Equal(
            Kept().cardCollection!.Values.Sum(), Profile.Inventory.OfType<PowerUpCardData.Item>().Sum(Profile.Inventory.GetAmount));
    }

    /// <summary>A view counts even if it is closed early. The crate's window then shows the time until the next one.</summary>
    [Fact]
    public void WhoClosesTheVideoReadsWhenTheNextCrateIsFree()
    {
        ChestRewardsPopUp.Open(App.Packs.First(static pack => pack.Name == "Free Crate").CreatePackItem());
        Frames(30, 0.02);
        var window = Manager.Take<ChestRewardsPopUp>();
        Assert.False(CountsDown(window));
        // Only the first video is closed early. The one after the wait finds the queue empty and
        // is watched to its end, so _watched holds a single name.
        _ads.Outcomes.Enqueue(false);
        Press("Free");
        Frames(5);
        Assert.True(CountsDown(window));
        Assert.DoesNotContain(window.GetAllBelow<Label>(), static label => label is { ActiveInScene: true, Text: "Free" });
        Time.Offset += TimeSpan.FromHours(12.1);
        Frames(5);
        Assert.False(CountsDown(window));
        Press("Free");
        Assert.Equal(["Free Chest"], _watched);
    }

    /// <summary>
    /// Both signs are needed: a button that can't be pressed and a visible chip with time left.
    /// TotalHours is fractional, so a remaining minute counts too. The widget must contain a
    /// PriceButton.
    /// </summary>
    private static bool CountsDown(Widget card) =>
        !card.GetBelow<PriceButton>()!.Interactable
        && card.GetAllBelow<TimeChip>().Exists(static chip => chip is { ActiveInScene: true, Time.Left.TotalHours: > 0 });

    /// <summary>The store's button at home marks free gold.</summary>
    [Fact]
    public void FreeGoldStandsBesideTheOneThatCostsMoney()
    {
        TrialBilling.Open(Host, () => Server);
        Fetch();
        // The free card is looked for beside gold that costs money, so payments have to be
        // possible first.
        FramesUntil(() => App.Store.CanMakePayments);
        var way = new StoreButton();
        Host.Scenes.Current.Add(new Canvas { Children = [way] });
        _ads.HasAds = false;
        Look();
        Assert.False(way.News > 0);
        _ads.HasAds = true;
        Look();
        Assert.True(way.News > 0);
        var gold = Kept().hardCurrency;
        var store = Open<StoreWindow>();
        store.ShowHard();
        Frames(30, 0.02);
        Press("Watch a video");
        Frames(30, 0.02);
        Settle();
        Assert.Equal(["Store Gold"], _watched);
        Assert.Equal((gold + 2, gold + 2), (Kept().hardCurrency, Profile.HardCurrency));
        // Once its video has been watched, the card leaves the store instead of staying there
        // disabled.
        Assert.Empty(store.GetAllBelow<FreeGoldCard>());
    }

    /// <summary>The built-in video pays only if it is watched to its end; closing it early or destroying its window pays nothing.</summary>
    [Theory]
    [InlineData(3, false)]
    [InlineData(13, true)]
    [InlineData(5, false, true)]
    public void AFilmPaysAtItsEnd(int seconds, bool isPaid, bool isCutOff = false)
    {
        // Replaces the scripted service from the constructor. Switching AdsEnabled off and on
        // again below makes the controller start over with the new one.
        Host.Get<PlatformServices>().Ads = new HouseAds(Host);
        (AdsController.Instance.AdsEnabled, AdsController.Instance.AdsEnabled) = (false, true);
        Frames(3);
        var seen = AdsController.Instance.AsyncShowRewardAd();
        Look();
        // While the film runs, no further video is on offer.
        Assert.False(AdsController.Instance.IsLoadedReward.Value);
        // Ten frames of 0.1 seconds make one second. Even after 13 seconds the film waits to be
        // closed, so the task finishes only through the button or the destruction of the window.
        Frames(seconds * 10, 0.1);
        Assert.False(seen.IsFinished);
        var film = Host.Scenes.Find<HouseFilm>()!;
        if (isCutOff)
            film.Object.Destroy();
        else
            film.GetBelow<Duskroll.Ui.CloseButton>()!.Click();
        Frames(5);
        Assert.True(seen.IsFinished);
        Assert.Equal(isPaid, seen.Result);
        // A new video must be ready after each of the three endings, also when the film was
        // destroyed.
        Assert.True(AdsController.Instance.IsLoadedReward.Value);
    }

    /// <summary>Videos load again after a hundred views, failed loads, and hours without a connection.</summary>
    [Fact]
    public void VideosNeverRunOutForGood()
    {
        for (var i = 0; i < 100; i++)
        {
            var seen = AdsController.Instance.AsyncShowRewardAd();
            FramesUntil(() => seen.IsFinished);
            Assert.True(seen.Result, $"video {i}");
        }
        _ads.HasAds = false;
        // Thirty steps of five minutes are two and a half hours of failed loads. After them a
        // single further step must be enough, so the pause between attempts may not grow beyond
        // five minutes.
        for (var i = 0; i < 30; i++)
        {
            Time.Offset += TimeSpan.FromMinutes(5);
            Look();
            Assert.False(AdsController.Instance.IsLoadedReward.Value);
        }
        _ads.HasAds = true;
        Time.Offset += TimeSpan.FromMinutes(5);
        Look();
        Assert.True(AdsController.Instance.IsLoadedReward.Value);
    }

    /// <summary>Shows a video until it has finished.</summary>
    private AdsManager.ShowVideoTask Watch(PlacementData placement)
    {
        var task = AdsManager.ShowVideo(placement, isCustom: false);
        // Waits for any ending, also a closed or failed view, so callers check the task where the
        // outcome matters. The account may not have been paid yet; that takes Settle().
        FramesUntil(() => task.IsFinished);
        return task;
    }

    /// <summary>Waits until the availability of videos was checked.</summary>
    private void Look() => Frames(4, 0.05);

    /// <summary>
    /// Stands in the scene as a listener and keeps the amounts of gold announced to the player.
    /// Both diamond notifications go into one list, so gold announced through both would show up
    /// twice. The remaining methods are there only because the interface asks for them.
    /// </summary>
    private sealed class ToldGold : Component, IGameEventsController
    {
        public List<int> Amounts { get; } = [];

        public void NotificaDiamondReward(int amount) => Amounts.Add(amount);

        public void NotificaSoftCurrencyReward(int amount)
        {
        }

        public void NotificaDiamondGetReward(int amount)
        {
            // Gains marked as silent are not shown to the player, so they don't count as
            // announced.
            if (!Profile.IsGainSilent)
                Amounts.Add(amount);
        }

        public void NotificaFuelReward(int amount)
        {
        }

        public void NotificaIntegralTokenCurrencyReward(int amount)
        {
        }

        public void PartyCreated(string leaderName)
        {
        }
    }
}
