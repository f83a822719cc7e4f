using System.Text.RegularExpressions;

namespace Duskroll.Tests;

public sealed partial class DocsTests
{
    /// <summary>Names in the documentation's examples, which the reader is meant to create.</summary>
    private static readonly string[] _made = ["Tip", "SecondWind", "second-wind", "NAME"];

    /// <summary>Files are moved and types renamed: the documentation must follow.</summary>
    [Fact]
    public void WhatTheDocsNameIsThere()
    {
        var root = Path.GetFullPath(Path.Combine(ContentFolder.Find("")!, ".."));
        var files = new[] { "src", "tests", "content", "tools" }.SelectMany(
            folder => Directory.EnumerateFiles(Path.Combine(root, folder), "*", SearchOption.AllDirectories))
            .Select(file => "/" + Path.GetRelativePath(root, file).Replace(Path.DirectorySeparatorChar, '/')).ToList();
        var types = files.Select(file => Path.GetFileName(file).Split('.')[0]).ToHashSet();
        var missing = Directory.GetFiles(Path.Combine(root, "docs"), "*.md")
            .SelectMany(
                page => Named().Matches(File.ReadAllText(page)).Select(match => match.Groups[1].Value)
                    .Where(name => !Array.Exists(_made, name.Contains)))
            .Where(name => name.Contains('.')
                ? !files.Exists(file => file.EndsWith("/" + name, StringComparison.Ordinal))
                : !types.Contains(name));
        Assert.Empty(missing);
    }

    /// <summary>These names keep their spelling mistakes, since files, servers and reports use them.</summary>
    [Fact]
    public void TheCodeSaysTheWordsThatArentThePlayersOwn()
    {
        var page = File.ReadAllText(Path.Combine(ContentFolder.Find("")!, "..", "docs", "words.md"));
        var said = GameSources.Files.SelectMany(file => Word().Matches(File.ReadAllText(file))).Select(match => match.Value).ToHashSet();
        Assert.Equal([], QuotedWord().Matches(page).Select(match => match.Groups[1].Value).Where(name => !said.Contains(name)));
    }

    /// <summary>A path to a file, or a type's name in a table.</summary>
    [GeneratedRegex(@"`((?:[\w-]+/)+[\w.-]+\.(?:cs|json|md)|(?<=\| .*`)[A-Z][a-z]+(?:[A-Z][a-z]+)+)`")]
    private static partial Regex Named();

    [GeneratedRegex(@"\w{4,}")]
    private static partial Regex Word();

    [GeneratedRegex(@"`(\w{4,})`")]
    private static partial Regex QuotedWord();
}
