namespace Duskroll.Players.Records;

public static class Helper
{
    /// <summary>A text that the server brought in several languages, or nothing when it brought none.</summary>
    public static LocalizationKey? CreateLocalizationKey(string? name, Dictionary<string, string>? translations) =>
        translations is not { Count: > 0 }
            ? null
            : new LocalizationKey(
                string.IsNullOrEmpty(name) ? nameof(LocalizationKey) : name,
                translations.Select(translation => new LocalizationKey.LanguageValuePair(translation.Key, translation.Value)));
}
