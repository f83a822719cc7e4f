/*
 * Collects the names that the game's sources request in literal strings, one pattern for each
 * kind, and fails with those that no type, video placement or content file bears.
 */
using System.Text.RegularExpressions;
using Duskroll.LocalServer.Content;
using Duskroll.Ui;

namespace Duskroll.Tests;

/// <summary>Windows, pictures and sounds that the code requests by name exist. A missing one would fail silently.</summary>
public sealed class NamesTests
{
    /// <summary>
    /// Each pattern must capture the name in its first group. Names that are put together at run
    /// time aren't found.
    /// </summary>
    [Theory]
    [InlineData(@"\bTake\(""(\w+)""\)", "window")]
    [InlineData(@"\bIcons\.Get\(""([\w-]+)""", "pictures/icons")]
    [InlineData(@"\bnew(?: Picture)?\(""([a-z-]+/[\w-]+)""\)", "pictures")]
    [InlineData(@"\bPlay(?:Sound)?\(""([a-z-]+)""", "sounds")]
    [InlineData(@"\bVideoOffer\.Find\(""([\w ]+)""", "place for a video")]
    public void EverythingThatIsAskedForByNameIsThere(string request, string kind)
    {
        var names = GameSources.Files.SelectMany(file => Regex.Matches(File.ReadAllText(file), request))
            .Select(static match => match.Groups[1].Value).ToHashSet();
        // A pattern that matches nothing would otherwise pass, as an empty set lacks no names.
        Assert.NotEmpty(names);
        Assert.Equal([], names.Except(kind switch
        {
            "window" => typeof(ScreenManager).Assembly.GetTypes().Select(static type => type.Name),
            "place for a video" => GameContent.Read().AdsPlacements.Select(static placement => placement.Name),
            _ => ListFiles(ContentFolder.Find(kind)!),
        }));
    }

    /// <summary>
    /// Gives names as the code writes them: "icons/coin.png" below the folder becomes "icons/coin",
    /// with forward slashes on each platform.
    /// </summary>
    private static IEnumerable<string> ListFiles(string folder) => Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories)
        .Select(file => Path.ChangeExtension(Path.GetRelativePath(folder, file), null).Replace(Path.DirectorySeparatorChar, '/'));
}
