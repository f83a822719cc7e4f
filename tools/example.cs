#:project ../src/Engine/Engine.csproj

// Checks the examples in docs/window.md and docs/card.md: applies them step by step to a copy of the last commit, as a reader would, and
// runs ./check there. Usage: dotnet run tools/example.cs [FOLDER]. With a folder, the copy is created there and kept.

using System.Diagnostics;
using System.Text.RegularExpressions;

var copy = Path.GetFullPath(args.FirstOrDefault() ?? Path.Combine(Path.GetTempPath(), $"example-{Environment.ProcessId}"));
if (Run(".", "git", "clone", "-q", ".", copy) != 0)
    return 1;
try
{
    foreach (var page in new[] { "window.md", "card.md" })
        Type(File.ReadAllText(Path.Combine(copy, "docs", page)));
    // A relative path would lead to the original: .NET looks for it in the current folder.
    return Run(copy, Path.Combine(copy, "check"));
}
finally
{
    if (args.Length == 0)
        Directory.Delete(copy, true);
}

void Type(string page)
{
    // Each code block belongs to the last file named before it. Sections after the last step are skipped.
    page = page.Split("\n## ")[0];
    var blocks = Regex.Matches(page, @"```(?:csharp|json|svg)\n(.*?)```", RegexOptions.Singleline);
    foreach (Match block in blocks)
        Put(FileOf(block), block.Groups[1].Value);
    var names = Regex.Match(page, @"^\| \| (.*) \|$", RegexOptions.Multiline).Groups[1].Value.Split(" | ").Select(name => name.Trim('`'))
        .ToList();
    foreach (Match row in Regex.Matches(page, @"^\| ([a-z]{2}(?:-[A-Z]{2})?) \| (.*) \|$", RegexOptions.Multiline))
    {
        var file = FileOf(blocks[0]).Replace("/en/", $"/{row.Groups[1].Value}/", StringComparison.Ordinal);
        Put(file, string.Concat(names.Zip(row.Groups[2].Value.Split(" | "), (name, text) => $"  \"{name}\": \"{text}\",\n")));
    }

    string FileOf(Match block) => Regex.Matches(page[..block.Index], @"`([\w/.-]+/[\w.-]+\.(?:cs|json|svg))`")[^1].Groups[1].Value;
}

void Put(string file, string lines)
{
    var path = Path.Combine(copy, file);
    Console.WriteLine($"{file}: {lines.Count(letter => letter == '\n')} lines");
    if (Regex.IsMatch(lines, @"^(using |[{<])"))
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, lines);
        return;
    }
    var text = File.ReadAllText(path);
    // An item of a list goes after the last similar one.
    if (Regex.Match(lines, @"^ *\w*\(""").Value is { Length: > 0 } entry)
    {
        File.WriteAllText(path, text.Insert(text.IndexOf('\n', text.LastIndexOf($"\n{entry}", StringComparison.Ordinal) + 1) + 1, lines));
        return;
    }
    // Texts and records can go anywhere; members go to the end of the type at their indentation.
    var depth = lines.Length - lines.TrimStart(' ').Length;
    var place = file.EndsWith(".json", StringComparison.Ordinal)
        ? text.IndexOf('\n') + 1
        : text.IndexOf($"\n{new string(' ', depth - 4)}}}\n", StringComparison.Ordinal) + 1;
    File.WriteAllText(path, text.Insert(place, file.EndsWith(".json", StringComparison.Ordinal) ? lines : "\n" + lines));
}

static int Run(string folder, string command, params string[] arguments)
{
    using var process = Process.Start(new ProcessStartInfo(command, arguments) { WorkingDirectory = folder })!;
    process.WaitForExit();
    return process.ExitCode;
}
