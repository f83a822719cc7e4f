using System.Text.RegularExpressions;
using Duskroll.Battle.Entry;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Hud;
using Duskroll.Benchmark.Presses;
using Duskroll.Crates.Windows;
using Duskroll.Engine.Interface;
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
    private const double FrameTime = 1 / 20.0;

    private const int Steps = 25;

    /// <summary>Number of windows that are compared after each step.</summary>
    private const int ComparedWindows = 7;

    /// <summary>Seconds without a new window after which none will open by itself.</summary>
    private const double QuietTime = 5;

    /// <summary>Differences that were printed already, without numbers.</summary>
    private static readonly HashSet<string> _told = [];

    private readonly int _seed;
    private readonly DateTime _end;
    private readonly SortedDictionary<string, long> _counts;
    private readonly Random _random;
    private readonly PressedGame _game;
    private readonly List<string> _deeds = [];

    /// <summary>The second game, while both are compared.</summary>
    private PressedGame? _fresh;

    public Evening(int seed, DateTime end, SortedDictionary<string, long> counts)
    {
        (_seed, _end, _counts, _random) = (seed, end, counts, new Random(seed));
        _game = new(
            new DateTimeOffset(2026, 1, 1, 0, 0, 0, TimeSpan.Zero).AddMinutes(_random.Next(365 * 24 * 60)),
            UniqueId.GenerateName(UniqueId.NamespaceOID, $"{seed}"));
        _game.Kept(Prepare);
        Log.Written += Hear;
    }

    private IEnumerable<PressedGame> Games => _fresh == null ? [_game] : [_game, _fresh];

    /// <summary>True from the search for a battle on.</summary>
    private static bool IsOnTheWay => App.ScreenManager == null || Host.Current.Scenes.Find<JoinMatchWindow>() != null;

    [GeneratedRegex(@"\d+")]
    private static partial Regex Numbers { get; }

    public void Play()
    {
        try
        {
            _game.Start("en", (ulong)_seed);
            Arrive();
            using (_game.Host.Enter())
            {
                // Otherwise, the quality depends on this machine's speed.
                App.Quality.SetPersistentQuality(0);
                Host.Current.Scenes.Find<MessagesController>()!.AcceptTermsOfService();
            }
            for (var step = 0; step < Steps && DateTime.UtcNow < _end; step++)
            {
                using (_game.Host.Enter())
                {
                    Act();
                    if (IsOnTheWay)
                        EndBattle();
                }
                ComeHome();
                Compare();
                Count("steps");
            }
        }
        catch (Stuck stuck)
        {
            Tell("stuck", [stuck.Message]);
        }
        Count("evenings");
    }

    public void Dispose()
    {
        Log.Written -= Hear;
        _fresh?.Dispose();
        _game.Dispose();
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
        player.AddScore(player.Data.Ranks[veteran ? ^1 : 5].ScoreNeeded);
        (player.User.hardCurrency, player.User.softCurrency) = (5000, 200_000);
        _deeds.Add($"{(veteran ? "veteran" : "rank 5")} at {_game.Time.GetUtcNow():MM-dd HH:mm}");
    }

    private void Hear(Log.Level level, string text)
    {
        if (level == Log.Level.Error)
            Tell("log", [text.Split('\n')[0]]);
    }

    /// <summary>Compares the open game with one that starts now.</summary>
    private void Compare()
    {
        try
        {
            _game.IsChatQuiet = true;
            _fresh = new(_game);
            _fresh.Start("en", (ulong)_seed);
            Arrive();
            _fresh.IsChatQuiet = true;
            Compare("home", static () => { });
            foreach (var (name, open) in Choose(ComparedWindows))
                Compare(name, open);
        }
        finally
        {
            _fresh?.Dispose();
            _fresh = null;
            _game.IsChatQuiet = false;
        }
    }

    private void Compare(string name, Action open)
    {
        foreach (var game in Games)
        {
            using var _ = game.Host.Enter();
            open();
        }
        Rest();
        ChooseSameTabs();
        Rest();
        var differences = FindDifferences();
        // Some only last for a moment, as when a minute ends.
        for (var looks = 0; looks < 2 && differences.Count > 0; looks++)
        {
            Pass(3);
            differences = [.. differences.Intersect(FindDifferences())];
        }
        ComeHome();
        Tell(name, differences);
    }

    private List<string> FindDifferences() => ScreenContent.Compare("open", Describe(_game), "fresh", Describe(_fresh!));

    /// <summary>Windows remember their last tab until the game is closed, which is meant so.</summary>
    private void ChooseSameTabs()
    {
        foreach (var (open, fresh) in FindTabs(_game).Zip(FindTabs(_fresh!)).ToList())
        {
            using var _ = _fresh!.Host.Enter();
            fresh.Open = open.Open;
        }
    }

    private static List<TabBar> FindTabs(PressedGame game)
    {
        using var _ = game.Host.Enter();
        return [.. (App.ScreenManager?.Top?.Windows ?? []).SelectMany(static window => window.GetAllBelow<TabBar>())];
    }

    /// <summary>Describes the player's belongings and the current window, or the home screen.</summary>
    private static List<string> Describe(PressedGame game)
    {
        using var _ = game.Host.Enter();
        var lines = new List<string>(Holdings.Of(App.UserProfile!).Split('\n'));
        if (App.ScreenManager is not { Count: > 1, Top: { } top })
        {
            foreach (var root in Host.Current.Scenes.Open.SelectMany(static scene => scene.Roots).ToList())
                ScreenContent.Add(root, lines, IsLeftOut);
        }
        else
        {
            foreach (var window in top.Windows)
                ScreenContent.Add(window.Object, lines, IsLeftOut);
        }
        return lines;
    }

    /// <summary>Skips what may differ: the rotating lists of events and of the best players, messages, the ping, the opened letter, and the
    /// numbers at the chat's tabs, since all messages in the public rooms count as unread after each start.</summary>
    private static bool IsLeftOut(Widget widget) => widget is ScrollViewGuideWindow or TopPlayersBarWindow or GenericMessage
        or LetterSheet or Label { Text: [.., ' ', 'm', 's'] } || (widget is AlertBadge && widget.GetAbove<WordTabs>() != null);

    private List<(string Name, Action Open)> Choose(int count)
    {
        var all = MenuWindows.All.ToArray();
        _random.Shuffle(all);
        return [.. all.Take(count)];
    }

    private void Act()
    {
        switch (_random.Next(100))
        {
            case < 12:
                App.ScreenManager!.StartBattle.NextBattle(takesAdvice: false);
                Rest();
                break;
            case < 22:
                Wait(TimeSpan.FromMinutes(_random.Next(1, 100)));
                break;
            case < 27:
                Wait(_game.Time.GetUtcNow().Date.AddDays(1).AddMinutes(1) - _game.Time.GetUtcNow().DateTime);
                break;
            default:
                if (_random.Next(8) == 0)
                {
                    Do("lose an answer");
                    _game.LoseNextAnswer();
                }
                TryWindow();
                break;
        }
    }

    private void Wait(TimeSpan time)
    {
        Do($"wait {time:hh\\:mm}");
        // Long frames, since nothing is to be seen meanwhile.
        Pass(time.TotalSeconds, 2);
        Rest();
    }

    /// <summary>Opens a window, and presses some of its buttons, often those that cost something.</summary>
    private void TryWindow()
    {
        var (name, open) = Choose(1)[0];
        Do(name);
        open();
        Rest();
        for (var presses = _random.Next(1, 7); presses > 0 && App.ScreenManager is { Count: > 1, Top: { } top }; presses--)
        {
            var buttons = top.Windows.SelectMany(static window => window.GetAllBelow<Button>()).Distinct()
                .Where(static button => button is { ActiveInScene: true, Placement.IsInteractable: true } and not CloseButton).ToList();
            var main = buttons.FindAll(static button => button is PriceButton or MainButton || button.GetAbove<PopUpBuilder>() != null);
            if (main.Count > 0 && _random.Next(2) == 0)
                buttons = main;
            if (buttons.Count == 0)
                return;
            var pressed = buttons[_random.Next(buttons.Count)];
            Do($"'{string.Join(' ', pressed.GetAllBelow<Label>().Where(static label => label.ActiveInScene).Select(static label => label.Text).Take(2))}'");
            pressed.Click();
            Rest();
            WatchFilm();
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
        Pass(HouseFilm.Length);
        film.Object.Destroy();
        Rest();
    }

    /// <summary>Ends the battle into which the player is going, soon after its start.</summary>
    private void EndBattle()
    {
        Count("battles");
        Do("a battle");
        PassUntil(static () => App.NetworkManager.LocalController != null, "No battle starts");
        Pass(_random.Next(1, 20));
        foreach (var room in _game.Rooms!.Running)
            room.Host.Post(() => room.Host.Scenes.Find<GameStatus>()?.EndGame(_random.Next(2)));
        PassUntil(static () => Host.Current.Scenes.Find<MachResultScreen>() is { Continue: not null }, "No results come");
        Host.Current.Scenes.Find<MachResultScreen>()!.Continue!();
        Host.Current.Scenes.Find<BattleResultsWindow>()!.Continue!();
        PassUntil(() => IsAtHome(_game), "The menus don't come after a battle");
    }

    /// <summary>Waits until all games have reached the home screen and nothing more opens there.</summary>
    private void Arrive()
    {
        PassUntil(() => Games.All(IsAtHome), "The game doesn't start");
        ComeHome();
    }

    /// <summary>Closes all windows, also those that open by themselves.</summary>
    private void ComeHome()
    {
        const double Step = 0.25;
        Rest();
        var left = 400;
        for (var quiet = 0.0; quiet < QuietTime; quiet = Games.Count(TryClose) == 0 ? quiet + Step : 0)
        {
            if (left-- == 0)
                throw new Stuck($"A window can't be closed: {string.Join(", ", Games.Select(DescribeTop))}");
            Pass(Step);
        }
    }

    private static string DescribeTop(PressedGame game)
    {
        using var _ = game.Host.Enter();
        return string.Join(", ", App.ScreenManager?.Top?.Windows.Select(static window => window.Name) ?? []);
    }

    /// <summary>Closes the top window; returns false when there is only the home screen.</summary>
    private static bool TryClose(PressedGame game)
    {
        using var _ = game.Host.Enter();
        if (App.ScreenManager is not { } menus)
            return true;
        if (menus.Take<ChestOpeningView>() is { ActiveInScene: true, Dismissing: false } opening)
            opening.CloseView();
        else if (menus.Count > 1)
            menus.Back();
        else
            return false;
        return true;
    }

    private static bool IsAtHome(PressedGame game)
    {
        using var _ = game.Host.Enter();
        return Host.Current.Scenes.Find<GarageHome>() != null && !App.ScreenOverlay.IsFading() && !App.Instance.ChangingScene;
    }

    /// <summary>Waits until all requests are answered and no scene loads any more.</summary>
    private void Rest()
    {
        const double Step = 0.25;
        for (var (quiet, left) = (0.0, 400); quiet < 1 && left > 0; left--)
        {
            Pass(Step);
            quiet = Games.All(IsResting) ? quiet + Step : 0;
        }
    }

    private static bool IsResting(PressedGame game)
    {
        using var _ = game.Host.Enter();
        return App.IsMetagameConnected && !App.GetMetagameHandlerClient().IsWaiting && !App.Instance.ChangingScene
            && !App.ScreenOverlay.IsFading();
    }

    private void Pass(double seconds, double frame = FrameTime)
    {
        for (; seconds > 0; seconds -= frame)
        {
            _game.Frame(frame);
            _fresh?.Step();
        }
    }

    private void PassUntil(Func<bool> isThere, string otherwise)
    {
        for (var left = 4000; !isThere(); left--)
        {
            if (left == 0)
                throw new Stuck(otherwise);
            _game.Host.WaitForWork(TimeSpan.FromMilliseconds(2));
            Pass(FrameTime);
        }
    }

    private void Do(string what) => _deeds.Add(what);

    private void Count(string what) => _counts[what] = _counts.GetValueOrDefault(what) + 1;

    /// <summary>Prints differences, each kind once per process.</summary>
    private void Tell(string where, List<string> differences)
    {
        var news = differences.FindAll(line => _told.Add($"{where}: {Numbers.Replace(line, "")}"));
        if (news.Count == 0)
            return;
        Count("findings");
        Console.WriteLine($"""
            seed {_seed}: FOUND at {_game.Time.GetUtcNow():MM-dd HH:mm:ss} in {where}
                after {string.Join("; ", _deeds.Take(1).Concat(_deeds.Skip(1).TakeLast(14)))}
                {string.Join("\n    ", news.Take(16))}
            """);
    }

    /// <summary>The evening can't go on.</summary>
    private sealed class Stuck(string message) : Exception(message);
}
