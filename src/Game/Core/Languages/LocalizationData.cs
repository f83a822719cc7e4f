namespace Duskroll.Core.Languages;

/// The settings of the game's languages.
public sealed class LocalizationData
{
    public const string DefaultBaseLanguage = "en";

    /// Those that the game offers: each that has a folder of texts.
    public IReadOnlyList<string> Languages { get; init; } = Host.Current.Get<TextCatalogue>().Languages;

    // Settings of the service by which translations are managed. The game does not read them and ships them empty.
    public string AppId { get; init; } = "";
    public string OneSkyProjectId { get; init; } = "";
    public string OneSkyApiKey { get; init; } = "";
    public string OneSkyApiSecret { get; init; } = "";

    public static LocalizationData Data => Host.Current.Get<LocalizationData>();
}
