/*
 * Drives the ConnectionKeeper and its status screens through sign-ins, faults, kicks, bans and
 * maintenance, frame by frame. The constructor scripts a server on which a plain sign-in succeeds;
 * each test then swaps single answers or greeting values, calls App.ResyncServer and waits until
 * _synced or a screen shows the outcome. Answers are looked up when a request arrives, so a change
 * during a test applies from the next request on. Connect brings a test to its first finished
 * sign-in, and Have decides which account the server returns.
 */
using System.Text;
using System.Text.Json.Nodes;
using Duskroll.Battle.Net;
using Duskroll.Core.Web;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Storage;
using Duskroll.Engine.Tests.Web;
using Duskroll.Events;
using Duskroll.Events.Windows;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Configuration;
using Duskroll.LocalServer.Content;
using Duskroll.LocalServer.Http;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Server.Routes;
using Duskroll.Services.Ads;
using Duskroll.Services.Modules;
using Duskroll.Shell;
using Duskroll.Shop;
using Duskroll.Tests.Players;
using Duskroll.Tests.Server;
using Microsoft.AspNetCore.Http;

namespace Duskroll.Tests.Shell;

/// <summary>Signing in and reconnecting, against a server whose answers the test scripts.</summary>
public sealed class ConnectionKeeperTests : ServerTest
{
    /// <summary>
    /// The account that CreateUser hands out and that Have returns, so both steps of a sign-in
    /// speak of the same player.
    /// </summary>
    private const string Id = "01020304-0506-0708-090a-0b0c0d0e0f10";

    private readonly StatusScreens _screens;
    private readonly ConnectionKeeper _keeper;
    /// <summary>
    /// Counts how often App.ServerSyncDone was raised. Tests compare it with exact numbers to
    /// notice a sign-in too many as well as one that is missing.
    /// </summary>
    private int _synced;

    public ConnectionKeeperTests()
    {
        // The server names the configuration that the game already has, so a plain sign-in needs
        // no download.
        Greeting["metagameHash"] = MetagameHandlerClient.InstalledHash;
        Answer(UserHandler.CreateUser, $$"""{"userId":"{{Id}}"}""");
        Answer(MetagameHandler.GetActivityLogs, """{"activityLogs":{}}""");
        Have(_ => { });
        _screens = StatusScreens.Make(Host.Scenes.Lasting);
        _keeper = ConnectionKeeper.Make(_screens);
        App.ServerSyncDone += () => _synced++;
    }

    [Fact]
    public void ANewcomerGetsAnAccountOnceAndKeepsIt()
    {
        Connect();
        Assert.Equal(Id, App.UserGUID.ToString());
        App.ResyncServer();
        App.ResyncServer();
        // Both calls above together may lead to only one more sign-in. The ten frames that follow
        // would reveal another one.
        FramesUntil(() => _synced == 2 && _screens.Connecting == 0);
        Frames(10);
        Assert.Equal(2, _synced);
        // What the game itself sent about the client: it signs in with the stored id instead of
        // asking for a new account.
        Assert.Equal(Id, Handler.Client!["userId"]!.GetValue<string>());
        // One report goes to the loggers, the other one to external services.
        Assert.Equal(2, Reports.Count(report => report == "CreatedUser()"));
        Assert.DoesNotContain(Reports, report => report.Contains(Id));
    }

    /// <summary>Each failed step of signing in is retried, and no status screen stays open at the end.</summary>
    [Theory]
    [InlineData(UserHandler.CreateUser)]
    [InlineData(UserHandler.GetUser)]
    [InlineData(MetagameHandler.GetActivityLogs)]
    public void AFaultOnTheWayIsTriedAgain(string route)
    {
        var sound = Answers[route];
        // One body that is wrong for all three routes: "nobody" is no id, and the two fives stand
        // where other types are expected. Fields that a route doesn't read do no harm.
        Answer(route, """{"userId":"nobody","user":{"decals":5},"activityLogs":5}""");
        App.ResyncServer();
        FramesUntil(() => _screens.ConnectionError);
        Assert.Equal(0, _synced);
        Answers[route] = sound;
        // Nobody calls ResyncServer again, so this sign-in can only come from the keeper's own
        // retry.
        FramesUntil(() => _synced == 1);
        Frames(5);
        Assert.Equal((0, false), (_screens.Connecting, _screens.ConnectionError));
    }

    /// <summary>The player was called into a battle before the connection was lost.</summary>
    [Fact]
    public void NoConnectionScreenCoversABattle()
    {
        Answer(UserHandler.GetUser, """{"user":{"decals":5}}""");
        App.ResyncServer();
        FramesUntil(() => _screens.ConnectionError);
        // The profile is still broken and the retries still fail, but from here on no screen may
        // show it.
        App.State = App.AppState.Battle;
        Frames(5);
        Assert.Equal((0, false), (_screens.Connecting, _screens.ConnectionError));
    }

    /// <summary>The player was given the certificate of another server.</summary>
    [Fact]
    public void WhoHasAnotherServersCertificateIsToldSo()
    {
        // Made for this test and not allowed in the game's CertificateValidator, so the connection
        // is refused although the server is running.
        using var certificate = ServerCertificate.Open(Folder);
        using var server = new Connector(static session => new ScriptedHandler(session), Time, certificate: certificate);
        App.UseEnvironment(new AppEnvironment { _url = "127.0.0.1", _port = server.Port, _useSSL = true });
        App.ResyncServer();
        FramesUntil(() => _screens.ConnectionError);
        Assert.Contains(Duskroll.Shell.Texts.OtherCertificate, _screens.GetAllBelow<Label>().Select(static label => label.Text));
    }

    /// <summary>The servers of a player's own machine may start after his game, and then be open to other machines.</summary>
    [Fact]
    public void AGameFollowsServersThatRestartWithTls()
    {
        var isOpen = false;
        using var certificate = ServerCertificate.Open(Folder);
        // Allowed from the start, so that only the change from plain to TLS is tested here.
        Host.Get<CertificateValidator>().Allow([certificate.RawData]);
        // FindSSL is a function and not a fixed value: it answers false for the first sign-in and
        // true for the second, without a new environment.
        App.UseEnvironment(new AppEnvironment { _url = "127.0.0.1", _port = Server.Port, FindSSL = () => isOpen });
        App.ResyncServer();
        FramesUntil(() => _synced == 1);
        var port = Server.Port;
        Server.Dispose();
        isOpen = true;
        // Takes the old port and shares the script of the first server, so for the game it is the
        // same server that now speaks TLS.
        Server = new Connector(
            session => new ScriptedHandler(session) { Greeting = Greeting, Answers = Answers }, Time, port, certificate);
        App.ResyncServer();
        FramesUntil(() => _synced == 2);
    }

    [Fact]
    public void AServerThatNeverAnswersIsCalledAgain()
    {
        var (asked, sound) = (0, Answers[UserHandler.GetUser]);
        // The task is never completed, so the request stays open until the game itself gives up.
        Answers[UserHandler.GetUser] = _ =>
        {
            asked++;
            return new(new System.Threading.Tasks.TaskCompletionSource<JsonObject>().Task);
        };
        App.ResyncServer();
        FramesUntil(() => asked == 1);
        // Lets 31 seconds of game time pass in few frames, after which the unanswered request has
        // to count as failed.
        Frames(31, seconds: 1);
        FramesUntil(() => _screens.ConnectionError);
        Answers[UserHandler.GetUser] = sound;
        FramesUntil(() => _synced == 1);
    }

    /// <summary>Code that waits for the connection sends requests as the player at once, so the profile has to be there.</summary>
    [Fact]
    public void NobodyIsConnectedBeforeTheServerHasToldWhoHeIs()
    {
        // The source holds the answer back until the test completes it, which freezes the sign-in
        // just before the profile arrives.
        var (asked, sound, answer) = (false, Answers[UserHandler.GetUser], new System.Threading.Tasks.TaskCompletionSource<JsonObject>());
        Answers[UserHandler.GetUser] = _ =>
        {
            asked = true;
            return new(answer.Task);
        };
        App.ResyncServer();
        FramesUntil(() => asked);
        Assert.False(App.IsMetagameConnected);
        // Runs the usual answer with an empty body and passes its result on, so the delayed
        // profile is the same as an ordinary one.
        answer.SetResult(sound([]).AsTask().GetAwaiter().GetResult());
        FramesUntil(static () => App.IsMetagameConnected);
        Assert.NotNull(Client.User);
    }

    /// <summary>A payment during a sign-in makes the profile that is being sent outdated.</summary>
    [Fact]
    public void AProfileThatIsOvertakenOnItsWayIsFetchedOnceMore()
    {
        Connect();
        var (asked, sound, answer) = (0, Answers[UserHandler.GetUser], new System.Threading.Tasks.TaskCompletionSource<JsonObject>());
        // Only the first request for the profile is held back. Later ones are answered at once.
        Answers[UserHandler.GetUser] = body => ++asked == 1 ? new(answer.Task) : sound(body);
        App.ResyncServer();
        FramesUntil(() => asked == 1);
        // Asked for while the first profile is still on its way, which makes that profile outdated
        // before it arrives.
        App.ResyncServer();
        answer.SetResult(sound([]).AsTask().GetAwaiter().GetResult());
        // Connect has brought the count to 1, and the two calls bring it to 3. They may fetch the
        // profile just twice.
        FramesUntil(() => _synced == 3 && _screens.Connecting == 0);
        Assert.Equal(2, asked);
    }

    /// <summary>Payments on another device count for the event, too.</summary>
    [Fact]
    public void PaymentsAreFetchedOnceARun()
    {
        Answer(
            StoreHandler.GetAccumulativeActivity, """{"user":{"accumulativeRecharge":{"2026-01-01 00:00:00":{"totalRecharge":"12"}}}}""");
        Connect();
        // The start date is the key under which the scripted answer keeps the payments. With
        // another date the 12 wouldn't be found.
        App.ActivityData.totalRechargeActivity = new() { startDate = "2026-01-01 00:00:00", endDate = "2026-01-09 00:00:00", pools = [] };
        var banner = new RechargeBanner();
        Host.Scenes.Current.Add(new Canvas { Children = [banner] });
        // Refreshing the banner is what asks for the payments. Three refreshes may still send a
        // single request.
        for (var times = 0; times < 3; times++)
        {
            banner.Refresh(App.UserProfile!);
            Frames(3);
        }
        FramesUntil(static () => App.UserProfile!.CurrentAccRecharge.totalRecharge == "12" && !Client.IsWaiting);
        Assert.Single(Handler.Requests, static request => request.Route == StoreHandler.GetAccumulativeActivity);
    }

    /// <summary>After a battle, the services learn what it has changed.</summary>
    [Fact]
    public void EachFetchedProfileIsReported()
    {
        Connect();
        Have(static user => user["hardCurrency"] = 77);
        App.Instance.StartRoutine(_keeper.FetchResults());
        FramesUntil(() => _synced == 2);
        // The last such event counts, since the first sign-in has already reported the profile
        // without the 77.
        var told = Host.Get<EventServices>().Recorder.Events.Last(static told => told.Name == "user set");
        Assert.Contains(("current_hardCurrency", (object?)77), told.Parameters);
    }

    /// <summary>The connection is lost while a battle's results are fetched. The retry runs on the next connection, parallel to the
    /// sign-in.</summary>
    [Fact]
    public void AProfileThatIsFetchedTwiceAtOncePaysOnce()
    {
        Connect();
        // Accepts connections but never answers, so FetchResults hangs at the address echo until
        // its connection is replaced.
        using var silent = new System.Net.Sockets.TcpListener(System.Net.IPAddress.Loopback, 0);
        silent.Start();
        Client.AddressEchoUrl = $"http://{silent.LocalEndpoint}/";
        App.Instance.StartRoutine(_keeper.FetchResults());
        Frames(3);
        Client.AddressEchoUrl = "";
        var (asked, sound, logs) = (0, Answers[UserHandler.GetUser], new System.Threading.Tasks.TaskCompletionSource<JsonObject>());
        Answers[UserHandler.GetUser] = body =>
        {
            asked++;
            return sound(body);
        };
        // Holds back the last step of the sign-in, so it is still under way when the retried
        // request fetches the profile a second time.
        Answers[MetagameHandler.GetActivityLogs] = _ => new(logs.Task);
        App.ResyncServer();
        // The first fetch is the sign-in's. The second one, below, comes from the retry of
        // FetchResults after some seconds.
        FramesUntil(() => asked == 1);
        Frames(5, seconds: 1);
        FramesUntil(() => asked == 2);
        Frames(10);
        logs.SetResult((JsonObject)Json.Parse("""{"activityLogs":{}}""")!);
        FramesUntil(() => _synced == 2 && _screens.Connecting == 0);
        var player = App.UserProfile!;
        (player.HardCurrency, player.Energy) = (100, 0);
        // Counts the purchases that reach the server. A profile that was set up twice would send
        // one purchase twice.
        var bought = 0;
        Answers[StoreHandler.BuyItem] = _ =>
        {
            bought++;
            return new([]);
        };
        App.Store.Buy(App.UserProfileData.FullEnergyPack!.CreatePackItem(), "Fuel");
        FramesUntil(() => bought > 0 && !Client.IsWaiting);
        Frames(10);
        // One pack for 50 is bought with the 100 from above, so 50 are left. A second payment
        // would leave nothing.
        Assert.Equal((1, 50), (bought, player.HardCurrency));
    }

    [Fact]
    public void ProgressThatCantBeCarriedOverBlocksNoSignIn()
    {
        Connect();
        // A null entry makes carrying over the watched ads fail. The sign-in has to finish
        // nevertheless, and the list has to be empty afterwards, or the next sign-in would stumble
        // over it again.
        App.OfflineWatchedAds.Add(null!);
        App.ResyncServer();
        FramesUntil(() => _synced == 2 && _screens.Connecting == 0);
        Assert.Empty(App.OfflineWatchedAds);
    }

    [Fact]
    public void TheServerIsLeftInPeaceLongerAndLonger()
    {
        // Each call counts as one more failed attempt. The first delay lies between 1 and 5
        // seconds, the fourth between 4 and 8, and from the tenth on it stays between 10 and 14.
        var waits = Enumerable.Range(1, 12).Select(number => (Shortest: Math.Min(number, 10), Wait: _keeper.NextRetryDelay())).ToList();
        Assert.All(waits, wait => Assert.InRange(wait.Wait, wait.Shortest, wait.Shortest + 4));
    }

    /// <summary>
    /// In the third case the greeting raises no objection, but the server returns no user, which
    /// has to be treated as final as well.
    /// </summary>
    [Theory]
    [InlineData("maintenance")]
    [InlineData("update_available")]
    [InlineData("")]
    public void SomeAnswersAreFinalUntilThePlayerAsksAgain(string status)
    {
        Greeting["status"] = status;
        if (status == "")
            Answer(UserHandler.GetUser, """{"user":null,"clanWar":null}""");
        App.ResyncServer();
        FramesUntil(() => _screens.Maintenance || _screens.ForceUpdate);
        // After an ordinary fault a retry would have come within these 20 seconds. Here the count
        // has to stay at 0.
        Frames(20, seconds: 1);
        Assert.Equal((status == "update_available", 0, 0), (_screens.ForceUpdate, _screens.Connecting, _synced));
        Greeting["status"] = "";
        Have(_ => { });
        // Only the player's own request starts a new attempt, now against a server that answers
        // properly.
        _screens.Retry!();
        FramesUntil(() => _synced == 1);
        Assert.False(_screens.Maintenance || _screens.ForceUpdate);
    }

    /// <summary>
    /// A server that is one version behind needs the update itself, one that is ahead means that
    /// the game is too old. If the server also names a download page, the sentence points there.
    /// </summary>
    [Theory]
    [InlineData(ProtocolVersion.Current - 1, "", "Ask whoever runs it for an update")]
    [InlineData(ProtocolVersion.Current + 1, "", "Whoever runs the server has the new one")]
    [InlineData(ProtocolVersion.Current + 1, "https://example.com", "The new one is waiting")]
    public void ThePlayerLearnsWhetherGameOrServerIsTooOld(int protocol, string downloadPage, string sentence)
    {
        (Greeting["protocol"], Greeting["googlePlayUrl"]) = (protocol, downloadPage);
        App.ResyncServer();
        FramesUntil(() => _screens.ForceUpdate);
        Assert.Contains(sentence, Host.Scenes.Find<GameUpdate>()!.Sentence);
    }

    /// <summary>The disk of the local servers is full, so an account can't even be loaded.</summary>
    [Theory]
    [InlineData(UserHandler.CreateUser)]
    [InlineData(UserHandler.GetUser)]
    public void AFullDiskIsToldUntilThereIsRoom(string route)
    {
        using var folder = UserFolder.Lock(Folder)!;
        // Captured by FreeSpace, so raising it later frees the disk without touching the folder.
        var space = 0L;
        folder.FreeSpace = () => space;
        Host.Put(folder);
        var sound = Answers[route];
        // The answer says nothing about the disk. The game has to find the reason itself, from the
        // free space of the folder put into the host.
        Answer(route, """{"code":500,"error":"The server has failed"}""");
        App.ResyncServer();
        FramesUntil(() => _screens.ConnectionError || _screens.Maintenance);
        Assert.Contains("Disk full", _screens.Object.GetAllBelow<Label>().ConvertAll(static label => label.Text));
        (Answers[route], space) = (sound, 1 << 30);
        FramesUntil(() => _synced == 1);
    }

    /// <summary>A login page of a public network isn't a maintenance notice, and doesn't keep the player from the game.</summary>
    [Theory]
    [InlineData("<html>Welcome to our hotel", false)]
    [InlineData("""{"needShow":true,"content":"New tracks","maintenanceStartTime":"soon","maintenanceEndTime":""}""", false)]
    [InlineData("""{"content":"Old","maintenanceStartTime":"2025-01-01T00:00:00Z","maintenanceEndTime":"2025-01-02T00:00:00Z"}""", false)]
    [InlineData("""{"content":"Now","maintenanceStartTime":"2026-01-01T00:00:00Z","maintenanceEndTime":"2026-01-01T13:00:00Z"}""", true)]
    [InlineData("""{"needShow":true,"content":"Tomorrow","maintenanceStartTime":"2026-01-02T00:00:00Z","maintenanceEndTime":"2026-01-02T13:00:00Z"}""", true)]
    public void ANoticeHoldsThePlayerBack(string notice, bool isShown)
    {
        // The length in characters serves as the length in bytes, which holds as long as the
        // notices are pure ASCII.
        var answer = $"HTTP/1.1 200 OK\r\nContent-Length: {notice.Length}\r\n\r\n{notice}";
        // The notice can be fetched twice. After that the page is gone.
        using var host = new ScriptedServer(answer, answer, "HTTP/1.1 404 Gone\r\n\r\n");
        App.UseEnvironment(new AppEnvironment { _url = "127.0.0.1", _port = Server.Port, _assetsUrl = host.Address });
        App.ResyncServer();
        // The notice has three seconds of game time to come: short frames give a busy machine more real time.
        FramesUntil(() => _screens.IsNoticeShown || _synced == 1, seconds: 0.001);
        Assert.Equal(isShown, _screens.IsNoticeShown);
        // The player presses the notice's button, which has to let the sign-in go on. Where no
        // notice is shown, nobody presses anything.
        if (isShown)
            _screens.Object.GetAllBelow<Maintenance>(inactive: true).Single().OnClick();
        FramesUntil(() => _synced == 1);
        Assert.False(_screens.IsNoticeShown);
    }

    /// <summary>The notice closes by itself when the maintenance is over.</summary>
    [Fact]
    public void TheEndOfTheWorkOpensTheWayByItself()
    {
        const string Notice =
            """{"content":"Now","maintenanceStartTime":"2026-01-01T00:00:00Z","maintenanceEndTime":"2026-01-01T13:00:00Z"}""";
        var answer = $"HTTP/1.1 200 OK\r\nContent-Length: {Notice.Length}\r\n\r\n{Notice}";
        // The page still carries the notice at each of the four requests, so it must be the clock
        // that ends it and not a changed answer.
        using var host = new ScriptedServer(answer, answer, answer, answer);
        App.UseEnvironment(new AppEnvironment { _url = "127.0.0.1", _port = Server.Port, _assetsUrl = host.Address });
        App.ResyncServer();
        FramesUntil(() => _screens.IsNoticeShown, seconds: 0.001);
        // Moves the clock exactly to the end of the maintenance, so the final instant already
        // counts as over.
        Time.Advance(new DateTimeOffset(2026, 1, 1, 13, 0, 0, TimeSpan.Zero) - Time.GetUtcNow());
        Frame();
        // A single frame is enough to close the notice and to take up the sign-in again, which is
        // then at its first step.
        Assert.Equal((false, 1), (_screens.IsNoticeShown, _screens.Connecting));
        FramesUntil(() => _synced == 1);
        Assert.False(_screens.IsNoticeShown);
    }

    [Fact]
    public void NobodyPlaysByAConfigurationThatLacksSomething()
    {
        using var pages = new HttpHost(TimeProvider.System);
        var address = new Uri(pages.Address);
        // The page reads this variable at each request, so assigning it later changes what the
        // server delivers. This first text lacks nearly everything.
        var text = """{"game":{"energyRechargeTimeSec":60}}""";
        pages.Map("metadata", (context, _) => context.Response.WriteAsync(text));
        (Greeting["httpHost"], Greeting["httpPort"], Greeting["metagameHash"]) = (address.Host, address.Port, "half");
        App.ResyncServer();
        FramesUntil(() => _screens.ConnectionError);
        Assert.Equal(0, _synced);
        text = Encoding.UTF8.GetString(new ConfigurationDocument(GameContent.Read(), Time.GetUtcNow().UtcDateTime).Text);
        // A new hash goes with the complete text. The keeper's next retry sees it, so the test
        // doesn't have to ask for a sign-in.
        Greeting["metagameHash"] = "whole";
        FramesUntil(() => _synced == 1);
        Assert.Equal(5, App.ActivityData.negativeBattleTimes);
    }

    [Fact]
    public void WhoIsPutOutComesBackOnlyWhenHeAsks()
    {
        Connect();
        App.State = App.AppState.Menus;
        Handler.Session.Kick("account share");
        FramesUntil(() => App.UserKicked);
        // From here the test tries what could bring the player back unasked: a resync, ten minutes
        // in the background and the wait for a retry. None may lead to a second sign-in.
        App.ResyncServer();
        Host.SetPaused(true);
        Time.Advance(600);
        Host.SetPaused(false);
        Frames(20, seconds: 1);
        Assert.Equal((false, 1), (App.IsMetagameConnected, _synced));
        _screens.ReconnectAfterKick!();
        FramesUntil(() => _synced == 2);
        Assert.False(App.UserKicked);
    }

    /// <summary>Otherwise two devices that sign in at the same time would disconnect each other in turns.</summary>
    [Fact]
    public void WhoIsPutOutOnTheWayInDoesNotTryAgain()
    {
        App.ResyncServer();
        // Waits until the sign-in is well under way but not finished, so that the kick hits it in
        // the middle.
        FramesUntil(() => _screens.Connecting == 2);
        Handler.Session.Kick("account share");
        FramesUntil(() => App.UserKicked && _screens.Connecting == 0);
        Assert.Equal((false, 0), (App.IsMetagameConnected, _synced));
        _screens.ReconnectAfterKick!();
        FramesUntil(() => _synced == 1);
        Assert.False(App.UserKicked);
    }

    /// <summary>The sign-in under way fetches the profile anyway, and no status screen stays open.</summary>
    [Fact]
    public void ABattleThatEndsDuringASignInBeginsNoSecondOne()
    {
        var (isTold, sound, answer) =
            (false, Answers[UserHandler.CreateUser], new System.Threading.Tasks.TaskCompletionSource<JsonObject>());
        // Keeps the sign-in at the creation of the account until the battle's end has been
        // reported.
        Answers[UserHandler.CreateUser] = _ => new(answer.Task);
        Client.EventPushReceived += (_, _) => isTold = true;
        App.ResyncServer();
        FramesUntil(() => _screens.Connecting == 2);
        Handler.Session.Push("singleLifeBattle.ended", []);
        // Without this wait the sign-in could finish before the push arrives, and the test would
        // miss the overlap.
        FramesUntil(() => isTold);
        answer.SetResult(sound([]).AsTask().GetAwaiter().GetResult());
        FramesUntil(() => _synced == 1);
        Frames(60);
        Assert.Equal((1, 0, false), (_synced, _screens.Connecting, _screens.IsResyncingAfterBattle));
        // Hidden pictures are searched as well, since a step left over in one of them would show
        // up the next time it opens.
        Assert.DoesNotContain(_screens.Object.GetAllBelow<Connecting>(inactive: true), static picture => picture.Step > 0);
    }

    [Fact]
    public void ALostLineIsMendedAlsoAtTheVeryEndOfTheWay()
    {
        // Subscribed after the constructor's handler, so _synced is already counted when this one
        // runs. It cuts the line only after the first sign-in, at the last moment at which one can
        // be lost.
        App.ServerSyncDone += () =>
        {
            if (_synced == 1)
                Client.Disconnect();
        };
        App.ResyncServer();
        FramesUntil(() => _synced == 2);
        // Shows that the new connection is really in use: a kick sent over it has to reach the
        // game.
        Handler.Session.Kick("");
        FramesUntil(() => App.UserKicked);
    }

    /// <summary>Some requests need no signed-in player. Those that were never sent must finish, or they would block the next
    /// ones.</summary>
    [Fact]
    public void WhatIsAskedWhileTheLineOpensHoldsNobodyUp()
    {
        Answer(MetagameHandler.GetBattleHistory, "{}");
        Connect();
        App.ResyncServer();
        var asked = new List<Task>();
        // Asks once in each round, so requests fall before, during and after the opening of the
        // line.
        FramesUntil(() =>
        {
            asked.Add(Client.GetBattleHistory(UniqueId.Generate()));
            return _screens.Connecting == 2;
        });
        // Only that the tasks finish matters, not whether they succeed. One that hangs would keep
        // IsWaiting true and stop the queue.
        FramesUntil(() => _synced == 2 && asked.TrueForAll(static task => task.IsFinished) && !Client.IsWaiting);
    }

    [Fact]
    public void ABattleGoesOnWithoutTheAccountServer()
    {
        Connect();
        App.State = App.AppState.Battle;
        // Drops the line in the middle of a battle. In the 20 seconds that follow, neither a new
        // sign-in nor a screen may come.
        Client.Resync();
        Frames(20, seconds: 1);
        Assert.Equal((false, 0, 1), (App.IsMetagameConnected, _screens.Connecting, _synced));
    }

    [Fact]
    public void ABanEndsByItself()
    {
        Have(user => user["bannedUntil"] = Json.Write(App.ServerTime.AddMinutes(2)));
        App.ResyncServer();
        FramesUntil(() => _screens.Banned);
        // The server has lifted the ban already, but the game doesn't know yet and has to ask by
        // itself when the time is up.
        Have(_ => { });
        // The ban lasts 120 seconds, and 121 frames of one second go just past its end.
        for (var passed = 0; passed < 121; passed++)
        {
            Frames(1, seconds: 1);
            // A space before the full stop would mean that the remaining time in the sentence is
            // blank, which is most likely in the last second.
            Assert.DoesNotContain(
                _screens.Object.GetAllBelow<Label>(), static label => label.Text.EndsWith(" .", StringComparison.Ordinal));
        }
        FramesUntil(() => _synced > 0 && !_screens.Banned);
    }

    /// <summary>Offline progress counts only for the same player, and only if the server accepts it. Finishing the tutorial is worth 500
    /// silver.</summary>
    [Theory]
    [InlineData(true, "{}", 1300, true)]
    [InlineData(true, """{"code":400,"error":{"error":"No"}}""", 550, true)]
    [InlineData(false, "{}", 50, false)]
    public void AnOfflineBattleIsToldAtTheNextConnection(bool isSamePlayer, string answer, int silver, bool isTold)
    {
        Have(user => (user["softCurrency"], user["finishedTutorial"]) = (50, false));
        Connect();
        var former = App.UserProfile!;
        // The battle raised the player's rank, whose reward is included in the silver.
        former.Stats = former.Stats with { Score = former.Data.Ranks.GetNext(former.Rank)!.ScoreNeeded };
        // This local amount is never expected below: silver from an offline game isn't simply
        // taken over.
        former.SoftCurrency = 777;
        former.TutorialDone = true;
        App.OfflineMatchEndResend(new MatchEndUserInfo { UserId = former.Id });
        Answers[MetagameHandler.OfflineMatchEnded] = _ =>
        {
            // From now on the account includes what the server has counted.
            if (answer == "{}")
                Have(user => (user["softCurrency"], user["finishedTutorial"], user["techTreePoints"]) = (1300, true, 9));
            return new((JsonObject)JsonNode.Parse(answer)!);
        };
        if (!isSamePlayer)
            HaveAnother(user => (user["softCurrency"], user["finishedTutorial"]) = (50, false));
        App.ResyncServer();
        FramesUntil(() => _synced == 2);
        Assert.NotSame(former, App.UserProfile);
        var player = App.UserProfile!;
        // If the server accepts the battle, its own 1300 count. If it refuses, the account's 50
        // and the 500 for the tutorial make 550. Another player keeps his 50.
        Assert.Equal(silver, player.SoftCurrency);
        Assert.Equal(silver == 1300 ? 9 : 60, player.TechPoints);
        // Empty in all three cases, also when another player has signed in. The next test shows
        // that the battle is still sent once its own player returns.
        Assert.Null(App.UnsentOfflineMatch);
        Assert.Equal(isTold, Handler.Requests.Any(request => request.Route == MetagameHandler.OfflineMatchEnded));
        Assert.Equal(isSamePlayer, player.TutorialDone);
    }

    /// <summary>Another player uses this device in the meantime.</summary>
    [Fact]
    public void AnOfflineBattleWaitsForWhoFoughtIt()
    {
        Have(_ => { });
        Connect();
        App.OfflineMatchEndResend(new MatchEndUserInfo { UserId = App.UserProfile!.Id });
        // The second sign-in returns a different id, so the battle must not be reported under that
        // account.
        HaveAnother(_ => { });
        App.ResyncServer();
        FramesUntil(() => _synced == 2 && _screens.Connecting == 0);
        Assert.DoesNotContain(Handler.Requests, request => request.Route == MetagameHandler.OfflineMatchEnded);
        Have(_ => { });
        // The first player is back, and this sign-in has to send what was kept for him.
        App.ResyncServer();
        FramesUntil(() => _synced == 3);
        Assert.Contains(Handler.Requests, request => request.Route == MetagameHandler.OfflineMatchEnded);
        Assert.Null(App.UnsentOfflineMatch);
    }

    /// <summary>
    /// For the first sign-in of a test only: it waits for a count of exactly 1, which has passed
    /// after any later one.
    /// </summary>
    private void Connect()
    {
        App.ResyncServer();
        FramesUntil(() => _synced == 1 && _screens.Connecting == 0);
    }

    /// <summary>Has the server return another player's account.</summary>
    private void HaveAnother(Action<JsonObject> change) => Have(user =>
    {
        (user["id"], user["publicId"]) = (UniqueId.Generate().ToString(), UniqueId.Generate().ToString());
        // Runs after the new ids are set, so the caller changes the other player's account and not
        // that of Id.
        change(user);
    });

    /// <summary>Changes the account that the server returns.</summary>
    private void Have(Action<JsonObject> change)
    {
        // Starts from a fresh newcomer each time, so changes of an earlier call don't add up.
        // Have(_ => { }) therefore restores the plain account.
        var user = SignedIn.NewcomerJson();
        user["id"] = Id;
        change(user);
        // The account is written out here, once. The game sees it only when it next asks for the
        // profile.
        Answer(UserHandler.GetUser, new JsonObject { ["user"] = user, ["clanWar"] = null }.ToJsonString());
    }
}
