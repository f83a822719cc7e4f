using Duskroll.Core;
using Duskroll.Crates.Draw.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Events.Windows;
using Duskroll.Home;
using Duskroll.LocalServer;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Server.Configuration;
using Duskroll.Shell;
using Duskroll.Social.Mail;
using Duskroll.Social.Mail.Windows;
using Duskroll.Tests.Accounts;
using Duskroll.Tests.Shell;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Events;

/// <summary>An event ends at midnight while its window is open and rewards are still uncollected.</summary>
public sealed class LastMidnightTests : OnlineRunTest
{
    private static readonly DateTime _endOfChristmas = new(2028, 1, 3, 0, 0, 0, DateTimeKind.Utc);
    private static readonly DateTime _endOfSeasonOrder = new(2027, 2, 22, 0, 0, 0, DateTimeKind.Utc);
    private static readonly DateTime _endOfServiceOrder = new(2027, 3, 15, 0, 0, 0, DateTimeKind.Utc);
    private static readonly DateTime _endOfRecharge = new(2027, 6, 21, 0, 0, 0, DateTimeKind.Utc);

    public LastMidnightTests() => TrialBilling.Open(Host, () => Accounts);

    private static ScreenManager Menus => App.ScreenManager!;

    /// <summary>The calendar announces the end, and leads to the letters with the three crates that the player had earned.</summary>
    [Fact]
    public void ChristmasEndsBeforeHisEyes()
    {
        GoTo(_endOfChristmas - TimeSpan.FromHours(1), static player => player.Account.Christmas = new()
        {
            Start = player.Activities.christmasActivity!.startDate, Collected = [.. Enumerable.Range(0, 14).Select(static day => $"{day}")],
        });
        FramesUntil(static () => XmasEventManager.IsValid);
        var calendar = Menus.Take<XmasEventWindow>();
        Open(calendar, XmasEventWindow.Open);
        var collect = calendar.GetBelow<MainButton>(inactive: true)!;
        // The day's gift may still be on its way.
        FramesUntil(() => collect is { ActiveInScene: true, Verb: "Collect" });
        PassMidnight(_endOfChristmas);
        FramesUntil(() => Words(calendar).Contains("Christmas is over"));
        Assert.DoesNotContain(Words(calendar), static text => text.Contains("left"));
        Assert.Equal("To your mail", collect.Verb);
        collect.Click();
        Frames(60);
        Assert.Equal(3, Words(Menus.Take<MailPopUp>()).Count(static text => text == "Christmas") - 1);
        AssertToldOf("Christmas");
        AssertSame();
    }

    /// <summary>The recharge event's poster disappears, and the lucky wheel starts a new week: a message says that uncollected rewards are
    /// in the mail.</summary>
    [Theory]
    [InlineData(false, "Quartermaster’s thanks")]
    [InlineData(true, "Lucky Draw")]
    public void APosterAndAWheelTellWhereTheRestIs(bool isDraw, string title)
    {
        GoTo(_endOfRecharge - TimeSpan.FromHours(1), player =>
        {
            player.User.hardCurrency += 1000;
            if (isDraw)
                player.LuckyDraw.DrawTenTimes();
            else
                player.User.accumulativeRecharge!.Last().Value.totalRecharge = "20";
        });
        Window window = isDraw ? Menus.Take<LuckyDrawPopUp>() : Menus.Take<ActivityPopUp>();
        Open(window, isDraw ? LuckyDrawPopUp.Open : static () => ActivityPopUp.Open(typeof(RechargeBanner)));
        FramesUntil(() => Words(window).Contains("Collect"));
        PassMidnight(_endOfRecharge);
        FramesUntil(() => !Words(window).Exists(static text => text is "Collect" or "0s left" or "Try again"));
        AssertToldOf(title);
        AssertSame();
    }

    /// <summary>"Collect" stays until the next order begins. Pressed after the end, it explains that the rewards have been
    /// credited.</summary>
    [Theory]
    [InlineData(Activity.MilitaryMeritCategory_0)]
    [InlineData(Activity.MilitaryMeritCategory_1)]
    public void AStepOfAnOrderIsHisWhenItEnds(int category)
    {
        var end = category == Activity.MilitaryMeritCategory_0 ? _endOfServiceOrder : _endOfSeasonOrder;
        GoTo(end - TimeSpan.FromHours(1), player =>
        {
            player.AddScore(player.Data.Ranks[^1].ScoreNeeded);
            player.MilitaryOrders.RollOver();
            player.MilitaryOrders.Find(category)!.totalScores = 70;
        });
        FramesUntil(() => App.UserProfile!.GetMilitaryMeritData(category) is { totalScores: 70 });
        var window = Menus.Take<MilitaryOrderWindow>();
        Open(
            window, category == Activity.MilitaryMeritCategory_0 ? MilitaryOrderWindow.Open : MilitaryOrderWindow.ShowIntegralMilitaryView);
        var step = window.GetAllBelow<RewardTile>().First(static step => step.State == RewardTile.Stage.Ready);
        // The client hasn't received the next configuration yet, and by its clock the order still runs.
        Time.Offset += end + TimeSpan.FromSeconds(0.5) - Accounts.Now;
        App.ServerTimeOffset += end - TimeSpan.FromSeconds(0.5) - App.ServerTime;
        step.Click();
        FramesUntil(() => Host.Scenes.FindAll<Label>().Exists(static label =>
            label.ActiveInScene && label.Text is "This order has ended. What you had reached is yours already."));
        Connect();
        AssertSame();
    }

    protected override void Prepare(Player player)
    {
        for (var i = 0; i < 20; i++)
            player.AddBattle();
    }

    private static List<string> Words(Window window) =>
        [.. window.Object.GetAllBelow<Label>().Where(static label => label.ActiveInScene).Select(static label => label.Text)];

    /// <summary>Checks for the message at home and for the mailbox's badge.</summary>
    private void AssertToldOf(string title)
    {
        GoHome();
        FramesUntil(() => Host.Scenes.Find<GameEventsController>()!.Object.GetAllBelow<Label>()
            .Exists(label => label.Text == $"{title}: what you hadn’t collected is in your mail"));
        Assert.True(App.Mailbox.Waiting > 0);
    }

    /// <summary>Closes all windows that open at home.</summary>
    private void GoHome()
    {
        for (var quiet = 0; quiet < 3; quiet = Menus.Count > 1 ? 0 : quiet + 1)
        {
            Menus.Back();
            Frames(60);
        }
    }

    private void GoTo(DateTime date, Action<Player> change)
    {
        Time.Offset += date - Accounts.Now;
        Connect();
        Kept(change);
        App.ResyncServer();
        Connect();
    }

    /// <summary>Opens a window, after closing daily windows that may come before it.</summary>
    private void Open(Window window, Action open)
    {
        for (var tries = 0; tries < 10 && !Menus.IsOnTop(window); tries++)
        {
            GoHome();
            open();
            Frames(60);
        }
        Assert.True(Menus.IsOnTop(window));
    }

    private void PassMidnight(DateTime end)
    {
        Time.Offset += end - TimeSpan.FromSeconds(1) - Accounts.Now;
        var profile = App.UserProfile;
        FramesUntil(() => App.UserProfile != profile && Accounts.Now > end.AddSeconds(3));
        Connect();
    }

    /// <summary>Injects the configuration, which no content host serves here, and waits for the connection.</summary>
    private void Connect()
    {
        App.InjectMetagame(Accounts.Configuration.Values);
        Frames(30);
        FramesUntil(() => App.IsMetagameConnected && Host.Get<StatusScreens>().Connecting == 0);
        Frames(60);
    }

    private void AssertSame()
    {
        FramesUntil(static () => !App.GetMetagameHandlerClient().IsWaiting);
        Assert.Equal(Holdings.Of(Kept()), Holdings.Of(App.UserProfile!));
    }
}
