/*
 * Runs letters, gift codes and the invite reward through the real windows and checks both ends of
 * each claim. A test usually edits the player's account on the server with Change, fetches the
 * letters so that the client learns of it, then presses buttons by their text and compares the
 * client's Profile with the account read through Kept. The order matters: what Change does after
 * the last fetch is unknown to the client, and some tests rely on that. Others skip the windows
 * and check the date text, the sorting or the mailbox alone.
 */
using Duskroll.Core.Clocks;
using Duskroll.Crates.Windows;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Social.Mail;
using Duskroll.Social.Mail.Windows;
using Duskroll.Tests.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Social;

/// <summary>Letters and gift codes, from the server to the player's account.</summary>
public sealed class MailTests : WindowTest
{
    /// <summary>
    /// xUnit creates the class anew for each test, so the client has the server's activity settings
    /// before any test opens the code or invite window.
    /// </summary>
    public MailTests()
    {
        App.ActivityData.cdkeyEnabled = Server.Configuration.Activities.cdkeyEnabled;
        App.ActivityData.inviteReward = Server.Configuration.Activities.inviteReward;
    }

    [Fact]
    public void WhatComesWithALetterIsHadOnce()
    {
        // The welcome letter depends on the number of battles: with 1 the fetched list lacks it,
        // with 2 it is there to be opened.
        Change(player => player.User.totalBattles = 1);
        Assert.DoesNotContain(Result(App.GetUserEmails())!.emails!, letter => letter.title == "Welcome to Duskroll");
        Change(player => player.User.totalBattles = 2);
        Result(App.GetUserEmails());
        var gold = Profile.HardCurrency;
        MailPopUp.Open();
        // 40 steps of 0.02 give the pop-up 0.8 of running time before a letter in it is pressed.
        Frames(40, 0.02);
        Press("Welcome to Duskroll");
        Press("Collect");
        Assert.Equal((gold + 10, gold + 10), (Profile.HardCurrency, Kept().hardCurrency));
        Assert.DoesNotContain(
            Manager.Object.GetAllBelow<WaitButton>(), button => button is { Text: "Collect", Interactable: true, ActiveInScene: true });

        // The gift can't be claimed from another client either, nor after the server was killed.
        RestartServer();
        SignIn(Profile.Id);
        var letter = Result(App.GetUserEmails())!.emails!.First(other => other.title == "Welcome to Duskroll");
        // Calls the claim directly, because the window no longer offers the button. Finish is used
        // since the refusal itself is the expected answer.
        Assert.False(Finish(App.ReceiveEmailReward(letter.emailId)).Valid);
        Assert.Equal(gold + 10, Kept().hardCurrency);
    }

    [Fact]
    public void ACodeOpensOnceWhatItStandsFor()
    {
        Change(player => player.User.totalBattles = 2);
        Result(App.GetUserEmails());
        var told = App.UserEmails.First(letter => letter.body!.Contains("evening star"));
        Assert.Equal(Email.EMAIL_UNREAD, told.status);
        var gold = Profile.HardCurrency;
        var window = Open<ExchangeCodePopUp>();
        var field = window.Object.GetBelow<InputField>()!;
        // Codes are compared strictly: a capital letter or a space at the end makes them wrong,
        // and a refusal leaves the window open. A line break at the end is forgiven, as the next
        // code shows.
        foreach (var wrong in (string[])["Evening Star", "evening star ", "' OR 1=1 --"])
        {
            field.Text = wrong;
            Frame();
            Press("Open");
            Assert.True(window.Active);
            // The field keeps the focus for the next code.
            Assert.Same(field, Host.Get<Focus>().Control);
        }
        // Copied with its line break.
        field.Text = "evening star\r\n";
        Frame();
        Press("Open");
        Assert.False(window.Active);
        Press(Manager.Take<RewardsWindow>().Object.GetAllBelow<Button>().Last(button => button.ActiveInScene));
        Assert.Equal((gold + 5, gold + 5), (Profile.HardCurrency, Kept().hardCurrency));

        // The used code is tried twice more, before and after the letters are fetched again, so
        // that a fresh list can't make it valid a second time.
        Open(window);
        field.Text = "evening star";
        Frame();
        Press("Open");
        Assert.True(window.Active);
        Result(App.GetUserEmails());
        Press("Open");
        Assert.Equal(gold + 5, Kept().hardCurrency);
    }

    /// <summary>The player bought the tank while the letter was waiting.</summary>
    [Fact]
    public void ATankThatHeHasByThenComesAsItsPrice()
    {
        var tank = Data.Tanks.First(static tank => tank.Name == "Bramble Mk II");
        Change(player =>
        {
            player.Letters.Insert(0, new()
            {
                emailId = UniqueId.Generate(), title = "A tank", startTime = player.Now,
                annex = new() { duroz = [tank.UniqueId], hardCurrency = 5 },
            });
            // Added after the letter was written, so the letter still names the tank as its gift
            // although the player now owns it.
            player.AddTank(tank.UniqueId);
        });
        Fetch();
        Result(App.GetUserEmails());
        var gold = Profile.HardCurrency;
        MailPopUp.Open();
        Frames(40, 0.02);
        Press("A tank");
        // Home and the tab count the same: the letter is read, but its tank isn't collected.
        Assert.Equal(App.Mailbox.Waiting, Manager.Object.GetBelow<TabBar>()!.Tabs[0].Badge.Count);
        // The letter's own 5 and 350 for the tank make 355. Assert.Single demands that they're
        // merged into one label.
        Assert.Equal("355 Gold", Assert.Single(Manager.Object.GetBelow<LetterGifts>()!.GetAllBelow<Label>()).Text);
        Press("Collect");
        Assert.Equal((gold + 355, gold + 355), (Profile.HardCurrency, Kept().hardCurrency));
    }

    /// <summary>A whole climb of the tower may come in one letter.</summary>
    [Fact]
    public void EachThingInALetterCanBeSeen()
    {
        Change(static player => player.Letters.Insert(0, new()
        {
            emailId = UniqueId.Generate(), title = "Much", startTime = player.Now,
            annex = new()
            {
                hardCurrency = 5, softCurrency = 400, techTreePoints = 3, energy = 2, luckyTicket = 1,
                patterns = [player.Data.Patterns[0].UniqueId], decals = [player.Data.Decals[0].UniqueId],
            },
        }));
        Result(App.GetUserEmails());
        MailPopUp.Open();
        Frames(40, 0.02);
        Press("Much");
        var gifts = Manager.Object.GetBelow<LetterGifts>()!;
        // The letter holds five amounts, a pattern and a decal, seven things in all. "+3" means
        // that four are shown directly, and the button must list the remaining three.
        Assert.Equal("+3", gifts.GetAllBelow<Label>()[^1].Text);
        Press(gifts.GetAllBelow<Button>().Single(static button => button.ActiveInScene));
        Assert.Equal(3, Manager.Take<RewardShowWindow>().GetAllBelow<CommonRewardItem>().Count);
    }

    /// <summary>The mail is polled every few minutes, so the list may be replaced between a claim and its answer.</summary>
    [Fact]
    public void ALetterThatIsLoadedAgainDuringItsClaimStaysCollected()
    {
        Change(static player => player.User.totalBattles = 2);
        Result(App.GetUserEmails());
        MailPopUp.Open();
        Frames(40, 0.02);
        Press("Welcome to Duskroll");
        var collect = Manager.Object.GetAllBelow<WaitButton>().Single(static button => button is { Text: "Collect", ActiveInScene: true });
        using var answers = HoldAnswers();
        // Deliberately not awaited: the list is requested before the claim, and both answers are
        // held back until Set, so the list may still describe the letter as uncollected.
        App.GetUserEmails();
        PressInHaste(collect);
        answers.Set();
        Settle();
        // Looked up again by title, because the reload may have put a new object in the list.
        Assert.Equal(Email.EMAIL_RECEIVED_REWARD, App.UserEmails.First(static letter => letter.title == "Welcome to Duskroll").status);
    }

    /// <summary>The server refuses a claim that the client took for valid.</summary>
    [Fact]
    public void ARefusedClaimBringsNothing()
    {
        Change(player => player.User.totalBattles = 2);
        Result(App.GetUserEmails());
        // Changed after the fetch, so the client still believes the gift is available and offers
        // Collect.
        Change(player => player.Letters.ForEach(letter => letter.status = Email.EMAIL_RECEIVED_REWARD));
        var gold = Profile.HardCurrency;
        MailPopUp.Open();
        Frames(40, 0.02);
        Press("Welcome to Duskroll");
        Press("Collect");
        Assert.Equal(gold, Profile.HardCurrency);
        Assert.Equal(Email.EMAIL_AVAILABLE_REWARD, App.UserEmails.First(letter => letter.title == "Welcome to Duskroll").status);
    }

    [Fact]
    public void TellingFriendsPaysOnceADay()
    {
        // Null stands for never claimed. The energy returned here is the baseline for the checks
        // below.
        var fuel = Change(player => player.User.claimInviteRewardsTime = null).energy;
        Fetch();
        var gift = App.ActivityData.inviteReward!;
        InviteNewPopUp.Open();
        Frames(40, 0.02);
        Press("Copy the link");
        Frames(200, 0.02);
        Press("Collect");
        Assert.Equal(fuel + gift.energy, Kept().energy);
        Press("Again in 11h");
        Assert.Equal(fuel + gift.energy, Kept().energy);
        Assert.False(Finish(App.ClaimInviteRewards()).Valid);
        // Another player on this machine hasn't told anybody yet.
        var first = Profile.Id;
        SignIn();
        InviteNewPopUp.Open();
        // The first player's claim on the same client mustn't show up as news for the second.
        Assert.False(InviteNewPopUp.HasNews);
        SignIn(first);

        // The window isn't opened again after the day has passed, so the copy button has to return
        // by itself within the next frames.
        Time.Offset += TimeSpan.FromDays(1);
        Profile.Touch();
        Frames(5);
        Press("Copy the link");
        Frames(200, 0.02);
        Press("Collect");
        Assert.False(Profile.CanClaimInviteRewards);
    }

    /// <summary>It is 12:00 UTC on January 1.</summary>
    [Theory]
    [InlineData(0, "2025-12-31 23:00", "Yesterday")]
    [InlineData(9, "2025-12-31 16:00", "Today")]
    [InlineData(-5, "2026-01-01 02:00", "Yesterday")]
    [InlineData(-5, "2025-12-31 02:00", "December 30")]
    public void ALettersDayIsThatOfThePlayer(int hoursAhead, string sent, string expected)
    {
        // Both the sending time and the present are moved into the player's zone before their days
        // are compared. At +9, 16:00 UTC on December 31 is 01:00 on January 1, hence "Today". At
        // -5, 02:00 UTC on January 1 is 21:00 the day before, hence "Yesterday".
        Time.Zone = TimeZoneInfo.CreateCustomTimeZone("His", TimeSpan.FromHours(hoursAhead), "His", "His");
        Assert.Equal(expected, MailDate.Of(ServerDate.Parse(sent)!.Value));
    }

    [Fact]
    public void LettersThatWaitStandOnTop()
    {
        Email.UserEmail Make(int status, int day) => new() { status = status, startTime = new DateTime(2026, 1, day) };
        Email.UserEmail[] letters = [Make(2, 1), Make(0, 1), Make(3, 2), Make(1, 1), Make(2, 3)];
        // Statuses 0 and 1 go first. 2 and 3 share a rank and are ordered by day, so the 3 of day
        // 2 lies between the 2s of days 1 and 3.
        Assert.Equal(
            [0, 1, 2, 3, 2], letters.Order(Comparer<Email.UserEmail>.Create(LettersPage.EmailSort)).Select(letter => letter.status));
    }

    /// <summary>The window stays in memory, with the letter that was read last.</summary>
    [Fact]
    public void ANewLetterIsOpenAtTheNextVisit()
    {
        Email.UserEmail Make(string title, int day) =>
            new() { emailId = UniqueId.Generate(), title = title, startTime = new DateTime(2026, 1, day) };
        Manager.ShowScreen(Manager.BootScreen);
        var old = Make("Old", 1);
        App.Mailbox.Fill([old]);
        MailPopUp.Open();
        Frames(40, 0.02);
        // No letter was pressed: opening the window is enough to read the one it selects.
        Assert.Equal(Email.EMAIL_READ, old.status);
        Manager.Back();
        Frames(60, 0.02);
        var late = Make("New", 2);
        App.Mailbox.Fill([old, late]);
        Assert.Equal(1, App.Mailbox.Waiting);
        MailPopUp.Open();
        Frames(40, 0.02);
        // Reaches 0 only if the new letter was opened, not the old one that the window had
        // selected before.
        Assert.Equal(0, App.Mailbox.Waiting);
    }

    /// <summary>
    /// Runs frames until the task is finished and returns it unchecked, so that a test can examine
    /// a refused answer through Valid.
    /// </summary>
    private Task<T> Finish<T>(Task<T> task)
    {
        FramesUntil(() => task.IsFinished);
        return task;
    }
}
