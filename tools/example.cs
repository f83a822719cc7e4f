#:project ../src/Engine/Engine.csproj

// Types the examples of docs/window.md and docs/card.md into a copy of what is committed, as somebody would who follows them line by
// line, and runs ./check there: dotnet run tools/example.cs. With a folder behind it the copy is made there, and stays.

using System.Diagnostics;
using System.Text.RegularExpressions;

var copy = Path.GetFullPath(args.FirstOrDefault() ?? Path.Combine(Path.GetTempPath(), $"example-{Environment.ProcessId}"));
if (Run(".", "git", "clone", "-q", ".", copy) != 0)
    return 1;
try
{
    foreach (var page in new[] { "window.md", "card.md" })
        Type(File.ReadAllText(Path.Combine(copy, "docs", page)));
    return Run(copy, "./check");
}
finally
{
    if (args.Length == 0)
        Directory.Delete(copy, true);
}

void Type(string page)
{
    // Each block belongs into the file that was named last before it. What follows the last step is for other windows.
    page = page.Split("\n## ")[0];
    var blocks = Regex.Matches(page, @"```(?:csharp|json|svg)\n(.*?)```", RegexOptions.Singleline);
    foreach (Match block in blocks)
        Put(FileOf(block), block.Groups[1].Value);
    var names = Regex.Match(page, @"^\| \| (.*) \|$", RegexOptions.Multiline).Groups[1].Value.Split(" | ").Select(name => name.Trim('`')).ToList();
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
    // An entry of a list follows the last one that begins like it.
    if (Regex.Match(lines, @"^ *\w*\(""").Value is { Length: > 0 } entry)
    {
        File.WriteAllText(path, text.Insert(text.IndexOf('\n', text.LastIndexOf($"\n{entry}", StringComparison.Ordinal) + 1) + 1, lines));
        return;
    }
    // Texts and records anywhere, members at the end of what holds those of their depth.
    var depth = lines.Length - lines.TrimStart(' ').Length;
    var place = file.EndsWith(".json", StringComparison.Ordinal) ? text.IndexOf('\n') + 1 : text.IndexOf($"\n{new string(' ', depth - 4)}}}\n", StringComparison.Ordinal) + 1;
    File.WriteAllText(path, text.Insert(place, file.EndsWith(".json", StringComparison.Ordinal) ? lines : "\n" + lines));
}

static int Run(string folder, string command, params string[] arguments)
{
    using var process = Process.Start(new ProcessStartInfo(command, arguments) { WorkingDirectory = folder })!;
    process.WaitForExit();
    return process.ExitCode;
}
