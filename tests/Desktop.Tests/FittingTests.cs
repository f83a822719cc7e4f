using System.Collections.Concurrent;
using System.Threading.Tasks;
using Duskroll.Gallery;

namespace Duskroll.Desktop.Tests;

/// <summary>Runs without a display, since nothing is drawn.</summary>
public sealed class FittingTests
{
    /// <summary>Pages without texts, and battles that take long and only show texts of other pages.</summary>
    private static readonly string[] _others =
    [
        "ammo", "battle", "behaviours", "benchmark", "cameras", "cards", "drawing", "maps", "models", "photos", "range", "scenes", "skills",
    ];

    /// <summary>In all languages and window shapes, each text must fit into its place and be visible. To fix one, enlarge the place, allow
    /// a second line or use a shorter text; for one page, run: tests/Gallery --tight PAGE --language LANGUAGE.</summary>
    [Fact]
    public void EachTextCanBeReadInEachLanguage()
    {
        var tight = new ConcurrentBag<string>();
        Parallel.ForEach(
            Pages.All.Where(static page => !_others.Contains(page.Name.Split('/')[0])),
            new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) },
            page =>
            {
                foreach (var text in Fitting.FindTight(page))
                    tight.Add($"{page.Name}: {text}");
            });
        Assert.True(tight.IsEmpty, string.Join('\n', tight.Order()));
    }
}
