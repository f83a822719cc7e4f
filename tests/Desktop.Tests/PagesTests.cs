/*
 * Checks the gallery's pages by drawing them and by comparing their names with the docs, the
 * windows and the game data. The drawing tests run on the shared window's thread, and `Names`
 * feeds one of them with page names, which several processes can share out. The other tests only
 * look up pages and read files, and need no window.
 */
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Duskroll.Core;
using Duskroll.Gallery;

namespace Duskroll.Desktop.Tests;

[Collection(WindowCollection.Name)]
public sealed partial class PagesTests(WindowThread thread)
{
    /// <summary>All pages, or one process's share of them: "2/4" is the second of four.</summary>
    public static TheoryData<string> Names
    {
        get
        {
            // Without the variable, "1/1" takes all pages. "2/4" keeps those with i % 4 == 1:
            // pages 1, 5, 9 and so on, counted from 0.
            var share = (Environment.GetEnvironmentVariable("GALLERY_SHARE") ?? "1/1").Split('/').Select(int.Parse).ToArray();
            return [.. Pages.All.Where((_, i) => i % share[1] == share[0] - 1).Select(page => page.Name)];
        }
    }

    [WindowTheory]
    [MemberData(nameof(Names))]
    public void ShowsSomethingAndLogsNoError(string name)
    {
        var complaints = new List<string>();
        // The event is static, so the listener has to be removed in any case, or it would go on
        // collecting during later tests.
        Log.Written += Listen;
        try
        {
            thread.Do(window =>
            {
                using var show = new Show(window) { Quality = 1 };
                var picture = show.Take(Pages.Find(name)!);
                Assert.Equal((1280, 720), (picture.Width, picture.Height));
                // Counts the pixels by colour, taking four bytes as one number. More than 500 of
                // the 921,600 must differ from the most frequent colour.
                var colors = Enumerable.Range(0, picture.Width * picture.Height).CountBy(i => BitConverter.ToInt32(picture.Pixels, i * 4));
                Assert.True(picture.Width * picture.Height - colors.Max(c => c.Value) > 500, "The picture is empty");
            });
        }
        finally
        {
            Log.Written -= Listen;
        }
        Assert.True(complaints.Count == 0, string.Join('\n', complaints));

        void Listen(Log.Level level, string text)
        {
            if (level > Log.Level.Info)
                complaints.Add(text);
        }
    }

    /// <summary>Pages that the documentation mentions must exist.</summary>
    [Fact]
    public void TheGalleryHasThePagesThatTheDocsOpen()
    {
        var root = Path.Combine(ContentFolder.Find("")!, "..");
        var named = Directory.GetFiles(Path.Combine(root, "docs"), "*.md")
            .Append(Path.Combine(root, "README.md")).Append(Path.Combine(root, "content", "README.md"))
            .SelectMany(static file => Opened().Matches(File.ReadAllText(file)).Select(static match => match.Groups[1].Value))
            // Without pages that the reader creates.
            .Where(static name => !name.StartsWith("Tip", StringComparison.Ordinal) && name != "cards/second-wind"
                && !name.Contains("NAME", StringComparison.Ordinal)).ToList();
        // Guards the next check, which would pass on an empty list if the pattern no longer
        // matched the docs.
        Assert.NotEmpty(named);
        Assert.Equal([], named.Where(static name => Pages.Find(name) == null));
    }

    /// <summary>Many windows have pages with other names, some besides one with their own.</summary>
    [Fact]
    public void EachWindowIsFoundByItsName()
    {
        foreach (var page in Pages.All.Where(static page => page.Window != null))
        {
            var (name, found) = (page.Window!.Name, Pages.Find(page.Window.Name));
            Assert.Equal(page.Window, found?.Window);
            // Several pages may show the window, but if one is named windows/ and the window's
            // name, that one must be found.
            Assert.True(page == found || page.Name != $"windows/{name}", $"{name} opens {found!.Name}");
        }
    }

    /// <summary>Each card and each skill that players can choose needs a gallery page. The shield that follows every respawn isn't chosen,
    /// and needs none.</summary>
    [Fact]
    public void PlaysEachCardAndSkill()
    {
        var data = ContentFolder.Find("data")!;
        var cards = Directory.GetFiles(Path.Combine(data, "cards")).SelectMany(Read).Where(card => card.Key != "Respawn Shield");
        var skills = Read(Path.Combine(data, "skills.json")).Where(skill => skill.Value!["loreDescription"] != null);
        // Names are matched by their end, without regard to case: a card "Second Wind" would be
        // found on the page cards/second-wind.
        Assert.All(
            cards.Concat(skills),
            thing => Assert.Contains(
                Pages.All, page => page.Name.EndsWith(thing.Key.Replace(' ', '-'), StringComparison.OrdinalIgnoreCase)));

        static IEnumerable<KeyValuePair<string, JsonNode?>> Read(string file) => JsonNode.Parse(File.ReadAllText(file))!.AsObject();
    }

    [WindowTheory]
    [InlineData("scenes/battlefield")]
    [InlineData("benchmark/widgets")]
    public void OnceWarmDrawingAllocatesNothing(string name) => thread.Do(window =>
    {
        using var show = new Show(window) { Quality = 0 };
        var time = new ManualTime();
        show.Open(Pages.Find(name)!, time);
        Draw(120);
        // Counts for this thread alone, on which the frames run too. The frame number 150 = 120 +
        // 30 proves below that they really ran.
        var before = GC.GetAllocatedBytesForCurrentThread();
        Draw(30);
        Assert.Equal((0, 150), (GC.GetAllocatedBytesForCurrentThread() - before, show.Host!.Clock.Frame));

        void Draw(int frames)
        {
            for (; frames > 0; frames--)
            {
                time.Advance(1 / 60.0);
                show.Loop!.RunFrame();
            }
        }
    });

    /// <summary>
    /// Captures the page after the dashes and an optional mode: "tests/Gallery -- --shot
    /// cards/second-wind" gives "cards/second-wind".
    /// </summary>
    [GeneratedRegex(@"tests/Gallery (?:run )?-- (?:--(?:shot|tight|film) )?([\w/-]+)")]
    private static partial Regex Opened();
}
