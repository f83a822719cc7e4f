namespace Duskroll.Core.Languages;

/// <summary>A text that players read. It is either one of content/texts, known by its id, or made at run time from its
/// translations. The first translation is the base one.</summary>
public sealed class LocalizationKey
{
    private const string MissingTranslationText = "<MISSING LOCALIZATION>";

    private readonly IReadOnlyList<LanguageValuePair>? _translations;

    public LocalizationKey(string id) => Id = id;

    public LocalizationKey(string id, IEnumerable<LanguageValuePair> translations) : this(id) => _translations = [.. translations];

    /// <summary>The file's name, a dot and the text's name in that file: "garage.upgrade".</summary>
    public string Id { get; }

    public IReadOnlyList<LanguageValuePair> Translations => _translations ?? Host.Current.Get<TextCatalogue>()[Id];

    /// <summary>A layout takes a text as it is when it is made; the menus are made anew when the player changes the language.</summary>
    public static implicit operator string(LocalizationKey key) => key.GetLocalized();

    public string GetLocalized(params string[] parameters) => GetLocalizedWithLanguage(LocalizationManager.CurrentLanguage, parameters);

    /// <summary>The Chinese text, by which the game's records name themselves to the outside whatever the player reads.</summary>
    public string GetLocalizedZhs(params string[] parameters) => GetLocalizedWithLanguage("zh-CN", parameters);

    /// <summary>The text in reading order; a text that does not fit the parameters comes unformatted.</summary>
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
