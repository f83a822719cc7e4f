using System.Globalization;
using Duskroll.Engine.Text;

namespace Duskroll.Core.Languages;

/// <summary>The settings of the game's languages.</summary>
public sealed class LocalizationData
{
    public const string DefaultBaseLanguage = "en";

    /// <summary>Those that the game offers: each that has a folder of texts, and letters on this machine.</summary>
    public IReadOnlyList<string> Languages { get => field
        ?? [.. Host.Current.Get<TextCatalogue>().Languages.Where(
            static language => Fonts.CanWrite(CultureInfo.GetCultureInfo(language).NativeName))]; init; }

    // Settings of the service by which translations are managed. The game does not read them and ships them empty.
    [Unused]
    public string AppId { get; init; } = "";
    [Unused]
    public string OneSkyProjectId { get; init; } = "";
    [Unused]
    public string OneSkyApiKey { get; init; } = "";
    [Unused]
    public string OneSkyApiSecret { get; init; } = "";

    public static LocalizationData Data => Host.Current.Get<LocalizationData>();
}
