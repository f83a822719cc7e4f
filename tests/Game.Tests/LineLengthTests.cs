/*
 * Reads max_line_length from the .editorconfig in the folder above the content, and fails with the
 * path and text of each longer line in the C# files of src, tests and tools.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Duskroll.Tests;

public sealed partial class LineLengthTests
{
    /// <summary>No analyser checks <c>max_line_length</c>. Raw strings are exempt, since a line break would change their text.</summary>
    [Fact]
    public void LinesAreNoLongerThanTheEditorconfigAllows()
    {
        var root = Path.GetFullPath(Path.Combine(ContentFolder.Find("")!, ".."));
        var longest = int.Parse(
            MaxLength().Match(File.ReadAllText(Path.Combine(root, ".editorconfig"))).Groups[1].Value, CultureInfo.InvariantCulture);
        var files = new[] { "src", "tests", "tools" }.SelectMany(
            folder => Directory.EnumerateFiles(Path.Combine(root, folder), "*.cs", SearchOption.AllDirectories));
        // TrimEnd drops trailing blanks and the carriage return of Windows line ends, so neither
        // counts.
        Assert.Equal([], files.SelectMany(
            file => RawString().Replace(File.ReadAllText(file), "").Split('\n').Where(line => line.TrimEnd().Length > longest)
                .Select(line => $"{Path.GetRelativePath(root, file)}: {line.Trim()}")));
    }

    [GeneratedRegex(@"max_line_length = (\d+)")]
    private static partial Regex MaxLength();

    /// <summary>
    /// The back reference closes a match with as many quotes as opened it, and Singleline lets it
    /// span lines.
    /// </summary>
    [GeneratedRegex(@"(""{3,}).*?\1", RegexOptions.Singleline)]
    private static partial Regex RawString();
}
