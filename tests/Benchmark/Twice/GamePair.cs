using Duskroll.Benchmark.Presses;
using Duskroll.Crates.Windows;
using Duskroll.Home;
using Duskroll.Server;
using Duskroll.Ui;

namespace Duskroll.Benchmark.Twice;

/// <summary>An open game, and from time to time a second one that starts on a copy of its files. Both run on the same clock.</summary>
internal sealed class GamePair(PressedGame open, ulong seed) : IDisposable
{
    private const double FrameTime = 1 / 20.0;

    /// <summary>Seconds between two looks at what the games are doing.</summary>
    private const double Step = 0.25;

    /// <summary>Seconds without a new window after which none will open by itself.</summary>
    private const double QuietTime = 5;

    public PressedGame Open => open;

    /// <summary>The second game; null when it is closed.</summary>
    public PressedGame? Fresh { get; private set; }

    public IEnumerable<PressedGame> All => Fresh == null ? [open] : [open, Fresh];

    public void Start()
    {
        open.Start("en", seed);
        Arrive();
    }

    /// <summary>Starts the second game. Until it is closed, nobody else writes in the chat.</summary>
    public void StartFresh()
    {
        open.IsChatQuiet = true;
        Fresh = new(open);
        // In the language that the player has chosen.
        Fresh.Start(language: "", seed);
        Arrive();
        Fresh.IsChatQuiet = true;
    }

    public void CloseFresh()
    {
        Fresh?.Dispose();
        Fresh = null;
        open.IsChatQuiet = false;
    }

    public void Dispose()
    {
        Fresh?.Dispose();
        open.Dispose();
    }

    /// <summary>Closes all windows, also those that open by themselves.</summary>
    public void ComeHome()
    {
        Rest();
        var left = 400;
        for (var quiet = 0.0; quiet < QuietTime; quiet = All.Count(TryClose) == 0 ? quiet + Step : 0)
        {
            if (left-- == 0)
                throw new StuckException($"A window can't be closed: {string.Join(", ", All.Select(DescribeTop))}");
            Pass(Step);
        }
    }

    /// <summary>Waits until all requests are answered and no scene loads any more.</summary>
    public void Rest()
    {
        for (var (quiet, left) = (0.0, 400); quiet < 1 && left > 0; left--)
        {
            Pass(Step);
            quiet = All.All(IsResting) ? quiet + Step : 0;
        }
    }

    public void Pass(double seconds, double frame = FrameTime)
    {
        for (; seconds > 0; seconds -= frame)
        {
            open.Frame(frame);
            Fresh?.Step();
        }
    }

    public void PassUntil(Func<bool> isThere, string otherwise)
    {
        for (var left = 4000; !isThere(); left--)
        {
            if (left == 0)
                throw new StuckException(otherwise);
            open.Host.WaitForWork(TimeSpan.FromMilliseconds(2));
            Pass(FrameTime);
        }
    }

    /// <summary>Waits until all games have reached the home screen, and nothing more opens there.</summary>
    public void Arrive()
    {
        PassUntil(() => All.All(IsAtHome), "The home screen doesn't come");
        ComeHome();
    }

    private static bool IsAtHome(PressedGame game)
    {
        using var _ = game.Host.Enter();
        return Host.Current.Scenes.Find<GarageHome>() != null && !App.ScreenOverlay.IsFading() && !App.Instance.ChangingScene;
    }

    private static bool IsResting(PressedGame game)
    {
        using var _ = game.Host.Enter();
        return App.IsMetagameConnected && !App.GetMetagameHandlerClient().IsWaiting && !App.Instance.ChangingScene
            && !App.ScreenOverlay.IsFading();
    }

    /// <summary>Closes the current window; returns false on the home screen.</summary>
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

    private static string DescribeTop(PressedGame game)
    {
        using var _ = game.Host.Enter();
        return string.Join(", ", App.ScreenManager?.Top?.Windows.Select(static window => window.Name) ?? [$"{App.State}"]);
    }

    /// <summary>The games can't go on.</summary>
    public sealed class StuckException(string message) : Exception(message);
}
