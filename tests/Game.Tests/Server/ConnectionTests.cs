/*
 * Covers the life of a connection: what the two sides tell each other, why an attempt fails, and
 * who hears of its end. Greeting is what the server will say, so it is changed before connecting,
 * and Handler shows what the client sent. Events are delivered as frames run, which is why tests
 * step frames before they look at the notes from Note and Taken.
 */
using System.Text.Json.Nodes;
using Duskroll.Engine.Storage;
using Duskroll.Engine.Tests.Web;
using Duskroll.Players;
using Duskroll.Server;

namespace Duskroll.Tests.Server;

/// <summary>Connecting to the account server, and all ways in which a connection ends.</summary>
public sealed class ConnectionTests : ServerTest
{
    [Fact]
    public void AConnectionTellsWhoAndLearnsWhere()
    {
        App.UseEnvironment(new AppEnvironment { _url = "localhost", _port = Server.Port, GUID = "0192837465" });
        Greeting["date"] = "2026-03-01T00:00:00Z";
        (Greeting["httpHost"], Greeting["httpPort"], Greeting["chatUrl"]) = ("content", 8080, "chat");
        SignIn();
        Assert.Equal("0192837465", Handler.Client!["userId"]!.GetValue<string>());
        Assert.Equal(BuildInfo.AppVersion, Handler.Client["v"]!.GetValue<string>());
        // The environment says localhost, but the client reports the address it was resolved to.
        Assert.Equal("127.0.0.1", Handler.Client["serverAddress"]!.GetValue<string>());
        Assert.Equal(new DateTime(2026, 3, 1), Client.ServerTime, TimeSpan.FromMinutes(1));
        Assert.Equal("http://content:8080/captcha/" + App.UserProfile!.PublicId, Client.BuildCaptchaHttpUrl());
        Assert.Equal("chat", Client.ChatHosts.ChatServer);
        // The full user id must stay out of the log.
        Assert.DoesNotContain(Logged, line => line.Contains("0192837465", StringComparison.Ordinal));
    }

    [Theory]
    [InlineData("""{"status":"update_available"}""", ConnectionResult.WrongVersion)]
    [InlineData("""{"protocol":999}""", ConnectionResult.WrongVersion)]
    [InlineData("""{"protocol":null}""", ConnectionResult.WrongVersion)]
    [InlineData("""{"status":"maintenance"}""", ConnectionResult.Maintenance)]
    [InlineData("""{"status":"newer"}""", ConnectionResult.ConnectionError)]
    [InlineData("""{"status":"newer","stagingConnector":"127.0.0.1"}""", ConnectionResult.ConnectionError)]
    public void AServerThatDoesNotTakeTheClientSaysWhy(string greeting, ConnectionResult result)
    {
        // A JSON node can have only one parent, so each value is cloned before it moves into
        // Greeting. A null stays null, which the row with a null protocol needs.
        foreach (var (key, value) in (JsonObject)Json.Parse(greeting)!)
            Greeting[key] = value?.DeepClone();
        Assert.Equal(result, Result(Client.Connect(App.Env)));
        Assert.False(Client.IsConnected);
        // A greeting with stagingConnector sends the client on to another connection, which may be
        // greeted the same way. The upper bound makes sure that this comes to an end.
        Assert.InRange(Handlers.Count, 1, 11);
    }

    [Fact]
    public void ALostConnectionIsToldOnceWithItsReason()
    {
        // Added first on purpose: its exception must not keep the listener below from being told.
        Client.EventServerDisconnected += (_, _) => throw new InvalidOperationException("not interested");
        Client.EventServerDisconnected += (reason, data) => Note($"{reason} {data?["reason"]}");
        SignIn();
        var first = Handler;
        SignIn();
        // The second sign-in replaces the first connection. The old one ends, but that isn't a
        // loss, so no listener hears of it.
        Assert.True(first.Ended.Take());
        Frames(5);
        Assert.True(Client.IsConnected);
        Assert.Empty(Taken());

        Handler.Session.Kick("account share");
        FramesUntil(() => !Client.IsConnected);
        // Further frames give a second notice the chance to show up; only one is allowed.
        Frames(3);
        Assert.Equal(["Kicked account share"], Taken());

        SignIn();
        Client.Disconnect();
        Frames(3);
        // A disconnect the client asked for is silent as well.
        Assert.Empty(Taken());
        Server.Dispose();
        Assert.Equal(ConnectionResult.ConnectionError, Result(Client.Connect(App.Env)));
        Assert.Contains("FailedToConnectToServer(ERROR)", Reports);
    }

    /// <summary>After a restart of the device, the trusted clock shows the last known time until a time server answers.</summary>
    [Fact]
    public void TheServersTimeStaysRightWhenTheTrustedClockWakesUp()
    {
        var now = Time.GetUtcNow().UtcDateTime;
        // Sets the trusted clock back a day. Has to be stored before SignIn, as does the address
        // below, which keeps the real time servers out of the test.
        Host.Get<Preferences>().Set("AppDateTime_LatestValidTime", now.AddDays(-1).ToString("O"));
        Host.Get<TimeServers>().HttpAddress = "http://127.0.0.1:9/";
        SignIn();
        Assert.Equal(now, App.ServerTime, TimeSpan.FromMinutes(1));
        Assert.True(AppDateTime.Invalid);
        // The length of 10 fits the digits of a present-day epoch in seconds.
        using var clock = new ScriptedServer($"HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: 10\r\n\r\n{now.ToEpoch()}");
        // The clock sends its own request in the first frame; the scripted answer is for the next one.
        Frame();
        // The distance between server time and the test's clock. If the server's time simply moved
        // along with the trusted clock, correcting that clock by a day would shift this by 86400
        // seconds, and only one is allowed.
        var before = App.ServerTime - Time.GetUtcNow().UtcDateTime;
        App.UseTimeServer(clock.Address);
        FramesUntil(() => AppDateTime.Validated);
        Assert.InRange((App.ServerTime - Time.GetUtcNow().UtcDateTime - before).TotalSeconds, -1, 1);
    }

    [Fact]
    public void OfTwoAttemptsAtOnceTheLaterCounts()
    {
        var former = Client.Connect(App.Env);
        var later = Client.Connect(App.Env);
        Assert.Equal(ConnectionResult.Success, Result(later));
        // The former attempt doesn't hang or throw but ends with an error, and its end must not
        // pull down the later connection in the frames that follow.
        Assert.Equal(ConnectionResult.ConnectionError, Result(former));
        Frames(5);
        Assert.True(Client.IsConnected);
    }

    /// <summary>Pushes keep their order, also those that arrive before the greeting, and when a listener throws.</summary>
    [Fact]
    public void PushesArriveInTheirOrder()
    {
        Client.EventPushReceived += (route, data) => Note($"{route} {data?["n"]}");
        Client.EventPushReceived += (_, _) => throw new InvalidOperationException("too much");
        SignIn();
        Handler.Session.Push("clan.update", new() { ["n"] = 1 });
        // A route the client doesn't know is dropped without a note and without holding up the
        // push behind it.
        Handler.Session.Push("nobody.knows", []);
        Handler.Session.Push("battle.start", new() { ["n"] = 2 });
        var taken = new List<string>();
        FramesUntil(() =>
        {
            // Taken hands out each note once, and the pushes may arrive in different frames, so
            // they are gathered here.
            taken.AddRange(Taken());
            return taken.Count == 2;
        });
        Assert.Equal(["clan.update 1", "battle.start 2"], taken);
    }
}
