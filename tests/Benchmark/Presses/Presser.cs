/*
 * Plays one simulated session that a seed determines: the constructor draws a language, a kind of
 * account and a starting time, then Play alternates Act and Check until the presses or the real
 * time run out. Act hands over to Fight or Press, which draw a number, post input events to
 * Devices and let Pass run frames so that the game handles them. Decisions share one Random, so an
 * added, removed or reordered draw changes everything that a seed does afterwards. Helpers that
 * touch controls or App rely on the Host.Enter scope that Act or Start holds. A Stuck exception
 * ends the session early.
 */
using Duskroll.Battle.Entry;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Battle.View.Hud;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Home;
using Duskroll.LocalServer.Accounts;
using Duskroll.Tests.Accounts;
using Duskroll.Ui;

namespace Duskroll.Benchmark.Presses;

/// <summary>A simulated player who presses random controls, preferably those that were pressed least. Regularly returns to the home screen,
/// where all invariants are checked.</summary>
internal sealed partial class Presser : IDisposable
{
    /// <summary>
    /// Seconds of game time in a normal frame, so twenty frames make a second.
    /// </summary>
    private const double FrameTime = 1 / 20.0;

    /// <summary>
    /// Real time between two looks of the watchdog. A hang that begins just after one look is only
    /// reported at the second look after it, so after almost four minutes.
    /// </summary>
    private static readonly TimeSpan _longestFrame = TimeSpan.FromMinutes(2);
    /// <summary>
    /// Real time that must pass, in addition to the limit in game time, before PassUntil gives up.
    /// </summary>
    private static readonly TimeSpan _longestAnswer = TimeSpan.FromSeconds(100);

    /// <summary>Number of presses after which another player starts.</summary>
    private const int LongestPlay = 2500;

    private const int PressesBetweenVisits = 60;

    /// <summary>
    /// A repeated entry is drawn more often: "en" has two chances in ten.
    /// </summary>
    private static readonly string[] _languages = ["en", "en", "de", "fr", "es", "pt-BR", "ru", "zh-CN", "zh-TW", "ar"];

    /// <summary>
    /// The index is the kind that the constructor and Prepare compare with numbers, so reordering
    /// the names would mislabel the accounts.
    /// </summary>
    private static readonly string[] _kinds = ["new", "level 1", "level 5", "veteran", "poor veteran"];

    private static readonly Key[] _steps = [Key.Tab, Key.Tab, Key.Left, Key.Right, Key.Up, Key.Down];

    /// <summary>
    /// Texts that careless handling would spoil: nothing at all, format placeholders, markup,
    /// quotes, several scripts, emoji, a number too large for an int, and 300 wide letters.
    /// </summary>
    private static readonly string[] _words =
        ["Robin", "hello there", "", "x", "{1} {9}", "<b>bold", "%s '; --", "ÄÖÜ ñ ß", "坦克", "دبابة", "🙂🙂", "7", "-1", "99999999999",
            new('W', 300)];

    /// <summary>
    /// Three of the eighteen entries are W, so one draw in six drives forward.
    /// </summary>
    private static readonly Key[] _driving =
        [Key.W, Key.W, Key.W, Key.A, Key.S, Key.D, Key.Up, Key.Left, Key.Space, Key.LeftShift, Key.Q, Key.E, Key.F, Key.T, Key.Tab,
            Key.Digit1, Key.Digit2, Key.Digit3];

    /// <summary>Number of presses by control, for all players of this process.</summary>
    private static readonly Dictionary<string, int> _pressed = [];

    private readonly int _seed;
    private readonly DateTime _end;
    /// <summary>
    /// Source of the session's decisions; a finding can only be repeated from its seed while the
    /// draws keep their order.
    /// </summary>
    private readonly Random _random;
    private readonly PressedGame _game;
    private readonly string _language;
    /// <summary>
    /// The latest actions, oldest first, from which Watch prints the last eight.
    /// </summary>
    private readonly List<string> _deeds = [];
    private readonly SortedDictionary<string, long> _counts;
    /// <summary>
    /// Time played at the watchdog's previous look; if it is still the same at the next, no frame
    /// has ended in between.
    /// </summary>
    private TimeSpan _watched;
    /// <summary>
    /// Reading of the unscaled clock after which Fight may leave the current battle.
    /// </summary>
    private double _leavesBattle;
    /// <summary>
    /// Whether the previous Act saw a battle, so that one is counted when it begins and not at each
    /// press.
    /// </summary>
    private bool _wasInBattle;
    private bool _isClockWrong;

    public Presser(int seed, DateTime end, SortedDictionary<string, long> counts)
    {
        (_seed, _end, _random, _counts) = (seed, end, new Random(seed), counts);
        _language = _languages[_random.Next(_languages.Length)];
        var kind = _random.Next(_kinds.Length);
        // One of 365 × 24 × 60 = 525,600 starting minutes. The id is derived from the seed, so
        // that a repeated run gets the same one; kind 0 passes the empty id instead.
        _game = new(
            new DateTimeOffset(2026, 1, 1, 0, 0, 0, TimeSpan.Zero).AddMinutes(_random.Next(365 * 24 * 60)),
            kind == 0 ? UniqueId.Empty : UniqueId.GenerateName(UniqueId.NamespaceOID, $"{seed}"));
        _game.Kept(player => Prepare(player, kind));
        Do($"{_language}, {_kinds[kind]}, {_game.Time.GetUtcNow():MM-dd HH:mm}");
        Listen();
    }

    private Host Host => _game.Host;

    private Devices Devices => Host.Get<Devices>();

    /// <summary>
    /// False during a scene change, as is IsInBattle, so both can be false at once. The pattern
    /// also rules out a null ScreenManager, which Press relies on when it starts a battle.
    /// </summary>
    private bool IsInMenus => App.State == App.AppState.Menus && !App.Instance.ChangingScene && App.ScreenManager is { Count: > 0 };

    private bool IsInBattle => App.State == App.AppState.Battle && !App.Instance.ChangingScene;

    public void Play()
    {
        // Watchdog for frames that never end.
        using var watch = new System.Threading.Timer(_ => Watch(), null, _longestFrame, _longestFrame);
        try
        {
            Start();
            for (var presses = 1; presses < LongestPlay && DateTime.UtcNow < _end; presses++)
            {
                Count("presses");
                // An earlier action may have quit the game, and the remaining presses need a
                // running one.
                if (Host.IsQuitting)
                    Start();
                Act();
                Check();
                // The draw for Repeat only happens if ComeHome succeeded, so its result also
                // affects the later course of a seed.
                if (presses % PressesBetweenVisits == 0 && ComeHome() && _random.Next(3) == 0)
                    Repeat();
            }
        }
        catch (Stuck stuck)
        {
            // The exception has already left the scope in which it was thrown, so the host must be
            // entered again before telling.
            using var _ = Host.Enter();
            Tell(stuck.Message);
        }
        // Also reached after Stuck, so that an aborted session still contributes its totals.
        _counts["players"] = 1;
        _counts["minutes of the game"] = (long)_game.Played.TotalMinutes;
    }

    public void Dispose()
    {
        _game.Dispose();
        StopListening();
    }

    private static void Prepare(Player player, int kind)
    {
        // Kinds 3 and 4 both become veterans. Only then does kind 4 get its small balances, so
        // that they replace the veteran's.
        if (kind >= 3)
            Veteran.Become(player);
        if (kind == 4)
            (player.User.softCurrency, player.User.hardCurrency) = (30, 2);
        player.User.finishedTutorial = true;
        // Kind 2 gets 30 battles, the others a single one.
        for (var battles = kind == 2 ? 30 : 1; battles > 0; battles--)
            player.AddBattle();
        if (kind == 2)
            player.User.softCurrency += 3000;
    }

    /// <summary>Ends the process when the game's thread hangs, since nothing else could detect that.</summary>
    private void Watch()
    {
        // Runs on a timer thread, as the game's own thread may never return.
        if (_game.Played == _watched)
        {
            Console.WriteLine($"seed {_seed}: FOUND The game hangs after {string.Join("; ", _deeds.TakeLast(8))}");
            // A hung thread can't be made to go on, so the whole process ends, with a code other
            // than zero.
            Environment.Exit(2);
        }
        _watched = _game.Played;
    }

    private void Start()
    {
        Do("start the game");
        Count("starts");
        // Each start gets another seed for the game, but it comes from the session's Random and is
        // thus repeatable.
        _game.Start(_language, (ulong)_random.Next());
        using var _ = Host.Enter();
        PassUntil(() => IsInMenus || IsInBattle, 120, "The game doesn't start");
    }

    private void Act()
    {
        using (Host.Enter())
        {
            // Only true at the first Act of a battle.
            if (IsInBattle && !_wasInBattle)
            {
                Count("battles");
                Do("a battle begins");
                // One battle in three may last 1000 seconds before the player thinks of leaving;
                // the others get 0 to 99.
                _leavesBattle = Host.Clock.UnscaledTime + (_random.Next(3) == 0 ? 1000 : _random.Next(100));
            }
            _wasInBattle = IsInBattle;
            Interfere();
        }
        // Interfere may have ended the game; Play starts it again in the next round.
        if (Host.IsQuitting)
            return;
        // The game may have been restarted meanwhile.
        using var _ = Host.Enter();
        if (IsInBattle)
            Fight();
        else
            Press();
    }

    private void Fight()
    {
        var hud = Host.Scenes.Find<GameHud>();
        // Once the time has come, each call leaves with a chance of one in ten, so the battle ends
        // at an irregular moment.
        if (hud != null && Host.Clock.UnscaledTime > _leavesBattle && _random.Next(10) == 0)
        {
            Do("leave the battle");
            hud.LeaveGame();
            Pass(0.5);
            if (_random.Next(2) == 0)
                FightAgain();
            return;
        }
        // Seven draws in ten drive and shoot; if no control can be reached, the guard fails and a
        // 0 does so too.
        switch (_random.Next(10))
        {
            case 0 when FindControls() is { Count: > 0 } controls:
                Click(controls[_random.Next(controls.Count)]);
                break;
            case 1:
                PressKey(Key.Escape);
                break;
            case 2:
                ClickAt(new(_random.Next(1280), _random.Next(720)));
                break;
            default:
                var key = _driving[_random.Next(_driving.Length)];
                Devices.Post(InputEvent.KeyDown(key));
                Devices.Post(InputEvent.MousePush(new(_random.Next(-200, 200), _random.Next(-20, 20))));
                Devices.Post(InputEvent.MouseDown(Devices.MousePosition));
                // Key and mouse button stay down for 0.1 to 4.1 seconds. Both are released below
                // even if the game quits meanwhile, so that nothing remains held.
                Pass(0.1 + (_random.NextDouble() * 4));
                Devices.Post(InputEvent.MouseUp(Devices.MousePosition));
                Devices.Post(InputEvent.KeyUp(key));
                break;
        }
        Pass(0.1);
    }

    private void Press()
    {
        var controls = FindControls();
        var control = Choose(controls);
        // The limits are cumulative thousandths, and a failed guard passes its draws on to the
        // next case that fits. Without controls, 0 to 729 all press Escape; outside the menus, 980
        // loses the server if it is connected and otherwise restarts the game. From 990, nothing
        // is pressed and only time passes.
        switch (_random.Next(1000))
        {
            case < 550 when control != null:
                Click(control);
                break;
            case < 620 when control != null:
                Click(control);
                // Pressed without checking again whether the control can be reached, since the
                // first press may have changed the screen.
                Click(control, "again");
                break;
            case < 660 when controls.OfType<InputField>().ToList() is { Count: > 0 } fields:
                Write(fields[_random.Next(fields.Count)]);
                break;
            case < 730:
                PressKey(Key.Escape);
                break;
            case < 800:
                // Counts down to zero inclusive, so one to six keys move the focus before the
                // confirming one.
                for (var steps = _random.Next(6); steps >= 0; steps--)
                    PressKey(_steps[_random.Next(_steps.Length)]);
                PressKey(_random.Next(4) == 0 ? Key.Space : Key.Enter);
                break;
            case < 850:
                Devices.Post(InputEvent.MouseWheel(SomePoint(), new(0, _random.Next(-5, 6))));
                Do("turn the wheel");
                break;
            case < 890:
                Drag(SomePoint(), SomePoint());
                break;
            case < 940:
                ClickAt(SomePoint());
                break;
            case < 970:
                Do("wait some seconds");
                Pass(_random.Next(15));
                break;
            case < 976:
                Do("wait some minutes");
                // Long frames keep this affordable: 599 seconds take about 1,800 frames instead of
                // 12,000.
                Pass(_random.Next(600), 1 / 3.0);
                break;
            case < 980:
                Sleep();
                break;
            case < 984 when IsInMenus:
                Do("go into a battle");
                App.ScreenManager!.StartBattle.NextBattle(takesAdvice: false);
                break;
            case < 988 when _game.IsConnected:
                LoseServer();
                break;
            case < 990:
                Start();
                // Skips the closing Pass: Start has already run frames until the game was ready,
                // and the scope held by Act dates from before the restart.
                return;
        }
        // Sometimes the next press follows before anything has happened.
        Pass(_random.Next(4) == 0 ? FrameTime : _random.NextDouble() * 1.2);
    }

    /// <summary>Suspends the machine for hours or days.</summary>
    private void Sleep()
    {
        var hours = _random.Next(1, 60);
        Do($"sleep for {hours} hours");
        // The clock jumps while the host is paused, so the game meets all these hours at once in
        // its first frame afterwards.
        Host.SetPaused(true);
        _game.Time.Advance(TimeSpan.FromHours(hours));
        Host.SetPaused(false);
        Pass(5);
    }

    private void LoseServer()
    {
        Do("the server goes");
        Count("lost connections");
        _game.Disconnect();
        // Up to 29 actions without a server, which Play counts as one press. The connection
        // returns even if the game quits meanwhile, so that the next start finds it.
        for (var presses = _random.Next(30); presses > 0 && !Host.IsQuitting; presses--)
        {
            if (IsInBattle)
                Fight();
            else if (Choose(FindControls()) is { } control)
                Click(control);
            Pass(_random.NextDouble() * 3);
        }
        Do("the server is back");
        _game.Connect();
    }

    private Control? Choose(List<Control> controls)
    {
        if (controls.Count == 0)
            return null;
        // The random fraction stays below one, so it only decides between equal counts: 0, 0 and 3
        // may become 0.7, 0.2 and 3.5, and the second wins. Controls with the same description
        // share a count.
        return _random.Next(2) == 0
            ? controls[_random.Next(controls.Count)]
            : controls.MinBy(control => _pressed.GetValueOrDefault(Describe(control)) + _random.NextDouble());
    }

    /// <summary>Chooses by kind first: otherwise, a button below two hundred flags would hardly ever be pressed.</summary>
    private Control? ChooseKind(List<Control> controls)
    {
        // With 200 flags and one button, the button is drawn half of the time instead of once in
        // 201.
        var kinds = controls.GroupBy(static control => control.GetType()).ToList();
        return kinds.Count == 0 ? null : Choose([.. kinds[_random.Next(kinds.Count)]]);
    }

    /// <summary>All controls that the pointer can reach.</summary>
    private List<Control> FindControls()
    {
        var display = Host.Get<Display>();
        // The topmost object at the control's centre must belong to it, which excludes controls
        // behind a window or outside the display.
        return Host.Scenes.FindAll<Control>().FindAll(control => control.Placement.IsInteractable
            && display.GetTop(control.Placement.GetBounds().Centre)?.IsWithin(control.Object) == true);
    }

    private Vector2 SomePoint() => new(_random.Next(1280), _random.Next(720));

    private void Write(InputField field)
    {
        // The field needs the focus before text is typed.
        Click(field);
        var word = _words[_random.Next(_words.Length)];
        Do($"write {word}");
        Devices.Post(InputEvent.Typed(word));
        Pass(FrameTime);
        if (_random.Next(3) > 0)
            PressKey(Key.Enter);
    }

    private void Click(Control control, string how = "")
    {
        // Described before the press, which may destroy the control.
        var name = Describe(control);
        _pressed[name] = _pressed.GetValueOrDefault(name) + 1;
        Do($"press {name} {how}");
        ClickAt(control.Placement.GetBounds().Centre, isTold: false);
    }

    private void ClickAt(Vector2 at, bool isTold = true)
    {
        if (isTold)
            Do($"press at {at}");
        Devices.Post(InputEvent.MouseMove(at));
        Devices.Post(InputEvent.MouseDown(at));
        // Half of the clicks go down and up within the same frame, the others a frame apart.
        if (_random.Next(2) == 0)
            Pass(FrameTime);
        Devices.Post(InputEvent.MouseUp(at));
        Pass(FrameTime);
    }

    private void Drag(Vector2 from, Vector2 to)
    {
        Do($"drag from {from} to {to}");
        Devices.Post(InputEvent.MouseDown(from));
        for (var step = 1; step <= 4; step++)
        {
            Pass(FrameTime);
            // Moves by quarters: from (0, 0) to (400, 200), the first stop is (100, 50). The float
            // divisor avoids an integer division, which would give 0 until the last step.
            Devices.Post(InputEvent.MouseMove(Vector2.Lerp(from, to, step / 4f)));
        }
        Devices.Post(InputEvent.MouseUp(to));
    }

    private void PressKey(Key key)
    {
        Do($"key {key}");
        Devices.Post(InputEvent.KeyDown(key));
        Devices.Post(InputEvent.KeyUp(key));
        Pass(FrameTime);
    }

    private void Pass(double seconds, double frame = FrameTime)
    {
        // Runs at least one frame, even for 0 seconds, and rounds up to whole frames: 0.12 seconds
        // take three. Stops early if the game quits, so callers can't assume that it still runs.
        do
        {
            _game.Frame(frame);
            seconds -= frame;
        }
        while (seconds > 0 && !Host.IsQuitting);
    }

    /// <summary>Runs frames until the condition is true. On a busy machine, the servers also need real time.</summary>
    private void PassUntil(Func<bool> isThere, double longest, string otherwise)
    {
        var start = TimeProvider.System.GetTimestamp();
        for (var passed = 0.0; !Host.IsQuitting && !isThere(); passed += FrameTime)
        {
            // Both limits must be exceeded: simulated seconds may fly by before a server has had
            // time to answer. If the game quits, the method returns although the condition is
            // false.
            if (passed > longest && TimeProvider.System.GetElapsedTime(start) > _longestAnswer)
                throw new Stuck($"{otherwise}: {DescribeState()}");
            Host.WaitForWork(TimeSpan.FromMilliseconds(passed > 10 ? 20 : 2));
            Pass(FrameTime);
        }
    }

    private void Do(string what)
    {
        // Recorded before the action takes place, so that a hang is reported with its cause. At
        // 201 entries, the oldest 100 are dropped.
        _deeds.Add(what);
        _sinceAlike.Add(what);
        if (_deeds.Count > 200)
            _deeds.RemoveRange(0, 100);
    }

    private void Count(string what) => _counts[what] = _counts.GetValueOrDefault(what) + 1;

    /// <summary>The run can't continue.</summary>
    private sealed class Stuck(string message) : Exception(message);
}
