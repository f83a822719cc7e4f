using System.Globalization;
using Duskroll.Core.Languages;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Storage;
using Duskroll.LocalServer.Accounts;
using Duskroll.Server;
using Duskroll.Shell;

namespace Duskroll.Gallery;

/// <summary>Finds texts that don't fit, overlap, or have unfilled placeholders, without drawing: opens each page in one language after the
/// other, in English also in windows of all shapes.</summary>
public sealed class Fitting
{
    /// <summary>Seconds per frame. Only the final state counts, so a few frames suffice.</summary>
    private const double Step = 0.2;

    private static readonly (int Width, int Height) _usual = (1280, 720);
    private static readonly (int Width, int Height)[] _otherShapes = [(1024, 768), (1280, 800), (1560, 720), (2560, 1080)];

    private Fitting()
    {
    }

    /// <summary>Returns a line for each text that is cut off, covered, too small to read, or unfinished, except those that players write.
    /// Also returns the page's log warnings, and its window when that isn't shown: then texts may be missing.</summary>
    public static IEnumerable<string> FindTight(GalleryPage page, IEnumerable<string>? languages = null)
    {
        var time = new ManualTime();
        using var host = new Host(time);
        using var _ = host.Enter();
        host.Get<Display>().Resize(_usual.Width, _usual.Height);
        host.Get<Preferences>().Set(App.ChosenLanguageKey, "en");
        GameRun.Prepare(host);
        // Windows open without the home screen behind them, whose texts would be reported for each.
        host.Put(new Fitting());
        host.Scenes.Register(page.Name, page.Make);
        var found = new List<string>();
        host.Logged += (level, text) =>
        {
            if (level > Log.Level.Info)
                found.Add(text);
        };
        foreach (var (i, language) in (languages ?? LocalizationData.Data.Languages).Index())
        {
            LocalizationManager.SetPreferredLanguage(language);
            host.Scenes.Load(page.Name);
            Pass(page.ShotAfter);
            if (i == 0 && page.Window is { } window && !host.Scenes.FindAll<Component>().Exists(window.IsInstanceOfType))
                found.Add($"{window.Name} isn't shown");
            Note(language);
            if (language != "en")
                continue;
            foreach (var (width, height) in _otherShapes)
            {
                // Only the layout follows: otherwise an animation would go on, and each shape show another moment of it.
                host.Get<Display>().Resize(width, height);
                Settle();
                Note($"{width}x{height}");
            }
            host.Get<Display>().Resize(_usual.Width, _usual.Height);
        }
        return found;

        void Pass(double seconds)
        {
            for (var passed = 0.0; passed < seconds + Step; passed += Step)
            {
                time.Advance(Step);
                host.Step();
                if (host.Has<AccountServer>())
                    Settle();
            }
        }

        // Runs frames that take next to none of the page's time, until the server has answered: an answer may lead to the next request.
        void Settle()
        {
            var client = App.GetMetagameHandlerClient();
            for (var (quiet, left) = (0, 100); quiet < 3 && left > 0; left--)
            {
                time.Advance(0.001);
                host.Step();
                quiet = client.IsAwaitingServer ? 0 : quiet + 1;
            }
        }

        void Note(string where) => found.AddRange(host.Scenes.FindAll<Label>().Where(static label => IsTight(label) || HasGap(label))
            .Select(Describe).Concat(Overlaps.Find(host)).Distinct().Select(text => $"{where} {text}"));
    }

    /// <summary>True when the text still contains a placeholder.</summary>
    private static bool HasGap(Label label) => label is { ActiveInScene: true, HasMarkup: true } && label.ShownText.Contains('{');

    private static bool IsTight(Label label) =>
        label is { ActiveInScene: true, HasMarkup: true, Text.Length: > 0 }
            && (!label.Fits || (label.Shrinkage < 1 && label.Style.Size * label.Shrinkage < Look.MinTextSize - 0.1f));

    private static string Describe(Label label) =>
        string.Create(
            CultureInfo.InvariantCulture,
            $"{label.Style.Size * label.Shrinkage:0.#}{(label.Fits ? "" : " (cut)")} of {label.Style.Size:0}: {label.ShownText}");
}
