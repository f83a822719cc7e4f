using System.Collections.Concurrent;
using System.Threading.Tasks;
using Duskroll.Gallery;

namespace Duskroll.Desktop.Tests;

/// <summary>Needs no display: nothing is drawn.</summary>
public sealed class FittingTests
{
    /// <summary>Pages that show no texts, or fight for many seconds to show those of other pages.</summary>
    private static readonly string[] _others =
    [
        "ammo", "battle", "behaviours", "benchmark", "cameras", "cards", "drawing", "maps", "models", "photos", "range", "scenes", "skills",
    ];

    /// <summary>In each language, and in windows of all shapes, each text has room where it stands, and nothing lies over it. A longer
    /// place, a second line or a shorter word mends one that hasn't:
    /// tests/Gallery --tight PAGE --language LANGUAGE tells about one page.</summary>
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
