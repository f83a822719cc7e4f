using System.Globalization;
using System.Text.Json.Nodes;
using Duskroll.Core;
using Duskroll.Core.Languages;

namespace Duskroll.LocalServer.Content;

/// <summary>Texts that the servers send to players, from content/texts. They are sent in all languages, so that everybody reads his own,
/// even after changing it.</summary>
public static class ServerTexts
{
    private const char Mark = '@';

    private static readonly Lazy<TextCatalogue> _texts = new(static () => new TextCatalogue());

    /// <summary>All languages, the base language first.</summary>
    public static IReadOnlyList<string> Languages => _texts.Value.Languages;

    /// <summary>Gives a run the servers' texts, so that it doesn't load them again.</summary>
    public static void Open(Host host) => host.Put(_texts.Value);

    /// <summary>A text in all languages.</summary>
    public static Dictionary<string, string> Get(string id) => _texts.Value[id] is { Count: > 0 } said
        ? said.ToDictionary(static text => text.Language, static text => text.Text)
        : throw new InvalidDataException($"There is no text {id}");

    /// <summary>A text in one language, or in the base language when it isn't translated.</summary>
    public static string Get(string id, string language) =>
        Get(id) is var said && said.TryGetValue(language, out var own) ? own : said[LocalizationData.DefaultBaseLanguage];

    /// <summary>Formats a text in all languages, with arguments that are made for each.</summary>
    public static Dictionary<string, string> Format(Dictionary<string, string> text, Func<CultureInfo, object[]> details) =>
        text.ToDictionary(
            static said => said.Key,
            said => Wording.FormatIn(said.Key, said.Value, details(CultureInfo.GetCultureInfo(said.Key))));

    /// <summary>The game's language for a language tag, or null: "de-AT" gives "de".</summary>
    public static string? FindLanguage(string? wanted)
    {
        return Languages.FirstOrDefault(known => known.Equals(wanted, StringComparison.OrdinalIgnoreCase))
            ?? Languages.FirstOrDefault(known => Root(known).Equals(Root(wanted ?? ""), StringComparison.OrdinalIgnoreCase));

        static string Root(string language) => language.Split('-')[0];
    }

    /// <summary>Reads a JSON file of the server's content. A string like "@news.winter" is replaced by that text in all
    /// languages.</summary>
    public static JsonNode? Read(string file) =>
        Replace(
            Json.Parse(File.ReadAllText(file)),
            static text => text.StartsWith(Mark) && text.Contains('.') ? Json.Write(Get(text[1..])) : null);

    /// <summary>Copies a JSON value, and replaces the strings for which <paramref name="find"/> returns something.</summary>
    public static JsonNode? Replace(JsonNode? value, Func<string, JsonNode?> find) => value switch
    {
        JsonObject item => new JsonObject(item.Select(member => KeyValuePair.Create(member.Key, Replace(member.Value, find)))),
        JsonArray list => new JsonArray([.. list.Select(item => Replace(item, find))]),
        JsonValue plain when plain.TryGetValue<string>(out var text) && find(text) is { } found => found,
        _ => value?.DeepClone(),
    };
}
