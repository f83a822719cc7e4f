/*
 * Checks how the program learns the time from a network clock and keeps it over pauses and later
 * runs, and how midnights, build number, player identifier and proxy settings behave. Answering
 * starts a local server with prepared replies and points the host's TimeServers at it, so it has
 * to come before the clock asks; WaitForTheClock then runs frames until an answer is applied.
 * Replies arrive in real time while Time is moved by hand, so some tests wait for the work first
 * and step a frame after it. A later run is imitated by a second Host that is entered and given
 * the same Preferences.
 */
using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using Duskroll.Engine.Storage;
using Duskroll.Engine.Tests.Web;
using Duskroll.Engine.Web;
using Duskroll.Server;

namespace Duskroll.Tests.Core;

public sealed class ClockTests : RunTest
{
    /// <summary>
    /// Equals the time at which the test host's clock begins, so server times can be written as a
    /// distance from it.
    /// </summary>
    private static readonly DateTime _start = new(2026, 1, 1, 12, 0, 0, DateTimeKind.Utc);

    private readonly Preferences _preferences = new();

    /// <summary>
    /// The preferences are kept in a field so that a test can hand the same ones to a second host,
    /// as if they had been read back from the device.
    /// </summary>
    public ClockTests() => Host.Put(_preferences);

    [Fact]
    public void TheTimeStandsStillUntilANetworkClockAnswers()
    {
        using var server = Answering(_start.AddHours(3));
        Assert.Equal(_start, AppDateTime.UtcNow);
        // Without a network answer, even a passing of 100 seconds must not move the time.
        Time.Advance(100);
        Assert.Equal(_start, AppDateTime.UtcNow);
        WaitForTheClock();
        Assert.Equal(_start.AddHours(3), AppDateTime.UtcNow, TimeSpan.FromSeconds(1));
        Frames(100);
        // A frame lasts 0.01 s, so 100 frames are one second. The tolerance covers the frames that
        // pass while waiting for the reply.
        Assert.Equal(_start.AddHours(3).AddSeconds(1), AppDateTime.UtcNow, TimeSpan.FromSeconds(1));
    }

    /// <summary>Raised at the server's midnight, when daily offers are renewed, but not when the server's time becomes known.</summary>
    [Fact]
    public void EachMidnightOfTheServerIsToldOnce()
    {
        List<DateTime> told = [];
        App.DayBegan += () => told.Add(App.ServerTime);
        // From 12:00, an offset of 11.9 hours gives 23:54 and the next one, 12.5 hours, gives
        // 00:30 on 2 January. The date changes through the offset alone, and that must not count
        // as a midnight.
        App.ServerTimeOffset = TimeSpan.FromHours(11.9);
        Frames(2);
        App.ServerTimeOffset = TimeSpan.FromHours(12.5);
        Frames(2);
        Assert.Empty(told);
        // The hourly steps end at half past, so the 24th reaches 00:30 on 3 January and the 48th
        // 00:30 on 4 January. Those are the two days expected, both seen within hour 0.
        for (var i = 0; i < 48; i++)
        {
            Time.Advance(TimeSpan.FromHours(1));
            Frame();
        }
        Assert.Equal([3, 4], told.Select(static day => day.Day));
        Assert.All(told, static day => Assert.Equal(0, day.Hour));
    }

    [Fact]
    public void ATurnedClockEndsTheTrustAtTheNextResume()
    {
        // The first reply serves the start and the second the question asked after the resume, so
        // the hour between them shows which one is in use.
        using var server = Answering(_start.AddHours(3), _start.AddHours(4));
        var changes = new List<bool>();
        AppDateTime.OnValidationChanged += changes.Add;
        WaitForTheClock();
        var paused = AppDateTime.UtcNow;
        Host.SetPaused(true);
        Time.Advance(60);
        // While paused, 60 seconds pass but the device's clock also jumps by an hour. The two no
        // longer agree, so the time goes back to where the pause began until the server has
        // answered again.
        Time.Offset = TimeSpan.FromHours(1);
        Host.SetPaused(false);
        Assert.Equal(paused, AppDateTime.UtcNow);
        WaitForTheClock();
        Assert.Equal(_start.AddHours(4), AppDateTime.UtcNow, TimeSpan.FromSeconds(1));
        Assert.Equal([true, false, true], changes);
    }

    /// <summary>The game may be started before its servers.</summary>
    [Fact]
    public void ATimeServerThatStartsLaterIsFound()
    {
        Host.Get<TimeServers>().HttpAddress = "http://127.0.0.1:9/";
        AppDateTime.Initialize();
        Frame();
        // Waits for the first attempt to end without a server; the frame after it lets the failure
        // be handled. The clock is not initialized again below, so it has to repeat the question
        // by itself.
        Assert.True(Host.WaitForWork(TimeSpan.FromSeconds(30)));
        Frame();
        using var server = Answering(_start.AddHours(3));
        FramesUntil(static () => AppDateTime.Validated, seconds: 1);
    }

    [Fact]
    public void AnAnswerThatCameDuringAPauseIsNotTaken()
    {
        using var server = Answering(_start, _start.AddHours(2));
        AppDateTime.Initialize();
        Frame();
        // The first reply has arrived but no frame has applied it yet. It would be an hour old
        // after the pause, so it must be dropped in favour of the second, which is told apart by
        // its two hours.
        Assert.True(Host.WaitForWork(TimeSpan.FromSeconds(30)));
        Host.SetPaused(true);
        Time.Advance(3600);
        Host.SetPaused(false);
        WaitForTheClock();
        Assert.Equal(_start.AddHours(2), AppDateTime.UtcNow, TimeSpan.FromSeconds(1));
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(1, false)]
    public void ALaterRunTrustsTheOffsetUnlessTheClockWasTurned(int turnedHours, bool trusted)
    {
        // The server is disposed at the end of this block, and the later host gets an address
        // without one, so whatever it trusts must come from the preferences.
        using (Answering(_start.AddHours(3)))
        {
            Assert.True(AppDateTime.Invalid);
            WaitForTheClock();
        }
        var last = AppDateTime.UtcNow;
        Time.Advance(30);
        Time.Offset = TimeSpan.FromHours(turnedHours);
        using var later = new Host(Time);
        using var _ = later.Enter();
        later.Put(_preferences);
        later.Get<TimeServers>().HttpAddress = "http://127.0.0.1:9/";
        Assert.Equal(trusted, AppDateTime.Validated);
        // With an unturned clock the stored offset still holds and the 30 seconds between the runs
        // are counted. With a turned one the time resumes at the last known value.
        Assert.Equal(trusted ? last.AddSeconds(30) : last, AppDateTime.UtcNow);
    }

    [Fact]
    public void AnNtpServerIsAskedInItsTurn()
    {
        using var server = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        // Called before Sync, so that the server is already receiving when the question is sent.
        var answered = Answer(3_913_056_000);
        // The first name cannot be resolved, as .invalid is reserved for that, so the clock has to
        // move on to the local server.
        var servers = Host.Get<TimeServers>();
        (servers.NtpHosts, servers.NtpPort) = (["unknown.invalid", "127.0.0.1"], ((IPEndPoint)server.Client.LocalEndPoint!).Port);
        using var clock = new NtpClock();
        clock.Sync();
        FramesUntil(() => clock.Ready);
        // NTP counts seconds from 1900: 3,913,056,000 less the 2,208,988,800 up to 1970 is the
        // start of 2024. The fraction 0x80000000 is half of 2^32, hence 500 ms.
        Assert.Equal(new DateTime(2024, 1, 1, 0, 0, 0, 500, DateTimeKind.Utc), clock.ServerTime);
        // A client's request is 48 bytes long; 0x23 holds version 4 and mode 3, and the remaining
        // 47 bytes are zero.
        Assert.Equal([0x23, .. new byte[47]], answered.Result);
        clock.Sync();
        // A new question withdraws the earlier answer at once, before a reply can have come.
        Assert.False(clock.Ready);

        // A time server without a valid time answers zero.
        _ = Answer(0);
        clock.Sync();
        Assert.True(Host.WaitForWork(TimeSpan.FromSeconds(30)));
        Frame();
        Assert.False(clock.Ready);

        // Answers one request and returns its bytes for inspection. The transmit time is at offset
        // 40, seconds first and then the fraction, both big-endian.
        async System.Threading.Tasks.Task<byte[]> Answer(uint seconds)
        {
            var request = await server.ReceiveAsync();
            var reply = new byte[48];
            BinaryPrimitives.WriteUInt32BigEndian(reply.AsSpan(40), seconds);
            BinaryPrimitives.WriteUInt32BigEndian(reply.AsSpan(44), 0x80000000);
            await server.SendAsync(reply, request.RemoteEndPoint);
            return request.Buffer;
        }
    }

    [Fact]
    public void TheBuildIsComparedWithThatOfTheRunBefore()
    {
        // With nothing stored by an earlier run, the build counts as changed.
        Assert.True(BuildInfo.HasBuildNumberChanged);
        using var later = new Host(Time);
        using var _ = later.Enter();
        later.Put(_preferences);
        Assert.False(BuildInfo.HasBuildNumberChanged);
        Assert.Equal(0, Utils.CheckAddVersion(BuildInfo.AppVersion));

        // Values are trimmed, as the 77 shows, but a space before the colon keeps AppVersion from
        // being recognized, so it stays empty. An unknown name such as Weather is passed over.
        var data = new BuildInfoData("[BuildInfo]\r\nBuildNumber:  77 \r\n\r\nAppVersion : 9\r\nIsRetail: true\r\nWeather: fine");
        Assert.Equal(("77", "", true), (data.BuildNumber, data.AppVersion, data.IsRetail));
        Assert.Equal(data.ToString(), new BuildInfoData(data.ToString()).ToString());
        // A missing section heading and a value that is no boolean are errors, unlike an unknown
        // name.
        Assert.Throws<FormatException>(() => new BuildInfoData("BuildNumber: 77"));
        Assert.Throws<FormatException>(() => new BuildInfoData("[BuildInfo]\nIsRetail: perhaps"));
    }

    [Fact]
    public void ThePlayersIdentifierIsKept()
    {
        var changes = 0;
        PlayerProfile.PlayerIdChanged += () => changes++;
        // Of the four assignments, the first "a" alone raises the event: repeating it changes
        // nothing, and an empty identifier does not erase a known one.
        foreach (var id in new[] { "", "a", "a", "" })
            PlayerProfile.PlayerId = id;
        Assert.Equal(("a", 1), (PlayerProfile.PlayerId, changes));
        using var later = new Host(Time);
        using var _ = later.Enter();
        later.Put(_preferences);
        Assert.Equal("a", PlayerProfile.PlayerId);
    }

    [Fact]
    public void RequestsGoThroughTheDevicesProxy()
    {
        ProxyObserver.Initialize();
        Assert.Null(Host.Get<WebAccess>().Proxy);
        _preferences.Set("http.proxyHost", "10.0.0.1");
        // The proxy is read again on resuming, so a setting changed while the game was away takes
        // effect without a restart.
        Host.SetPaused(true);
        Host.SetPaused(false);
        Assert.Equal("http://10.0.0.1/", Host.Get<WebAccess>().Proxy?.AbsoluteUri);
        _preferences.Set("http.proxyPort", "8080");
        ProxyObserver.Initialize();
        Assert.Equal("http://10.0.0.1:8080/", Host.Get<WebAccess>().Proxy?.AbsoluteUri);
        // The game must also start with a port that is none.
        _preferences.Set("http.proxyPort", "none");
        // The unreadable port leaves the proxy of the step before in place.
        ProxyObserver.Initialize();
        Assert.Equal("http://10.0.0.1:8080/", Host.Get<WebAccess>().Proxy?.AbsoluteUri);
    }

    /// <summary>The answer is applied in the frame after it has arrived.</summary>
    private void WaitForTheClock() => FramesUntil(() =>
    {
        // The condition runs a frame before it looks, so that a reply already waiting is applied
        // first.
        Frame();
        return AppDateTime.Validated;
    });

    /// <summary>
    /// Prepares one reply for each time, used in the given order. The body is ten digits of epoch
    /// seconds and a line feed, which makes the fixed length of 11. The caller disposes the server.
    /// </summary>
    private ScriptedServer Answering(params DateTime[] times)
    {
        var server = new ScriptedServer(
            [.. times.Select(t => $"HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: 11\r\n\r\n{t.ToEpoch()}\n")]);
        Host.Get<TimeServers>().HttpAddress = server.Address;
        return server;
    }
}
