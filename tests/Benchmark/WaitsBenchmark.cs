/*
 * Walks a prepared account through the game against a server in the same process and prints the
 * waits. Run builds everything and calls Walk, which passes time through Pass, PassUntil and
 * GoHome. These end in Frame, which measures one frame, adds it to the shared list and moves the
 * manual clock. Tell and Open evaluate that list, so the places where it is cleared decide which
 * frames belong to which result.
 */
using Duskroll.Battle.Entry.Windows;
using Duskroll.Battle.Net;
using Duskroll.Desktop;
using Duskroll.Desktop.Native;
using Duskroll.Engine.Drawing;
using Duskroll.Fuel.Windows;
using Duskroll.Home;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Content;
using Duskroll.LocalServer.Http;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Shell;
using Duskroll.Ui;

namespace Duskroll.Benchmark;

/// <summary>Measures where players wait: from the start to the home screen, when windows are opened from there (twice), and from BATTLE
/// until the tank can drive. The game's clock advances by the processor time of each frame, at least 1/60 second, so that slow frames count
/// and other load doesn't.</summary>
internal sealed class WaitsBenchmark : IDisposable
{
    public const string Name = "waits";

    private const double FrameTime = 1 / 60.0;
    /// <summary>
    /// In seconds of the game's clock, not of real time. PassUntil gives up after it.
    /// </summary>
    private const double LongestWait = 30;

    /// <summary>Time until all windows that open by themselves at home have opened.</summary>
    private const double SecondsAtHome = 4;

    /// <summary>
    /// At most about 48 frames of 1/60 second, fewer if some are slow.
    /// </summary>
    private const double SecondsToOpen = 0.8;

    /// <summary>
    /// At least half a second of game time, since a frame advances the clock by 1/60 second or
    /// more.
    /// </summary>
    private const int FramesToClose = 30;

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("duskroll");
    /// <summary>
    /// Shared by the host and both servers, so their clocks agree. The fixed start gives each run
    /// the same date.
    /// </summary>
    private readonly ManualTime _time = new(new(2026, 1, 5, 17, 0, 0, TimeSpan.Zero));
    /// <summary>
    /// Processor time of each frame in milliseconds, whereas the constants above are in seconds.
    /// </summary>
    private readonly List<double> _frames = [];
    private readonly HttpHost _http;
    private readonly AccountServer _server;
    private readonly Host _host;
    private readonly GameLoop _loop;

    /// <summary>
    /// Each part is created after those it is given. The window belongs to the caller and isn't
    /// disposed of here.
    /// </summary>
    private WaitsBenchmark(NativeWindow window)
    {
        _http = new(_time);
        _server = new(GameContent.Read(), _time, Path.Combine(_folder.FullName, AccountServer.FileName), http: _http);
        _host = new Host(_time);
        _loop = new GameLoop(_host, window);
        (_host.Get<Graphics>().Level, _host.Get<Graphics>().VerticalSync) = (0, false);
    }

    public static void Run(NativeWindow window)
    {
        var log = Console.Error;
        // Error output is dropped until the block below has also disposed of the benchmark. The
        // results go to standard output and still appear.
        Console.SetError(TextWriter.Null);
        using (var benchmark = new WaitsBenchmark(window))
        {
            // Walk reads Host.Current, so it runs inside the entered host. This scope ends before
            // the host is disposed of.
            using var _ = benchmark._host.Enter();
            benchmark.Walk();
        }
        Console.SetError(log);
    }

    public void Dispose()
    {
        // Reverse order of creation: the loop uses the host, and the server uses the HTTP host.
        // The folder goes last because the server's account file lies in it.
        _loop.Dispose();
        _host.Dispose();
        _server.Dispose();
        _http.Dispose();
        _folder.Delete(recursive: true);
    }

    private void Walk()
    {
        var player = new SimulatedPlayer(_server, _time, 1);
        player.Begin();
        // Finds the tutorial flags by their prefix, so a new one is covered without a change here.
        // A public field with this prefix that can't hold a bool would make SetValue throw.
        foreach (var lesson in typeof(Players.Records.UserProfile).GetFields()
            .Where(static field => field.Name.StartsWith("finished", StringComparison.Ordinal)))
            player.Do(account => lesson.SetValue(account.User, true));
        player.Play(12);
        // Address and account must be set before the game starts, so that it connects to the local
        // server as the player prepared above.
        App.UseEnvironment(new AppEnvironment { _url = "127.0.0.1", _port = _server.Port });
        App.Env.GUID = player.Id.ToString();

        GameRun.Start(_host);
        PassUntil(
            static () => Host.Current.Scenes.Find<GarageHome>() != null && !App.ScreenOverlay.IsFading() && !App.Instance.ChangingScene);
        Tell("from the start to home");
        App.UserProfile!.EditUserTutorialDone = true;
        Pass(SecondsAtHome);
        Tell("the first seconds there");
        // Closes what opened by itself, so that the first door is opened from the bare home
        // screen.
        GoHome();

        // Excludes videos, which can't be closed, and strips, which only contain more such tiles.
        List<(string Name, Action Open)> doors =
        [
            ("Modes", static () => App.ScreenManager!.OpenLevelSelect()),
            .. _host.Scenes.FindAll<HomeButton>(inactive: true)
                .Where(
                    static button => button.IsThere
                        && button is not (FreeFuelButton or FreeGoldButton or StripButton<EventStrip> or StripButton<OfferStrip>))
                .Select(static button => (button.GetType().Name, (Action)button.Click)),
        ];
        // The left list is complete before the right one begins, so each window is opened once
        // before any is opened again. Both keep the order of the doors, which Zip relies on.
        var (first, second) = (doors.ConvertAll(Open), doors.ConvertAll(Open));
        Console.WriteLine($"{doors.Count} windows: {first.Sum():F0} ms of work when they are first opened, {second.Sum():F0} ms later");
        // Shows the six that took the most work the second time, not the first.
        foreach (var (door, once, again) in doors.Zip(first, second).OrderByDescending(static opened => opened.Third).Take(6))
            Console.WriteLine($"  {door.Name,-28}{once,6:F0}{again,6:F0}");

        // Drops the frames in which the last window was closed.
        _frames.Clear();
        App.ScreenManager!.StartBattle.NextBattle(takesAdvice: false);
        PassUntil(
            static () => App.NetworkManager.LocalController != null && !App.Instance.ShowLoadingIndicator && !App.ScreenOverlay.IsFading());
        Tell("from BATTLE to driving");
        Pass(3);
        Tell("the first seconds of it");
    }

    /// <summary>Processor time to open and close a window, without that of normal frames.</summary>
    private double Open((string Name, Action Open) door)
    {
        _frames.Clear();
        door.Open();
        Pass(SecondsToOpen);
        // The median stands for a normal frame, and only the excess over it counts. Frames of 4,
        // 4, 5, 6 and 30 ms have the median 5 and give 1 + 25 = 26 ms.
        var usual = _frames.Order().ElementAt(_frames.Count / 2);
        // Summed before GoHome, so the frames after the way back begins aren't included.
        var work = _frames.Sum(frame => Math.Max(0, frame - usual));
        GoHome();
        return work;
    }

    /// <summary>
    /// Goes back once per frame until one entry is left, then lets closing windows finish. The
    /// condition itself calls Back, so that happens at least once. These frames aren't drawn, but
    /// still enter the list.
    /// </summary>
    private void GoHome()
    {
        PassUntil(static () =>
        {
            var menus = App.ScreenManager!;
            menus.Back();
            return menus.Count == 1;
        }, isSeen: false);
        for (var i = 0; i < FramesToClose; i++)
            Frame(isSeen: false);
    }

    private void Tell(string way)
    {
        // Sorted from the slowest, so the search can stop at the first frame of 50 ms or less.
        // Frames of 5, 5 and 80 ms are told as 0.1 s, 90 ms of work and one slow frame.
        var slow = _frames.OrderDescending().TakeWhile(static frame => frame > 50).ToList();
        Console.WriteLine(
            $"{way}: {_frames.Sum(static frame => Math.Max(FrameTime, frame / 1000)):F1} s, {_frames.Sum():F0} ms of work; "
            + $"frames over 50 ms: {string.Join(' ', slow.Select(static frame => $"{frame:F0}"))}");
        _frames.Clear();
    }

    /// <summary>
    /// The last frame may overshoot the end, by more if it is slow.
    /// </summary>
    private void Pass(double seconds)
    {
        for (var end = _host.Clock.UnscaledTime + seconds; _host.Clock.UnscaledTime < end;)
            Frame();
    }

    /// <summary>
    /// Tests the condition before each frame, so none passes if it already holds.
    /// </summary>
    private void PassUntil(Func<bool> isThere, bool isSeen = true)
    {
        for (var end = _host.Clock.UnscaledTime + LongestWait; !isThere(); Frame(isSeen))
        {
            if (_host.Clock.UnscaledTime > end)
                throw new InvalidOperationException(
                    "What was waited for did not come; on top lies "
                    + $"{string.Join(", ", App.ScreenManager?.Top?.Windows.Select(static window => window.Name) ?? [])}");
        }
    }

    private void Frame(bool isSeen = true)
    {
        // Gives the servers time to work.
        _host.WaitForWork(TimeSpan.FromMilliseconds(5));
        // Taken after the wait above, which therefore doesn't count as work of the frame.
        var before = ProcessorTime.Now;
        if (isSeen)
            _loop.RunFrame();
        else
            _host.Step();
        var work = ProcessorTime.Now - before;
        _frames.Add(work.TotalMilliseconds);
        // Advances only after the frame, so its cost shows in the time that the next one sees: 4
        // ms of work moves the clock by 16.7 ms, 40 ms by 40.
        _time.Advance(Math.Max(FrameTime, work.TotalSeconds));
    }
}
