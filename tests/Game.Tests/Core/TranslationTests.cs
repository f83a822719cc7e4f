/*
 * Compares the text files of each language with those of the default language, and does the same
 * for the lines of the simulated players. Read turns the folder of a language into a dictionary
 * from "file.name" to text. Regular expressions then take the placeholders from the texts, so that
 * missing, surplus and altered ones show.
 */
using System.Text.RegularExpressions;

namespace Duskroll.Tests.Core;

/// <summary>All languages have the same texts as the default one, with the same placeholders.</summary>
public sealed partial class TranslationTests
{
    [Fact]
    public void EachTextIsThereInEachLanguageWithWhatIsPutIntoIt()
    {
        var folder = ContentFolder.Find("texts")!;
        var texts = Directory.GetDirectories(folder).ToDictionary(static path => Path.GetFileName(path), Read);
        // Collects all mistakes, so that one run lists them together instead of stopping at the
        // first.
        var wrong = new List<string>();
        foreach (var (language, own) in texts.Where(static language => language.Key != LocalizationData.DefaultBaseLanguage))
        {
            foreach (var (id, text) in texts[LocalizationData.DefaultBaseLanguage])
            {
                // A translation must show each plain number of the default text and may not use a
                // place that the default lacks. If the default has {0} and a plural form chosen by
                // 1, a translation may leave out 1, but it may neither leave out {0} nor add 2.
                if (!own.TryGetValue(id, out var translated))
                    wrong.Add($"{language} lacks {id}: {text}");
                else if (!PlacesOf(translated).IsSupersetOf(NumbersOf(text)) || !PlacesOf(text).IsSupersetOf(PlacesOf(translated)))
                    wrong.Add($"{language} {id} has other places than \"{text}\": {translated}");
            }
            // The other direction: texts that only the translation has.
            wrong.AddRange(
                own.Keys.Except(texts[LocalizationData.DefaultBaseLanguage].Keys).Select(id => $"{language} has {id}, which nobody says"));
        }
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }

    /// <summary>The simulated players of a chat have the same number of lines in each language.</summary>
    [Fact]
    public void PeopleTalkInAllLanguages()
    {
        var told = Directory.GetDirectories(ContentFolder.Find("texts")!).Select(Path.GetFileName).ToDictionary(
            static language => language!,
            static language => Json.Parse(File.ReadAllText(Path.Combine(ContentFolder.Find("server")!, "gossip", $"{language}.json")))!
                .AsObject());
        foreach (var (language, own) in told)
        {
            foreach (var (subject, lines) in told[LocalizationData.DefaultBaseLanguage].Where(static subject => subject.Key != "countries"))
            {
                var said = own[subject]!.AsArray().Select(static line => (string)line!).ToList();
                // Besides having the same count, the lines on a subject must all differ within a
                // language.
                Assert.True(
                    said.Count == lines!.AsArray().Count && said.Distinct().Count() == said.Count,
                    $"{language} has {said.Count} lines about {subject}");
                // Only {map} and {tank} are known here. Once they are removed, a brace or angle
                // bracket that is left points to a misspelt or unknown placeholder: "{Map}" would
                // leave "{".
                Assert.All(said, static line => Assert.Equal("", Odd().Match(line.Replace("{map}", "").Replace("{tank}", "")).Value));
                // The length is measured with the placeholders still in the line, not with the
                // names that replace them.
                Assert.All(said, static line => Assert.InRange(line.Length, 2, 125));
            }
        }
    }

    private static Dictionary<string, string> Read(string folder)
    {
        var texts = new TextCatalogue(null);
        var found = new Dictionary<string, string>();
        foreach (var file in Directory.GetFiles(folder, "*.json"))
        {
            var part = Path.GetFileNameWithoutExtension(file);
            var json = File.ReadAllText(file);
            // The names are taken from the raw file, but the text from the catalogue, so the part
            // has to be added before it is looked up below.
            texts.Add("", part, json);
            // With duplicate names in a file, editing the first text would change nothing.
            foreach (var name in Name().Matches(json).Select(static match => match.Groups[1].Value))
                Assert.True(
                    found.TryAdd($"{part}.{name}", texts[$"{part}.{name}"][0].Text),
                    $"{Path.GetFileName(folder)}/{part} has {name} twice");
        }
        return found;
    }

    /// <summary>The placeholders whose value is shown. A language without plural forms needs no others.</summary>
    private static HashSet<string> NumbersOf(string text) => [.. Number().Matches(text).Select(static match => match.Groups[1].Value)];

    /// <summary>All placeholders, also those that only select a plural form.</summary>
    private static HashSet<string> PlacesOf(string text) => [.. Place().Matches(text).Select(static match => match.Groups[1].Value)];

    /// <summary>
    /// Finds a name only at the start of a line, so the files need one entry per line. Working on
    /// the raw text keeps duplicates visible.
    /// </summary>
    [GeneratedRegex(@"^\s*""([^""]+)""\s*:", RegexOptions.Multiline)]
    private static partial Regex Name();

    [GeneratedRegex(@"[{}<>]")]
    private static partial Regex Odd();

    /// <summary>
    /// Matches a digit directly followed by the closing brace, as in {0}.
    /// </summary>
    [GeneratedRegex(@"\{(\d)\}")]
    private static partial Regex Number();

    /// <summary>
    /// Does not ask for the closing brace, so it also finds a digit that is followed by plural
    /// forms.
    /// </summary>
    [GeneratedRegex(@"\{(\d)")]
    private static partial Regex Place();
}
