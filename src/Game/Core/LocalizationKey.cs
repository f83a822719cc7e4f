namespace Duskroll.Core;

/// One text that players read, in every language there is for it. The first translation is the base one.
public sealed class LocalizationKey
{
    public string Id { get; init; } = "";

    public List<LanguageValuePair> Translations { get; init; } = [];

    /// For translators.
    public string Notes { get; init; } = "";

    public string GetLocalized(params string[] parameters) =>
        Translations.Count == 0 ? "<MISSING LOCALIZATION>" : string.Format(Translations[0].Text, parameters);

    public override string ToString() => GetLocalized();

    public sealed record LanguageValuePair(string Language, string Text);
}
