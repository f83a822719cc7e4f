/*
 * Takes one player through random steps in the menus and in battles, and after each step looks for
 * differences between his open game and one freshly started on a copy of his account. Play repeats
 * this cycle: Act does something, EndBattle finishes a battle if one has begun, and Compare opens
 * the same windows in both games and passes what differs to Tell. GamePair moves the clock and
 * waits for both games. App and Host.Current depend on the host that was entered, so each access
 * to a game happens inside Host.Enter. All choices come from one seeded Random, so the order of
 * draws matters.
 */
using System.Collections.Concurrent;
using System.Text.RegularExpressions;
using Duskroll.Battle.Entry;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Hud;
using Duskroll.Benchmark.Presses;
using Duskroll.Crates.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Garage.Windows;
using Duskroll.Home;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Services;
using Duskroll.Services.Windows;
using Duskroll.Shell;
using Duskroll.Social.Chat;
using Duskroll.Social.Mail.Windows;
using Duskroll.Tests.Accounts;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Benchmark.Twice;

/// <summary>An evening of one player, who tries the menus and goes into battles. After each step, a second game is started on a copy of his
/// account, and both must show the same.</summary>
internal sealed partial class Evening : IDisposable
{
    private const int Steps = 25;

    /// <summary>Number of windows that are compared after each step.</summary>
    private const int ComparedWindows = 7;

    /// <summary>Differences that were printed already, without numbers.</summary>
    private static readonly HashSet<string> _told = [];

    private readonly int _seed;
    private readonly DateTime _end;
    private readonly SortedDictionary<string, long> _counts;
    /// <summary>
    /// Decides the start time, the account, the deeds and the windows, so one draw more or less
    /// changes everything after it for the same seed.
    /// </summary>
    private readonly Random _random;
    private readonly GamePair _games;
    /// <summary>
    /// Begins with the description of the account from Prepare; Tell always prints that entry, but
    /// only the last 14 of the others.
    /// </summary>
    private readonly List<string> _deeds = [];
    private readonly ConcurrentQueue<string> _errors = [];

    public Evening(int seed, DateTime end, SortedDictionary<string, long> counts)
    {
        (_seed, _end, _counts, _random) = (seed, end, counts, new Random(seed));
        // A random minute within one year of 525,600, so that different seeds meet different hours
        // and days. The line above must have set _random already.
        var start = new DateTimeOffset(2026, 1, 1, 0, 0, 0, TimeSpan.Zero).AddMinutes(_random.Next(365 * 24 * 60));
        _games = new(new PressedGame(start, UniqueId.GenerateName(UniqueId.NamespaceOID, $"{seed}")), (ulong)seed);
        Game.Kept(Prepare);
        Log.Written += Hear;
    }

    private PressedGame Game => _games.Open;

    /// <summary>True from the search for a battle on.</summary>
    private static bool IsOnTheWay => App.ScreenManager == null || Host.Current.Scenes.Find<JoinMatchWindow>() != null;

    /// <summary>
    /// Tell removes the digits, so "12 coins" and "7 coins" are one kind of difference.
    /// </summary>
    [GeneratedRegex(@"\d+")]
    private static partial Regex Numbers { get; }

    public void Play()
    {
        try
        {
            _games.Start();
            using (Game.Host.Enter())
            {
                // Otherwise, the quality depends on this machine's speed.
                App.Quality.SetPersistentQuality(0);
                Host.Current.Scenes.Find<MessagesController>()!.AcceptTermsOfService();
            }
            // The time is only checked between steps, so a step that has begun runs to its end.
            for (var step = 0; step < Steps && DateTime.UtcNow < _end; step++)
            {
                using (Game.Host.Enter())
                {
                    Act();
                    // A battle can come from NextBattle as well as from a button that TryWindow
                    // pressed.
                    if (IsOnTheWay)
                        EndBattle();
                }
                _games.ComeHome();
                Compare();
                // Told after the comparison, so that errors logged while the second game ran are
                // included.
                Tell("the log", [.. _errors]);
                _errors.Clear();
                Count("steps");
            }
        }
        catch (GamePair.StuckException stuck)
        {
            // GamePair gave up waiting. The evening ends here, but is still counted below.
            Tell("stuck", [stuck.Message]);
        }
        Count("evenings");
    }

    public void Dispose()
    {
        // The event is static, and would keep this evening alive and listening to later ones.
        Log.Written -= Hear;
        _games.Dispose();
    }

    private void Prepare(Player player)
    {
        var veteran = _random.Next(2) == 0;
        if (veteran)
            Veteran.Become(player);
        else
            // The tutorial for upgrades lasts until there is one.
            player.Tanks[0].partsLevels!.muzzle = 1;
        Veteran.SkipTutorials(player);
        for (var battles = 30; battles > 0; battles--)
            player.AddBattle();
        // Veterans get the score of the last rank, others that of the rank at index 5, on top of
        // what the account has.
        player.AddScore(player.Data.Ranks[veteran ? ^1 : 5].ScoreNeeded);
        (player.User.hardCurrency, player.User.softCurrency) = (5000, 200_000);
        var legions = player.Server.Legions;
        // The second draw only happens for veterans, half of whom apply to the first ranked legion
        // of type 0 with fewer than 25 members.
        if (veteran && _random.Next(2) == 0)
            legions.Apply(player, legions.Ranked().First(static legion => legion is { Type: 0, Members.Count: < 25 }).Id);
        _deeds.Add($"{(veteran ? "veteran" : "rank 5")} at {Game.Time.GetUtcNow():MM-dd HH:mm}");
    }

    private void Hear(Log.Level level, string text)
    {
        // The first line is enough to tell errors apart, and keeps each finding on one line.
        if (level == Log.Level.Error)
            _errors.Enqueue(text.Split('\n')[0]);
    }

    /// <summary>Compares the open game with one that starts now.</summary>
    private void Compare()
    {
        // The second game must be closed even if one gets stuck, since closing it also lets others
        // write in the chat again.
        try
        {
            _games.StartFresh();
            Compare("home", static () => { });
            foreach (var (name, open) in Choose(ComparedWindows))
                Compare(name, open);
        }
        finally
        {
            _games.CloseFresh();
        }
    }

    private void Compare(string name, Action open)
    {
        foreach (var game in _games.All)
        {
            using var _ = game.Host.Enter();
            open();
        }
        // The window may still be loading, and its tabs and items must be there before ChooseSame
        // looks for them. The second rest is for what the clicks request.
        _games.Rest();
        ChooseSame();
        _games.Rest();
        var differences = FindDifferences();
        // Some only last for a moment, as when a minute ends.
        for (var looks = 0; looks < 2 && differences.Count > 0; looks++)
        {
            _games.Pass(3);
            // Only lines found at every look remain: if the first finds A and B, and the next, 3
            // seconds later, B and C, then B is left.
            differences = [.. differences.Intersect(FindDifferences())];
        }
        _games.ComeHome();
        Tell(name, differences);
    }

    private List<string> FindDifferences() => ScreenContent.Compare("open", Describe(Game), "fresh", Describe(_games.Fresh!));

    /// <summary>Chooses the same tab and the first item in both games: windows remember the last ones until the game is closed.</summary>
    private void ChooseSame()
    {
        // Pairs the tab bars by their position; a bar that only one game shows is passed over.
        foreach (var (open, fresh) in FindTabs(Game).Zip(FindTabs(_games.Fresh!)).ToList())
        {
            using var _ = _games.Fresh!.Host.Enter();
            fresh.Open = open.Open;
        }
        foreach (var game in _games.All)
        {
            using var _ = game.Host.Enter();
            FindTop<Button>().Find(static button => button is LoadoutTile or UpgradeItemList or TournamentItem or EmailItem)?.Click();
        }
    }

    private static List<TabBar> FindTabs(PressedGame game)
    {
        using var _ = game.Host.Enter();
        return FindTop<TabBar>();
    }

    /// <summary>Visible widgets of the current window.</summary>
    private static List<T> FindTop<T>() where T : Widget => [.. (App.ScreenManager?.Top?.Windows ?? [])
        .SelectMany(static window => window.GetAllBelow<T>()).Distinct().Where(static widget => widget.ActiveInScene)];

    /// <summary>Describes the player's belongings and the current window, or the home screen.</summary>
    private static List<string> Describe(PressedGame game)
    {
        using var _ = game.Host.Enter();
        // The belongings are compared with every window, so a wrong balance is found even where no
        // window shows it.
        var lines = new List<string>(Holdings.Of(App.UserProfile!).Split('\n'));
        // With a count of one, only the home screen is open, and the scenes' roots are described
        // instead of windows.
        if (App.ScreenManager is not { Count: > 1, Top: { } top })
        {
            foreach (var root in Host.Current.Scenes.Open.SelectMany(static scene => scene.Roots).ToList())
                ScreenContent.Add(root, lines, KnownDifferences.Contains);
        }
        else
        {
            foreach (var window in top.Windows)
                ScreenContent.Add(window.Object, lines, KnownDifferences.Contains);
        }
        return lines;
    }

    private List<(string Name, Action Open)> Choose(int count)
    {
        // A copy, since Shuffle changes the array in place.
        var all = MenuWindows.All.ToArray();
        _random.Shuffle(all);
        return [.. all.Take(count)];
    }

    private void Act()
    {
        // Of 100 numbers, 12 start a battle, 10 wait up to 99 minutes, 3 restart the servers, 5
        // wait for the next day, and 70 try a window.
        switch (_random.Next(100))
        {
            case < 12:
                App.ScreenManager!.StartBattle.NextBattle(takesAdvice: false);
                _games.Rest();
                break;
            case < 22:
                Wait(TimeSpan.FromMinutes(_random.Next(1, 100)));
                break;
            case < 25:
                RestartServers();
                break;
            case < 30:
                // Until one minute past midnight: at 22:15, this waits 1:46.
                Wait(Game.Time.GetUtcNow().Date.AddDays(1).AddMinutes(1) - Game.Time.GetUtcNow().DateTime);
                break;
            default:
                if (_random.Next(8) == 0)
                {
                    Do("lose an answer");
                    Game.LoseNextAnswer();
                }
                TryWindow();
                break;
        }
    }

    private void Wait(TimeSpan time)
    {
        Do($"wait {time:hh\\:mm}");
        // Long frames, since nothing is to be seen meanwhile.
        _games.Pass(time.TotalSeconds, 4);
        _games.Rest();
    }

    private void RestartServers()
    {
        Do("restart the servers");
        Game.Disconnect();
        _games.Pass(3);
        Game.Connect();
        // Rest only counts a game as quiet while it is connected, so this also waits for the new
        // connection.
        _games.Rest();
    }

    /// <summary>Opens a window, and presses some of its buttons, often those that cost something.</summary>
    private void TryWindow()
    {
        var (name, open) = Choose(1)[0];
        Do(name);
        open();
        _games.Rest();
        // One to six presses, fewer if a press closes the last window.
        for (var presses = _random.Next(1, 7); presses > 0 && App.ScreenManager is { Count: > 1 }; presses--)
        {
            FindTop<InputField>().ForEach(static field => field.Text = "hello");
            var buttons = FindTop<Button>().FindAll(static button => button is { Placement.IsInteractable: true } and not CloseButton);
            // Every button in a pop-up counts as a main one, since it answers the question there.
            var main = buttons.FindAll(static button => button is PriceButton or MainButton || button.GetAbove<PopUpBuilder>() != null);
            if (main.Count > 0 && _random.Next(2) == 0)
                buttons = main;
            if (buttons.Count == 0)
                return;
            var pressed = buttons[_random.Next(buttons.Count)];
            // Noted before the click, which may remove the button or its text.
            Do($"'{pressed.GetAllBelow<Label>().Find(static label => label is { ActiveInScene: true, Text.Length: > 0 })?.Text}'");
            pressed.Click();
            _games.Rest();
            WatchFilm();
            // Play ends the battle, once this method has returned.
            if (IsOnTheWay)
                return;
        }
    }

    /// <summary>Watches the advertisement that has begun, if any.</summary>
    private void WatchFilm()
    {
        if (Host.Current.Scenes.Find<HouseFilm>() is not { } film)
            return;
        Do("watch it");
        _games.Pass(HouseFilm.Length + 1);
        film.Object.Destroy();
        _games.Rest();
    }

    /// <summary>Ends the battle into which the player is going, soon after its start.</summary>
    private void EndBattle()
    {
        Count("battles");
        Do("a battle");
        // Time has to pass until the player has a controller in the battle; if none comes, the
        // evening ends as stuck.
        _games.PassUntil(static () => App.NetworkManager.LocalController != null, "No battle starts");
        _games.Pass(_random.Next(1, 20));
        var winner = _random.Next(2);
        // Each room has its own host, so the end is posted there rather than called from the
        // player's game.
        foreach (var room in Game.Rooms!.Running)
            room.Host.Post(() => room.Host.Scenes.Find<GameStatus>()?.EndGame(winner));
        _games.PassUntil(static () => Host.Current.Scenes.Find<MachResultScreen>() is { Continue: not null }, "No results come");
        // The order matters: the result screen's Continue leads to the window whose Continue is
        // called next, and Arrive then waits for the home screen.
        Host.Current.Scenes.Find<MachResultScreen>()!.Continue!();
        Host.Current.Scenes.Find<BattleResultsWindow>()!.Continue!();
        _games.Arrive();
    }

    private void Do(string what) => _deeds.Add(what);

    private void Count(string what) => _counts[what] = _counts.GetValueOrDefault(what) + 1;

    /// <summary>Prints differences, each kind once per process.</summary>
    private void Tell(string where, List<string> differences)
    {
        // Add returns false for a kind that is already known, so this filters and remembers in one
        // pass. The set is static, so later evenings don't repeat it either.
        var news = differences.FindAll(line => _told.Add($"{where}: {Numbers.Replace(line, "")}"));
        if (news.Count == 0)
            return;
        Count("findings");
        Console.WriteLine($"""
            seed {_seed}: FOUND at {Game.Time.GetUtcNow():MM-dd HH:mm:ss} in {where}
                after {string.Join("; ", _deeds.Take(1).Concat(_deeds.Skip(1).TakeLast(14)))}
                {string.Join("\n    ", news.Take(16))}
            """);
    }
}
