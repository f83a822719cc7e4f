/*
 * Checks rules during the random presses and prints each kind of finding once per process. Errors
 * from the log and from unobserved tasks are queued as they come; Check reports them and tests
 * currencies, labels and windows itself. ComeHome leads back to the home screen, waits until
 * nothing is pending, lets CompareSides compare the game with the account, and then calls Check.
 * Repeat walks one path several times, returns through ComeHome after each walk, and compares
 * object counts. NoteDifference remembers the actions since both sides last matched, which
 * CompareSides adds to its finding.
 */
using System.Collections.Concurrent;
using System.Text.RegularExpressions;
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Hud;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Shell;
using Duskroll.Tests.Accounts;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;
using MQTTnet.Exceptions;

namespace Duskroll.Benchmark.Presses;

// Invariants that are checked during the whole run.
internal sealed partial class Presser
{
    /// <summary>
    /// Kinds already printed. Static, so a later seed that meets the same kind only counts it.
    /// </summary>
    private static readonly HashSet<string> _told = [];

    /// <summary>
    /// Concurrent because unobserved tasks are reported on the finalizer's thread, while Check
    /// empties the queue on the run's own.
    /// </summary>
    private readonly ConcurrentQueue<string> _errors = [];
    private readonly ConcurrentQueue<string> _log = [];

    /// <summary>Actions since the game last showed the same data as the account.</summary>
    private readonly List<string> _sinceAlike = [];
    /// <summary>
    /// Null while both sides match. Otherwise the text from the moment a difference was first
    /// noticed, which later actions don't overwrite.
    /// </summary>
    private string? _differsSince;

    /// <summary>
    /// Matches a placeholder that was never filled, as in "{0} gold", or a "#" with lower-case
    /// letters and a hyphen, as in "#abc-".
    /// </summary>
    [GeneratedRegex(@"\{0|#[a-z]+-")]
    private static partial Regex Unfinished { get; }

    /// <summary>
    /// Both events are static, so they keep this object alive and go on calling it until
    /// StopListening runs.
    /// </summary>
    private void Listen()
    {
        Log.Written += Hear;
        System.Threading.Tasks.TaskScheduler.UnobservedTaskException += HearTask;
    }

    private void StopListening()
    {
        Log.Written -= Hear;
        System.Threading.Tasks.TaskScheduler.UnobservedTaskException -= HearTask;
    }

    private void Hear(Log.Level level, string text)
    {
        // Stamped with the game's manual clock, so times jump when a test moves that clock.
        _log.Enqueue($"{_game.Time.GetUtcNow():dd HH:mm:ss} {text}");
        if (_log.Count > 30)
            _log.TryDequeue(out _);
        // Only queued here: printing also describes the open screens, which is left to Check.
        if (level == Log.Level.Error)
            _errors.Enqueue(text);
    }

    /// <summary>Ignores errors of the chat broker, which never observes its own tasks.</summary>
    private void HearTask(object? sender, System.Threading.Tasks.UnobservedTaskExceptionEventArgs task)
    {
        if (task.Exception.InnerException is not MqttCommunicationException)
            _errors.Enqueue($"Nobody looked at a task: {task.Exception}");
    }

    private void Check()
    {
        using var _ = Host.Enter();
        // Errors are reported at the next check, not when they occur, so the log printed with them
        // may already contain later lines.
        while (_errors.TryDequeue(out var error))
            Tell(error);
        if (App.UserProfile is { } profile && (profile.SoftCurrency < 0 || profile.HardCurrency < 0))
            Tell($"{profile.SoftCurrency} silver, {profile.HardCurrency} gold");
        foreach (var label in Host.Scenes.FindAll<Label>())
        {
            if (Unfinished.IsMatch(label.Text))
                Tell($"'{label.Text}' is to be read in {Describe(label)}");
        }
        NoteDifference();
        if (App.ScreenManager is not { } menus)
            return;
        // Groups by the window object, not by its class or name: two separate windows of one class
        // are allowed, the same one listed twice is not.
        var twice = menus.Screens.SelectMany(static screen => screen.Windows).GroupBy(static window => window).FirstOrDefault(
            static same => same.Count() > 1);
        if (twice != null)
            Tell($"{twice.Key.Name} is open twice");
    }

    /// <summary>Returns to the home screen with the back key. There, the game must show the same data as the account, and nothing may still
    /// be waiting.</summary>
    private bool ComeHome()
    {
        // False isn't a finding. It means that home can't be checked now: the game is quitting,
        // the tutorial isn't done, or a battle began on the way.
        if (Host.IsQuitting)
            return false;
        // Does nothing if the server runs. If it was stopped, the wait below could never see a
        // connection.
        _game.Connect();
        using var _ = Host.Enter();
        Do("come home");
        if (App.UserProfile is not { TutorialDone: true })
            return false;
        PassUntil(
            () =>
            {
                // A battle from an earlier search may only start now.
                if (IsInBattle && !App.ScreenOverlay.IsFading())
                    Host.Scenes.Find<GameHud>()?.LeaveGame();
                return IsInMenus && App.IsMetagameConnected && Host.Get<StatusScreens>().Connecting == 0
                    && !App.Instance.ShowLoadingIndicator && !App.ScreenOverlay.IsFading();
            },
            120,
            "The menus don't come back");
        if (Host.IsQuitting)
            return false;
        var menus = App.ScreenManager!;
        for (var presses = 0; menus.Exists() && (menus.Count > 1 || menus.Top != menus.BootScreen); presses++)
        {
            // Presses 0 to 24 use the back key where it is allowed. From 25 on, controls are
            // clicked, with Escape only if none is found, and after press 70 the run is stuck.
            // Where the back key isn't allowed, controls are clicked from the start.
            if (presses > 70)
                throw new Stuck($"No way leads home from {Describe(menus)}: {DescribeState()}");
            var canGoBack = menus is { CanDismissExternal: true, Top.AllowEscape: true };
            // The second argument leaves the state out of the kind, so the same windows in another
            // state aren't printed again.
            if (presses == 25 && canGoBack)
                Tell($"The back key doesn't lead home from {Describe(menus)}: {DescribeState()}", Describe(menus));
            // Some windows can't be closed with the back key, so their controls are used.
            if ((presses < 25 && canGoBack) || ChooseKind(FindControls()) is not { } control)
                PressKey(Key.Escape);
            else
                Click(control);
            Pass(0.8);
            menus = App.ScreenManager!;
            if (IsInBattle || Host.IsQuitting)
                return false;
        }
        Count("visits at home");
        // An open request could still change either side, so the comparison has to wait for it.
        PassUntil(
            static () => !App.GetMetagameHandlerClient().IsWaiting
                && Host.Current.Scenes.FindAll<WaitButton>().TrueForAll(b => !b.IsWaiting),
            30,
            "Something is waited for without end");
        // Comes before Check, so that errors logged during the comparison are reported in this
        // visit, too.
        CompareSides();
        Check();
        // A closing window may keep the focus for a moment.
        var (focus, display) = (Host.Get<Focus>(), Host.Get<Display>());
        // Only a control entirely outside counts: on a display 1280 wide, one that starts at 1300
        // is reported, but one that starts at 1270 and sticks out is not.
        if (focus.Control is { } focused && focus.IsAt(focused) && focused.Placement.GetBounds() is var place
            && (place.X > display.Width || place.Y > display.Height || place.Right < 0 || place.Top < 0))
            Tell($"The keyboard is at {Describe(focused)}, which can't be seen");
        return true;
    }

    /// <summary>Repeats the same path from home and back several times, and checks for memory leaks.</summary>
    private void Repeat()
    {
        // Rounds 0 to 2 warm up and aren't counted. Then 4 counts in a row without a new window
        // class are needed, at best from rounds 3 to 6. After 15 rounds the test ends without a
        // result.
        const int First = 3, Counts = 4, Most = 15;
        using var _ = Host.Enter();
        var way = new List<string>();
        var (counts, windows) = (new List<Census>(), new HashSet<Type>());
        for (var time = 0; counts.Count < Counts; time++)
        {
            if (time == Most)
                return;
            for (var step = 0; step < 3; step++)
            {
                var controls = FindControls().FindAll(static control => control is not InputField);
                // Round 0 chooses the path at random. Later rounds find each control by its
                // description, since the widgets may have been created anew.
                var control = time == 0 ? Choose(controls) : controls.Find(control => step < way.Count && Describe(control) == way[step]);
                // A missing control only shortens the walk; the round still counts.
                if (control == null)
                    break;
                if (time == 0)
                    way.Add(Describe(control));
                Click(control);
                Pass(1);
            }
            if (IsInBattle || !ComeHome())
                return;
            Pass(2);
            if (time < First)
                continue;
            // Windows are cached when they are first created, so the comparison starts again.
            if (Host.Scenes.FindAll<Window>(inactive: true).Count(window => windows.Add(window.GetType())) > 0)
                counts.Clear();
            // After a restart this is the first count of the new series. If round 5 shows a new
            // window class, the counts of rounds 3 and 4 are dropped and the series runs from 5 to
            // 8.
            counts.Add(new Census(Host));
        }
        Count("ways gone again and again");
        // Only reports what grows by the same number each time; other growth, such as new missions, is irregular.
        var grown = counts[^1].Counts.Keys.Where(kind => counts.Zip(
            counts.Skip(1), (before, after) => after.Counts.GetValueOrDefault(kind) - before.Counts.GetValueOrDefault(kind))
            .Distinct().ToList() is [> 0]).ToList();
        // Counts of 7, 9, 11, 13 differ by 2 each time and are kept. 7, 9, 9, 11 differ by 2, 0, 2
        // and are not.
        if (grown.Count == 0)
            return;
        var told = grown.Take(30).Select(
            kind => $"{string.Join(' ', counts.Select(count => count.Counts.GetValueOrDefault(kind)))} {kind}");
        // The previous census is passed so that the chain starts at an object that only the last
        // round added.
        var examples = grown.Take(6).Select(kind => $"\n        {counts[^1].Explain(kind, counts[^2])}");
        Tell($"Each time something is left behind: {string.Join(", ", told)}{string.Concat(examples)}", $"left behind: {grown[0]}");
    }

    private void CompareSides()
    {
        // A difference may pass once answers arrive, so it is only reported if it outlasts up to
        // 20 tries.
        for (var tries = 0; tries < 20 && FindDifference() != null; tries++)
        {
            // An answer also updates what has changed with time.
            if (tries == 0)
                App.GetMetagameHandlerClient().SyncPacksStates();
            Pass(0.5);
            PassUntil(
                static () => App.IsMetagameConnected && Host.Current.Get<StatusScreens>().Connecting == 0
                    && !App.GetMetagameHandlerClient().IsWaiting,
                60,
                "The server doesn't answer");
        }
        // Rewards in a window that has just opened are only added when the player claims them.
        if (App.ScreenManager is not { Count: 1 } || FindDifference() is not { } difference)
            return;
        // The kind ends at the first colon, so findings that differ only after it are printed
        // once.
        Tell($"{difference}, {_differsSince}", $"sides differ: {difference.Split(':')[0]}");
        // Fetches the account's state again, so that this difference isn't found anew on later
        // visits.
        App.ResyncServer();
        Pass(5);
    }

    /// <summary>Records the player's last actions when game and account begin to differ.</summary>
    private void NoteDifference()
    {
        // While an answer is on its way, the account may already be ahead of the game, so a
        // difference would mean nothing.
        if (!IsInMenus || !App.IsMetagameConnected || App.GetMetagameHandlerClient().IsWaiting)
            return;
        if (FindDifference() != null)
            _differsSince ??= $"since \"{string.Join("; ", _sinceAlike.TakeLast(40))}\", when the log said{DescribeLog()}";
        else
        {
            // The list restarts at each match, so it holds only actions that can have caused the
            // next difference.
            _differsSince = null;
            _sinceAlike.Clear();
        }
    }

    /// <summary>Returns how the game's data differs from the account's, or null. Not checked in battles, where the game only gets updates
    /// at the end.</summary>
    private string? FindDifference()
    {
        // Null also means that no comparison is possible, as in battles or while the server is
        // stopped.
        if (!IsInMenus || App.UserProfile is not { } profile || _game.Kept() is not { } kept)
            return null;
        // Both sides become lines of text that are compared in order; the finding names only lines
        // that the other side lacks.
        var (shown, held) = (Holdings.Of(profile).Split('\n'), Holdings.Of(kept).Split('\n'));
        return shown.SequenceEqual(held)
            ? null
            : $"the game shows {string.Join(", ", shown.Except(held))}; the account holds {string.Join(", ", held.Except(shown))}";
    }

    private string DescribeState()
    {
        var screens = Host.Get<StatusScreens>();
        // Ends with what lies at 640, 360, the middle of the 1280 by 720 display, to show what may
        // cover the screen.
        return $"{App.State}, "
            + $"{(App.Instance.ChangingScene ? "on the way elsewhere, " : "")}{(App.Instance.ShowLoadingIndicator ? "loading, " : "")}"
            + $"{(App.ScreenOverlay.IsFading() ? "fading, " : "")}{(App.IsMetagameConnected ? "on" : "off")} line, "
            + $"connecting {screens.Connecting}, "
            + $"{(screens.Maintenance ? "maintenance" : "")}{(screens.Kicked ? "kicked" : "")}{(screens.Banned ? "banned" : "")}"
            + $"{(screens.ConnectionError ? "no server" : "")}, {string.Join(", ", Host.Scenes.Open.Select(static scene => scene.Name))}, "
            + $"battle: {App.NetworkManager.ClientState.Status}, "
            + $"{(App.ScreenManager is { CanDismissExternal: false } ? "held back, " : "")}closing: "
            + string.Join(", ", Host.Scenes.FindAll<Window>(inactive: true).FindAll(static window => window.Dismissing)
                .Select(static window => window.Name))
            + $", waiting: {(App.GetMetagameHandlerClient().IsWaiting ? "for the server " : "")}"
            + string.Join(", ", Host.Scenes.FindAll<WaitButton>().FindAll(static button => button.IsWaiting).Select(Describe))
            + ", in the middle: "
            + string.Join(" over ", Host.Get<Display>().GetUnder(new(640, 360)).Take(4)
                .Select(static item => $"{item.Parent?.Name}/{item.Name}"));
    }

    private static string Describe(ScreenManager menus) =>
        string.Join(" over ", menus.Screens.Select(
            screen => $"{screen.Name}({string.Join(", ", screen.Windows.Select(static window => window.Name))})"));

    private static string Describe(Widget widget)
    {
        // Uses the first label with text. Repeat recognizes controls by this description, so a
        // control whose text changes isn't found again.
        var text = widget.GetAllBelow<Label>().FirstOrDefault(static label => label.Text.Length > 0)?.Text;
        return $"{widget.GetAbove<Window>()?.Name ?? widget.Object.Parent?.Name}/{widget.GetType().Name}"
            + (text == null ? "" : $" \"{text}\"");
    }

    private string DescribeLog() =>
        string.Concat(_log.TakeLast(12).Select(static line => $"\n        {(line.Length > 300 ? line[..300] : line)}"));

    /// <summary>Prints a finding, each kind once per process.</summary>
    private void Tell(string finding, string? kind = null)
    {
        // Counted even if the kind was printed before.
        Count("findings");
        // Digits are removed, so "-5 silver, 10 gold" and "-7 silver, 3 gold" are the same kind.
        if (!_told.Add(Regex.Replace(kind ?? finding, @"\d+|[0-9a-f]{8}-[-0-9a-f]+", "")))
            return;
        // Shows the first deed and the last 14, which keeps long runs readable.
        Console.WriteLine($"""
            seed {_seed}: FOUND {finding}
                after {string.Join("; ", _deeds.Take(1).Concat(_deeds.TakeLast(14)))}
                at {(!App.IsValid ? "no run" : App.ScreenManager is { } menus ? Describe(menus) : App.State.ToString())}
                log:{DescribeLog()}
            """);
    }
}
