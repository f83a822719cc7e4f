namespace Duskroll.Core.Languages;

/// <summary>A localized text: either from content/texts, by its id, or created at run time from translations. The first translation is the
/// fallback.</summary>
public sealed class LocalizationKey
{
    private const string MissingTranslationText = "<MISSING LOCALIZATION>";

    private readonly IReadOnlyList<LanguageValuePair>? _translations;

    public LocalizationKey(string id) => Id = id;

    public LocalizationKey(string id, IEnumerable<LanguageValuePair> translations) : this(id) => _translations = [.. translations];

    /// <summary>File name and name of the text, separated by a dot: "garage.upgrade".</summary>
    public string Id { get; }

    public IReadOnlyList<LanguageValuePair> Translations => _translations ?? Host.Current.Get<TextCatalogue>()[Id];

    /// <summary>Converts to the current language. The menus are rebuilt when the player changes it, so layouts can use plain
    /// strings.</summary>
    public static implicit operator string(LocalizationKey key) => key.GetLocalized();

    public string GetLocalized(params string[] parameters) => GetLocalizedWithLanguage(LocalizationManager.CurrentLanguage, parameters);

    /// <summary>Returns the Chinese text. Game data use it as their name in reports, whatever the player's language.</summary>
    public string GetLocalizedZhs(params string[] parameters) => GetLocalizedWithLanguage("zh-CN", parameters);

    /// <summary>Returns the text with its parameters filled in. When they don't fit, the text is returned unformatted.</summary>
    public string GetLocalizedWithLanguage(string language, params string[] parameters)
    {
        var (spoken, words) = Pick(language);
        var text = words.Replace(@"\n", "\n");
        if (parameters is not { Length: > 0 })
            return text;
        try
        {
            return Wording.FormatIn(spoken, text, parameters);
        }
        catch (FormatException)
        {
            return text;
        }
    }

    public override string ToString() => GetLocalized();

    private LanguageValuePair Pick(string language)
    {
        var translations = Translations;
        foreach (var pair in translations)
        {
            if (pair.Language == language)
                return pair;
        }
        return translations.Count > 0 ? translations[0] : new("", MissingTranslationText);
    }

    public readonly record struct LanguageValuePair(string Language, string Text);
}
