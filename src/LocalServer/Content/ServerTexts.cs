using System.Globalization;
using System.Text.Json.Nodes;
using Duskroll.Core;
using Duskroll.Core.Languages;

namespace Duskroll.LocalServer.Content;

/// <summary>What the servers say by themselves. It stands in content/texts like all that the game says, and is sent in all languages: so
/// everybody reads it in his own, also when he chooses another one tomorrow.</summary>
public static class ServerTexts
{
    private const char Mark = '@';

    private static readonly Lazy<TextCatalogue> _texts = new(static () => new TextCatalogue());

    /// <summary>The base one first.</summary>
    public static IReadOnlyList<string> Languages => _texts.Value.Languages;

    /// <summary>A text by language.</summary>
    public static Dictionary<string, string> Say(string id) => _texts.Value[id] is { Count: > 0 } said
        ? said.ToDictionary(static text => text.Language, static text => text.Text)
        : throw new InvalidDataException($"There is no text {id}");

    /// <summary>A text in one language, or in the base one where that lacks it.</summary>
    public static string Say(string id, string language) =>
        Say(id) is var said && said.TryGetValue(language, out var own) ? own : said[LocalizationData.DefaultBaseLanguage];

    /// <summary>The same text with details in it, which are made for each language.</summary>
    public static Dictionary<string, string> Fill(Dictionary<string, string> text, Func<CultureInfo, object[]> details) =>
        text.ToDictionary(
            static said => said.Key,
            said => Wording.FormatIn(said.Key, said.Value, details(CultureInfo.GetCultureInfo(said.Key))));

    /// <summary>The language of this game that somebody means by what he calls his; none when it has no such one. "de-AT" is
    /// "de".</summary>
    public static string? FindLanguage(string? wanted)
    {
        return Languages.FirstOrDefault(known => known.Equals(wanted, StringComparison.OrdinalIgnoreCase))
            ?? Languages.FirstOrDefault(known => Root(known).Equals(Root(wanted ?? ""), StringComparison.OrdinalIgnoreCase));

        static string Root(string language) => language.Split('-')[0];
    }

    /// <summary>A file of the server's content. Where it says "@news.winter" there is that text in all languages.</summary>
    public static JsonNode? Read(string file) =>
        Replace(
            Json.Parse(File.ReadAllText(file)),
            static text => text.StartsWith(Mark) && text.Contains('.') ? Json.Write(Say(text[1..])) : null);

    /// <summary>A copy, with something else in place of the texts for which there is something.</summary>
    public static JsonNode? Replace(JsonNode? value, Func<string, JsonNode?> find) => value switch
    {
        JsonObject item => new JsonObject(item.Select(member => KeyValuePair.Create(member.Key, Replace(member.Value, find)))),
        JsonArray list => new JsonArray([.. list.Select(item => Replace(item, find))]),
        JsonValue plain when plain.TryGetValue<string>(out var text) && find(text) is { } found => found,
        _ => value?.DeepClone(),
    };
}
