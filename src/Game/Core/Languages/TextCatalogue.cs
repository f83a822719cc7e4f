using System.Text.Json;

namespace Duskroll.Core.Languages;

/// <summary>Loads localized texts from content/texts: a folder for each language, with a JSON file for each part of the game that maps
/// names to texts. Comments are for translators. A text in <c>garage.json</c> named <c>upgrade</c> has the id <c>garage.upgrade</c>.
/// Straight apostrophes are replaced by typographic ones.</summary>
public sealed class TextCatalogue
{
    private static readonly JsonDocumentOptions _lenient = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    private readonly Dictionary<string, List<LocalizationKey.LanguageValuePair>> _texts = [];

    /// <summary>Loads the texts of the game's content.</summary>
    public TextCatalogue() : this(ContentFolder.Find("texts"))
    {
    }

    public TextCatalogue(string? folder)
    {
        if (folder != null)
            AddFolder(folder);
    }

    /// <summary>Available languages, the base language first.</summary>
    public List<string> Languages { get; } = [];

    /// <summary>Translations of a text, the base language first; empty for an unknown id.</summary>
    public IReadOnlyList<LocalizationKey.LanguageValuePair> this[string id] => _texts.TryGetValue(id, out var found) ? found : [];

    public void Add(string language, string part, string json)
    {
        if (!Languages.Contains(language))
            Languages.Add(language);
        using var document = JsonDocument.Parse(json, _lenient);
        foreach (var text in document.RootElement.EnumerateObject())
        {
            var id = $"{part}.{text.Name}";
            if (!_texts.TryGetValue(id, out var translations))
                _texts[id] = translations = [];
            translations.Add(new(language, (text.Value.GetString() ?? "").Replace('\'', '’')));
        }
    }

    /// <summary>Reads the base language first, so that it is the first translation of every text.</summary>
    private void AddFolder(string folder)
    {
        var languages = Directory.GetDirectories(folder).Select(f => Path.GetFileName(f)).Order(StringComparer.Ordinal);
        foreach (var language in languages.OrderBy(l => l != LocalizationData.DefaultBaseLanguage))
        {
            foreach (var file in Directory.GetFiles(Path.Combine(folder, language), "*.json").Order(StringComparer.Ordinal))
                AddFile(language, file);
        }
    }

    /// <summary>Reads a file. One that is invalid is skipped and logged.</summary>
    private void AddFile(string language, string file)
    {
        try
        {
            Add(language, Path.GetFileNameWithoutExtension(file), File.ReadAllText(file));
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            Log.Error($"Reading the texts {language}/{Path.GetFileName(file)} failed: {e.Message}");
        }
    }
}
