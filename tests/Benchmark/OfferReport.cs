/*
 * Runs the real menus against a local account server on simulated time, and records the windows
 * and offers that a player meets. Run creates one report for each player number; its Walk goes
 * through the days, Play runs the game once on a day, and BeHome waits for the home screen, checks
 * the offers there and closes what opens. Game, server and simulated player share one manual
 * clock, which moves only when Pass or Walk advances it. Findings gather in the report's
 * collections, which Run prints before the report is disposed with its server and folder.
 */
using Duskroll.Battle.Net;
using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Home;
using Duskroll.LocalServer;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Content;
using Duskroll.LocalServer.Http;
using Duskroll.Offers;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Shell;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Tutorial.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Benchmark;

/// <summary>Simulates weeks of visits at home, for every other player with purchases for real money. Prints which windows opened by
/// themselves on which days, and all offers that shouldn't have been made.</summary>
internal sealed class OfferReport : IDisposable
{
    public const string Name = "offers";

    private const string BattleScene = "Battle";
    /// <summary>
    /// Simulated seconds for one step of the host. Smaller values make a run slower, since Pass
    /// takes more steps for the same time.
    /// </summary>
    private const double FrameTime = 0.1;
    /// <summary>
    /// Quiet time that ends a visit: BeHome starts it anew whenever another screen comes to the
    /// top.
    /// </summary>
    private const int HomeSeconds = 10;

    /// <summary>Players play on eight of ten days, and buy every fifth thing that they can afford.</summary>
    private const int DaysOfTen = 8;
    private const int BuysEvery = 5;

    /// <summary>
    /// Indexed by half the player's number, so that players 2n and 2n + 1 fight equally often and
    /// differ in billing. Number 5 gets index 2, four battles a day, and can pay with money.
    /// </summary>
    private static readonly int[] _battlesADay = [2, 3, 4, 6, 9, 14];

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("duskroll");
    private readonly ManualTime _time = new(new(2026, 1, 5, 17, 0, 0, TimeSpan.Zero));
    /// <summary>
    /// Put into the host of each run, so that preferences outlive a restart of the game as they
    /// would on a player's machine.
    /// </summary>
    private readonly Preferences _kept = new();
    /// <summary>
    /// Holds a day once for each showing, so a list's length counts showings, while the printed
    /// days are made distinct.
    /// </summary>
    private readonly SortedDictionary<string, List<int>> _shown = new(StringComparer.Ordinal);
    private readonly SortedSet<string> _faults = new(StringComparer.Ordinal);
    private readonly List<string> _homecomings = [];
    private readonly HttpHost _http;
    private readonly AccountServer _server;
    private readonly SimulatedPlayer _player;
    /// <summary>
    /// Seeded with the player's number. Adding or reordering draws changes which days are played
    /// and what is bought afterwards.
    /// </summary>
    private readonly Random _luck;
    private readonly bool _hasBilling;
    private int _day;

    private OfferReport(int number)
    {
        (_luck, _hasBilling) = (new(number), number % 2 == 1);
        _http = new(_time);
        _server = new(GameContent.Read(), _time, Path.Combine(_folder.FullName, AccountServer.FileName), http: _http);
        // Time that the simulated player spends goes through Pass, so the current host keeps
        // stepping while he is in battle.
        _player = new(_server, _time, number) { PassTime = seconds => Pass(Host.Current, seconds) };
    }

    /// <summary>"offers 0 30 60" simulates players 0 to 29 for 60 days.</summary>
    public static void Run(List<string> options)
    {
        // Missing numbers count as 0: without a second one no player is simulated, and without a
        // third one no days pass.
        var (log, numbers) = (Console.Error, options.ConvertAll(int.Parse));
        Console.SetError(TextWriter.Null);
        for (var number = numbers.ElementAtOrDefault(0); number < numbers.ElementAtOrDefault(1); number++)
        {
            using var report = new OfferReport(number);
            report.Walk(_battlesADay[number / 2 % _battlesADay.Length], numbers.ElementAtOrDefault(2));
            Console.WriteLine(
                $"\n{number}: {report._player.Battles} battles, {(report._hasBilling ? "money is taken" : "no money is taken")}");
            foreach (var (what, days) in report._shown)
                Console.WriteLine($"    {what,-44}{days.Count,3} × {string.Join(' ', days.Distinct())}");
            foreach (var homecoming in report._homecomings)
                Console.WriteLine($"    {homecoming}");
            foreach (var fault in report._faults)
                Console.WriteLine($"    FAULT {fault}");
        }
        Console.SetError(log);
    }

    public void Dispose()
    {
        // The server goes first, since it uses the HTTP host and keeps its file in the folder that
        // is deleted last.
        _server.Dispose();
        _http.Dispose();
        _folder.Delete(recursive: true);
    }

    private void Walk(int perDay, int days)
    {
        _player.Begin();
        // Tutorials are marked as done, since they would interrupt the player.
        foreach (var lesson in typeof(UserProfile).GetFields()
            .Where(static field => field.Name.StartsWith("finished", StringComparison.Ordinal)))
            _player.Do(player => lesson.SetValue(player.User, true));
        for (_day = 1; _day <= days; _day++)
        {
            var first = _time.GetUtcNow();
            // The first day is played without a draw; later ones have a chance of 8 in 10.
            if (_day == 1 || _luck.Next(10) < DaysOfTen)
                Play(perDay);
            // Fills the day up to 24 hours, so that each starts at the same time of day: after a
            // visit of two hours, 22 remain.
            _time.Advance((first.AddDays(1) - _time.GetUtcNow()).TotalSeconds);
        }
    }

    /// <summary>A run of the game: the player visits home at the start, and twice after some battles.</summary>
    private void Play(int battles)
    {
        using var host = new Host(_time);
        host.Put(_kept);
        host.Logged += (level, text) =>
        {
            if (level == Log.Level.Error)
                _faults.Add($"log: {text.Split('\n')[0]}");
            // Relies on the wording of the game's log: the first word of such a line is added to
            // the latest homecoming. An entry must therefore exist before the game starts.
            if (text.EndsWith(" pops up", StringComparison.Ordinal) || text.EndsWith(" is offered", StringComparison.Ordinal))
                _homecomings[^1] += $" {text.Split(' ')[0]}";
        };
        using var _ = host.Enter();
        // Lives for one run of the game, so an offer may return after a restart, but not on a
        // later homecoming of the same run.
        var known = new HashSet<string>();
        App.UseEnvironment(new AppEnvironment { _url = "127.0.0.1", _port = _server.Port });
        App.Env.GUID = _player.Id.ToString();
        if (_hasBilling)
            TrialBilling.Open(host, () => _server);
        _homecomings.Add($"day {_day}, start:");
        host.Scenes.Register(BattleScene, static _ => { });
        GameRun.Start(host);
        BeHome(host, known);
        // The halves add up to the day's battles, with the odd one in the second: 9 becomes 4 and
        // 5.
        for (var part = 0; part < 2; part++)
        {
            // The menus are closed during a battle, and the connection to the account server stays open.
            App.State = App.AppState.Battle;
            host.Scenes.Load(BattleScene);
            _player.Play((battles + part) / 2);
            _homecomings.Add($"day {_day}, after {(battles + part) / 2} battles:");
            App.LastBattle = new(GameData.Current.Modes.First(), "Harvest Ridge", 3, new());
            App.GoToMenus(App.MenusScreen.Garage, forceResync: false);
            BeHome(host, known);
        }
    }

    private void BeHome(Host host, HashSet<string> known)
    {
        // Gives up after 4000 rounds, or 400 simulated seconds. The short real wait in each round
        // leaves time for work that the manual clock doesn't drive, such as the connection to the
        // server.
        for (var left = 4000; App.State != App.AppState.Menus || !App.IsMetagameConnected || App.Instance.ChangingScene
            || host.Scenes.Find<GarageHome>() == null; left--)
        {
            if (left == 0)
                throw new InvalidOperationException($"He doesn't come home on day {_day}");
            host.WaitForWork(TimeSpan.FromMilliseconds(2));
            Pass(host, FrameTime);
        }
        Check(App.UserProfile!);
        UIScreen? last = null;
        for (var end = host.Clock.UnscaledTime + HomeSeconds; host.Clock.UnscaledTime < end;)
        {
            Pass(host, FrameTime);
            // The lowest screen is home itself; only screens above it are noted and closed.
            if (App.ScreenManager is not { Count: > 1, Top: { } top })
                continue;
            // A screen that can't be closed yet stays on top for many frames, but is noted once.
            if (top != last)
            {
                foreach (var window in top.Windows)
                    Note(window, known);
                Pass(host, 1);
                (last, end) = (top, host.Clock.UnscaledTime + HomeSeconds);
            }
            // Crates and the tutorial's messages wait for a press.
            (top.Windows[0] as ChestOpeningView)?.CloseView();
            (top.Windows[0] as HostessWindow)?.NextMessage();
            // Some windows can only be closed after a while.
            if (top.AllowEscape)
                App.ScreenManager!.Back();
        }
    }

    private void Note(Window window, HashSet<string> known)
    {
        var title = window.Object.GetBelow<OfferFrame>()?.Title;
        var what = title == null ? window.Name : $"{window.Name}: {title}";
        if (!_shown.TryGetValue(what, out var days))
            _shown.Add(what, days = []);
        days.Add(_day);
        // Only windows with an offer's title can be at fault here; others may open repeatedly.
        if (title != null && !known.Add(what))
            _faults.Add($"twice in a run: {what}");
        if (window is not OfferWindow || App.Packs.FirstOrDefault(pack => pack.OriginalTitle == title) is not { } shown)
            return;
        var item = shown.CreatePackItem();
        // The draw comes before the check of the price, so the number of draws doesn't depend on
        // what the player can afford.
        if (_luck.Next(BuysEvery) == 0 && App.Store.CanBuy(item, App.Store.GetSellingCurrency(item)) == Store.OrderError.None)
            App.Store.PurchaseUnasked(item, "Offer");
    }

    /// <summary>Checks all offers in the strip at home.</summary>
    private void Check(LocalProfile profile)
    {
        foreach (var type in Enum.GetValues<ConditionType>())
        {
            if (App.ConditionPackController.GetActivePack(type) is { } pack)
                Check(pack, profile);
        }
        foreach (var pack in SeasonPacks.FindOffered(profile))
            Check(pack, profile);
    }

    private void Check(PackItemData pack, LocalProfile profile)
    {
        // The pattern with var matches any currency and only names it for the two tests.
        if (App.Store.GetSellingCurrency(pack.CreatePackItem()) is var currency
            && (currency == Store.Currency.Unknown || (currency == Store.Currency.Iap && !_hasBilling)))
            _faults.Add($"can't be paid here: {pack.Name}");
        // These faults contain the day and so appear once for each day, while a pack that can't be
        // paid is listed once for the whole simulation.
        foreach (var content in pack.ClaimablesFactories)
        {
            if (content is TankFactoryData { Info.TankData: { } tank } && profile.HasTank(tank))
                _faults.Add($"owns the tank: {pack.Name} on day {_day}");
            // Packs with a tank are bought for it.
            if (content is TankCustomsFactoryData { TankCustomsData: { } custom } && pack.MainClaimable != "tank"
                && (PackUse.Has(custom, profile) || !profile.UnlockedCustoms))
                _faults.Add($"owns the paint or can't wear it: {pack.Name} on day {_day}");
        }
    }

    private void Pass(Host host, double seconds)
    {
        // Rounds up to whole frames: 0.25 s takes three steps and advances the clock by 0.3 s. The
        // clock moves first, so that the step already sees the new time.
        for (; seconds > 0; seconds -= FrameTime)
        {
            _time.Advance(FrameTime);
            host.Step();
        }
    }
}
