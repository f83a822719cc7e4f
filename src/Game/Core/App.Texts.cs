using System.Globalization;
using Duskroll.Engine.Storage;
using Duskroll.Engine.Text;

namespace Duskroll.Core;

public sealed partial class App
{
    /// <summary>Preference that holds the language chosen by the player.</summary>
    public const string ChosenLanguageKey = "LocalizationLanguageString";

    private readonly LocalizedTextsCommon _commonLocalizedTexts = new();

    public static LocalizedTextsCommon CommonLocalizedTexts => Instance._commonLocalizedTexts;

    /// <summary>Sets the language that the player has chosen, or otherwise the one that fits the device best.</summary>
    public static void SetUpLocalizationLanguage()
    {
        LocalizationManager.LanguageChanged += ApplyLanguage;
        var languages = LocalizationData.Data.Languages;
        var suitable = languages.FirstOrDefault(l => l.Contains($"{Region.Locale}-{Region.Id}"))
            ?? languages.FirstOrDefault(l => l.Contains(Region.Locale))
            ?? LocalizationData.DefaultBaseLanguage;
        // The chosen language may have been removed since.
        var chosen = Host.Current.Get<Preferences>().GetText(ChosenLanguageKey);
        LocalizationManager.SetPreferredLanguage(languages.Contains(chosen) ? chosen : suitable);
        ApplyLanguage();
    }

    /// <summary>Culture that formats numbers and dates in a language. Arabic texts use Western digits, so they get Western separators,
    /// which don't reverse the numbers. English dates follow the player's country: 25/12 in Britain, 12/25 in America.</summary>
    private static CultureInfo GetCulture(string language)
    {
        var culture = CultureInfo.GetCultureInfo(language);
        if (language == "en" && Region.Id.Length > 0)
        {
            culture = (CultureInfo)culture.Clone();
            culture.DateTimeFormat = GetEnglishOf(Region.Id).DateTimeFormat;
        }
        if (!culture.TextInfo.IsRightToLeft)
            return culture;
        culture = (CultureInfo)culture.Clone();
        culture.NumberFormat = CultureInfo.GetCultureInfo("en-US").NumberFormat;
        culture.DateTimeFormat.DateSeparator = "/";
        culture.DateTimeFormat.ShortDatePattern = "dd/MM/yyyy";
        return culture;
    }

    /// <summary>Falls back to British English, whose formats most countries share.</summary>
    private static CultureInfo GetEnglishOf(string region)
    {
        try
        {
            return CultureInfo.GetCultureInfo($"en-{region}", predefinedOnly: true);
        }
        catch (CultureNotFoundException)
        {
            return CultureInfo.GetCultureInfo("en-GB");
        }
    }

    /// <summary>Sets the culture, the fonts and the time units of the current language.</summary>
    private static void ApplyLanguage()
    {
        var language = LocalizationManager.CurrentLanguage;
        Host.Current.Culture = GetCulture(language);
        Host.Current.Get<Fonts>().Language = language;
        Utils.SetupTimeLocalization(Texts.Day, Texts.Hour, Texts.Minute, Texts.Second);
    }
}
