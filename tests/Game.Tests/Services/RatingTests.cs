/*
 * Plays the question for a rating from the menus to the store page or the comment field, with a
 * local server that grants the crate. ComeHome sets the number of battles on the server, signs in
 * and lets a new RatingController decide whether to ask. Change edits the server's player
 * directly, and the client learns of it only by signing in or fetching; several tests rely on that
 * gap. Settle and a few frames must follow each request before its result is checked.
 */
using Duskroll.Core.Languages;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;
using Duskroll.Engine.Storage;
using Duskroll.Engine.Tests.Web;
using Duskroll.Engine.Web;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players.Records;
using Duskroll.Services;
using Duskroll.Services.Modules;
using Duskroll.Services.Windows;
using Duskroll.Shell;
using Duskroll.Tests.Ui;

namespace Duskroll.Tests.Services;

/// <summary>The question for a rating, and the crate for five stars.</summary>
public sealed class RatingTests : WindowTest
{
    private const string Page = "http://127.0.0.1/store";

    private readonly RecordingBrowser _browser = new();

    public RatingTests()
    {
        Client.Greeted = ConnectionKeeper.SetAddresses;
        Host.Put<Browser>(_browser);
        Host.Get<Preferences>().Set(Device.ReachabilityKey, $"{Reachability.LocalNetwork}");
        Server.Promotion = new() { googlePlayUrl = Page };
        // Each test starts without VIP time and with four empty slots, so there is room for a
        // crate unless the test takes it away.
        Change(static player =>
        {
            player.User.vipEndingDate = default;
            player.CrateSlots.Clear();
            player.CrateSlots.AddRange(new UserProfile.ChestSlot?[4]);
        });
    }

    /// <summary>The crate is granted once, as soon as a slot is free, however often it is requested and the game restarted.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void FiveStarsLeadToTheStoreAndBringACrate(bool isFull)
    {
        // An ordinary crate in each slot leaves no room for the review crate.
        if (isFull)
            Change(static player => Fill(player, new() { itemId = Data.Chests[0].UniqueId }));
        ComeHome(battles: 5);
        Assert.True(IsAsked());
        Press("Five stars");
        FramesUntil(() => _browser.Opened != null);
        Settle();
        Frames(5);
        Assert.Equal(Page, _browser.Opened);
        Assert.Equal(isFull ? 0 : 1, CountCrates());
        if (isFull)
        {
            Change(static player => Fill(player, null));
            // The slots were emptied on the server only; Fetch brings that to the client, which
            // otherwise would still see them full.
            Fetch();
        }
        // Each pass replaces AppRater, as a restart would, and asks twice. Six requests must still
        // leave one crate.
        for (var i = 0; i < 3; i++)
        {
            Host.Put(new AppRater());
            AppRater.GiveReviewReward();
            AppRater.GiveReviewReward();
            Settle();
            Frames(5);
        }
        Assert.Equal(1, CountCrates());
        // CountCrates looks at the server, so the client's own slots are checked separately.
        Assert.Contains(Enumerable.Range(0, 4), slot => Profile.ChestSlots![slot]?.ItemId == App.ReviewChestData!.UniqueId);
        ComeHome(battles: 30);
        // After five stars the question never returns, even at 30 battles, where fewer stars would
        // bring it back.
        Assert.False(IsAsked());
    }

    /// <summary>A crate that the server refuses is requested again later.</summary>
    [Fact]
    public void ARefusedCrateIsNotLost()
    {
        ComeHome(battles: 5);
        // The client doesn't know yet that all slots are taken.
        Change(static player => Fill(player, new() { itemId = Data.Chests[0].UniqueId }));
        Press("Five stars");
        FramesUntil(() => _browser.Opened != null);
        Settle();
        Frames(5);
        // The refusal sets the status back to None, which leaves the way open for another request.
        Assert.Equal((0, AppRater.Reward.None), (CountCrates(), AppRater.ReviewRewardStatus));
        Change(static player => Fill(player, null));
        // A slot is free now, but this request comes too soon after the refusal and brings
        // nothing. Six minutes later the same call succeeds.
        AppRater.GiveReviewReward();
        Settle();
        Assert.Equal(0, CountCrates());
        Time.Offset += TimeSpan.FromMinutes(6);
        AppRater.GiveReviewReward();
        Settle();
        Frames(5);
        Assert.Equal((1, AppRater.Reward.Given), (CountCrates(), AppRater.ReviewRewardStatus));
    }

    /// <summary>The crate was granted on another device, so the client stops requesting it.</summary>
    [Fact]
    public void ASecondDeviceBringsNoSecondCrate()
    {
        // The mark is on the account, not the device, so the server knows of the crate although
        // this client has never asked for it.
        Change(static player => player.Account.HasReviewCrate = true);
        ComeHome(battles: 5);
        Press("Five stars");
        FramesUntil(() => _browser.Opened != null);
        Settle();
        Frames(5);
        // Seen, unlike Given, means that no crate came from this request; it also ends the
        // requests.
        Assert.Equal((0, AppRater.Reward.Seen), (CountCrates(), AppRater.ReviewRewardStatus));
        Assert.DoesNotContain(Enumerable.Range(0, 4), slot => Profile.ChestSlots![slot] != null);
    }

    [Fact]
    public void FewerStarsLeadToAFieldAndToTheNextTime()
    {
        Duskroll.Services.Modules.AnalyticsModule.Analytics.Instance!.Loggers.Add(Host.Get<EventServices>().Recorder);
        ComeHome(battles: 5);
        // Positions count from zero, so index 3 is the fourth star. The parent is checked because
        // the window has other buttons.
        Press(Manager.Take<RatingPopUpScreen>().GetAllBelow<Button>()
            .First(static button => button.Object.Parent?.Get<StarRow>() != null && button.Object.SiblingIndex == 3));
        Press("Four stars");
        Press("Tell us more");
        // The comment mixes scripts, punctuation, markup and a line break. Letters, marks, digits,
        // spaces and the hyphen must survive; the comma, angle brackets, exclamation mark and line
        // break are removed.
        Manager.Take<RatingPopUpScreen>().GetBelow<InputField>()!.Text = "More maps, <b>пожалуйста!\n多 خرائطَ Ä-1";
        Frames(3);
        Press("Send");
        Assert.Contains(
            Host.Get<EventServices>().Recorder.Events,
            static told => $"{told}".Contains("RatingPopup:ReviewComment") && $"{told}".Contains("nStars=4")
                && $"{told}".Contains("comment=More maps bпожалуйста多 خرائطَ Ä-1"));
        Press("Close");
        Frames(60, 0.05);
        Assert.Null(_browser.Opened);
        // One battle more is too soon to ask again, but 30 battles in total are enough.
        ComeHome(battles: 6);
        Assert.False(IsAsked());
        ComeHome(battles: 30);
        Assert.True(IsAsked());
    }

    /// <summary>The button's words follow a later change of the language.</summary>
    [Fact]
    public void TheButtonIsInTheCurrentLanguage()
    {
        var question = Open<RatingPopUpScreen>();
        question.ChooseRating(4);
        LocalizationManager.SetPreferredLanguage("de");
        // The same rating is chosen again, so the words must be looked up anew and not kept from
        // the first time.
        question.ChooseRating(4);
        Frame();
        Assert.Contains(question.GetAllBelow<Label>(), static label => label.Text == "Vier Sterne");
    }

    /// <summary>A question that was queued but never shown doesn't count. Without a page for ratings there is no question.</summary>
    [Fact]
    public void OnlyAQuestionThatIsSeenCounts()
    {
        // 0.2 seconds are only four frames, too few for the window to appear. ShouldAskForRating
        // must still say yes afterwards.
        ComeHome(battles: 5, seconds: 0.2);
        Assert.False(IsAsked());
        Assert.True(AppRater.ShouldAskForRating(5));
        // The empty promotion has no store address, and ComeHome passes that on to AppRater.
        Server.Promotion = new();
        ComeHome(battles: 30);
        Assert.False(IsAsked());
    }

    /// <summary>
    /// Gives all slots the same content; null empties them.
    /// </summary>
    private static void Fill(Player player, UserProfile.ChestSlot? crate)
    {
        for (var i = 0; i < player.CrateSlots.Count; i++)
            player.CrateSlots[i] = crate;
    }

    /// <summary>
    /// Counts on the server, using Change only to read. Empty slots are null and don't match.
    /// </summary>
    private int CountCrates()
    {
        var review = Data.Chests.First(static crate => crate.Review).UniqueId;
        var count = 0;
        Change(player => count = player.CrateSlots.Count(slot => slot?.itemId == review));
        return count;
    }

    /// <summary>Opens the menus as after a battle, with this total number of battles.</summary>
    private void ComeHome(int battles, double seconds = 3)
    {
        // Removes the controller and the question left from an earlier visit, so that IsAsked can
        // only see a new one.
        Host.Scenes.Find<RatingController>()?.Object.Destroy();
        Manager.Dequeue(Manager.Take<RatingPopUpScreen>());
        ComeHomeAgain();
        // Must come before SignIn, which brings the new total to the client.
        Change(player => player.User.totalBattles = battles);
        SignIn(Profile.Id);
        // The game takes these addresses from the server's greeting.
        (AppRater.AppleStoreUrl, AppRater.GooglePlayUrl) = (Server.Promotion.appleStoreUrl, Server.Promotion.googlePlayUrl);
        // Added last, since the controller needs both the battles and the store addresses to
        // decide.
        Host.Scenes.Current.Add(new RatingController());
        Frames((int)(seconds * 20), 0.05);
    }

    private bool IsAsked() => Manager.IsOnTop(Manager.Take<RatingPopUpScreen>());
}
