/*
 * Reads the game's sources as text and reports each file that names a folder of a higher layer.
 * FloorOf turns a folder into the index of its layer, NameOfNamespace finds the dotted names, and
 * the test compares the layers of both ends.
 */
using System.Text.RegularExpressions;

namespace Duskroll.Tests;

/// <summary>The folders of Game and Client form layers: each may use those beside and below it, but none above.</summary>
public sealed partial class FloorTests
{
    /// <summary>
    /// Runs from the bottom to the top. A name also covers its subfolders and the first match wins,
    /// so "Services.Modules" and "Services.Ads" have to stand in lower layers than "Services",
    /// which would otherwise claim them.
    /// </summary>
    private static readonly string[][] _floors =
    [
        ["Core"],
        ["Services.Modules"],
        ["Data", "Players", "Garage", "Shop", "Crates", "Career", "Events", "Server", "Tracking", "Services.Ads"],
        ["Offers", "Social", "Tutorial", "Services"],
        ["Battle.Sim", "Battle.Net", "Battle.Maps"],
        ["Ui"],
        ["Battle.View", "Battle.Entry"],
        ["Windows", "Home"],
        ["Shell"],
    ];

    [Fact]
    public void NoFolderKnowsAnotherThatLiesAboveIt()
    {
        var known = GameSources.Folders.Where(static name => FloorOf(name) >= 0).ToHashSet();
        var files = GameSources.Files.ToList();
        // Takes a file's name up to its first dot, so the parts of a partial class count as one
        // type. Texts is added for each folder, whether or not a file has that name.
        var types = files.Select(file => $"{GameSources.FolderOf(file)}.{Path.GetFileName(file).Split('.')[0]}")
            .Concat(known.Select(folder => $"{folder}.Texts")).ToHashSet();
        var wrong = new List<string>();
        foreach (var file in files)
        {
            var folder = GameSources.FolderOf(file);
            // Files in folders without a layer aren't checked.
            if (FloorOf(folder) is var own && own < 0)
                continue;
            var text = File.ReadAllText(file);
            // Code below the user interface must not use widgets.
            if (own > 0 && own < FloorOf("Ui") && text.Contains("using Duskroll.Engine.Interface;"))
                wrong.Add($"{folder}/{Path.GetFileName(file)} has widgets");
            foreach (Match name in NameOfNamespace().Matches(text))
            {
                // Takes the longest prefix that is a folder; the rest is a type's name.
                var parts = name.Groups[1].Value.Split('.');
                for (var count = parts.Length; count > 0; count--)
                {
                    if (string.Join('.', parts.Take(count)) is var other && !known.Contains(other))
                        continue;
                    // A name counts if it is a whole folder, or if a type of that folder follows.
                    // In "Shop.Price", Price must be a file in Shop; otherwise it may be a mere
                    // member access.
                    if (FloorOf(other) > own && (count == parts.Length || types.Contains($"{other}.{parts[count]}")))
                        wrong.Add($"{folder}/{Path.GetFileName(file)} knows {other}");
                    break;
                }
            }
        }
        // A file may name the same folder many times but is listed once.
        Assert.True(wrong.Count == 0, string.Join('\n', wrong.Distinct()));
    }

    /// <summary>Index of the folder's layer, from the bottom; -1 if it has none.</summary>
    private static int FloorOf(string folder) =>
        folder.Split('.').Contains("Windows") ? Array.FindIndex(_floors, floor => floor.Contains("Windows"))
        : Array.FindIndex(_floors, floor => floor.Any(name => folder == name || folder.StartsWith(name + ".", StringComparison.Ordinal)));

    /// <summary>
    /// Finds names that start with a listed folder and go on after a dot, with or without the root
    /// namespace. A single word such as "Data" counts only in a using directive, as it could be
    /// anything elsewhere.
    /// </summary>
    [GeneratedRegex(
        @"(?<![\w.])(?:Duskroll\.)?((?:Core|Data|Players|Garage|Shop|Offers|Crates|Career|Events|Fuel|Social|Tutorial|Server|Tracking"
        + @"|Services|Battle|Ui|Home|Shell)(?:\.[A-Z]\w*)+|(?<=using Duskroll\.)\w+)")]
    private static partial Regex NameOfNamespace();
}
