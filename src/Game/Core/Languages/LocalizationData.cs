using System.Globalization;
using Duskroll.Engine.Text;

namespace Duskroll.Core.Languages;

/// <summary>Settings of localization.</summary>
public sealed class LocalizationData
{
    public const string DefaultBaseLanguage = "en";

    /// <summary>Languages that players can choose: each one with texts and with a font for its letters.</summary>
    public IReadOnlyList<string> Languages
    {
        get => field ?? [.. Host.Current.Get<TextCatalogue>().Languages.Where(
            static language => Fonts.CanWrite(CultureInfo.GetCultureInfo(language).NativeName))];
        init;
    }

    // Credentials of a translation service. They belong to the saved settings, but are empty and not used.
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
