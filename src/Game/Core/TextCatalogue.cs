using System.Text.Json;

namespace Duskroll.Core;

/// The texts of content/texts: a folder a language, in it a file for each part of the game, in it name and text. A comment
/// above a text is for the translators. A text of <c>garage.json</c> named <c>upgrade</c> has the id <c>garage.upgrade</c>.
public sealed class TextCatalogue
{
    private static readonly JsonDocumentOptions Lenient = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    private readonly Dictionary<string, List<LocalizationKey.LanguageValuePair>> _texts = [];

    /// The texts of the content.
    public TextCatalogue() : this(ContentFolder.Find("texts"))
    {
    }

    public TextCatalogue(string? folder)
    {
        if (folder != null)
            AddFolder(folder);
    }

    /// The base language first.
    public List<string> Languages { get; } = [];

    /// The translations of a text, the base one first; none for an unknown text.
    public IReadOnlyList<LocalizationKey.LanguageValuePair> this[string id] => _texts.TryGetValue(id, out var found) ? found : [];

    /// Adds a folder of languages; the base language first, so that every text has it as its first translation.
    private void AddFolder(string folder)
    {
        foreach (var language in Directory.GetDirectories(folder).Order(StringComparer.Ordinal).OrderBy(f => Path.GetFileName(f) != LocalizationData.DefaultBaseLanguage))
        {
            foreach (var file in Directory.GetFiles(language, "*.json").Order(StringComparer.Ordinal))
                Add(Path.GetFileName(language), Path.GetFileNameWithoutExtension(file), File.ReadAllText(file));
        }
    }

    public void Add(string language, string part, string json)
    {
        if (!Languages.Contains(language))
            Languages.Add(language);
        using var document = JsonDocument.Parse(json, Lenient);
        foreach (var text in document.RootElement.EnumerateObject())
        {
            var id = $"{part}.{text.Name}";
            if (!_texts.TryGetValue(id, out var translations))
                _texts[id] = translations = [];
            translations.Add(new(language, text.Value.GetString() ?? ""));
        }
    }
}
