namespace Duskroll.Players.Records;

public static class Helper
{
    /// <summary>Creates a text from translations that the server sent; null when there are none.</summary>
    public static LocalizationKey? CreateLocalizationKey(string? name, Dictionary<string, string>? translations) =>
        translations is not { Count: > 0 }
            ? null
            : new LocalizationKey(
                string.IsNullOrEmpty(name) ? nameof(LocalizationKey) : name,
                translations.Select(translation => new LocalizationKey.LanguageValuePair(translation.Key, translation.Value)));
}
