using System.Globalization;
using Duskroll.Engine.Storage;
using Duskroll.Engine.Text;

namespace Duskroll.Core;

public sealed partial class App
{
    /// <summary>The preference that holds the language which the player chose.</summary>
    public const string ChosenLanguageKey = "LocalizationLanguageString";

    private readonly LocalizedTextsCommon _commonLocalizedTexts = new();

    public static LocalizedTextsCommon CommonLocalizedTexts => Instance._commonLocalizedTexts;

    /// <summary>Shows the game in the language that the player chose, or else in the one that suits the device best.</summary>
    public static void SetUpLocalizationLanguage()
    {
        LocalizationManager.LanguageChanged += FollowLanguage;
        var languages = LocalizationData.Data.Languages;
        var suitable = languages.FirstOrDefault(l => l.Contains($"{Region.Locale}-{Region.Id}"))
            ?? languages.FirstOrDefault(l => l.Contains(Region.Locale))
            ?? LocalizationData.DefaultBaseLanguage;
        // A language that is no longer there was chosen in vain.
        var chosen = Host.Current.Get<Preferences>().GetText(ChosenLanguageKey);
        LocalizationManager.SetPreferredLanguage(languages.Contains(chosen) ? chosen : suitable);
        FollowLanguage();
    }

    /// <summary>Arabic players read 1,234.5 and 24/12 as others do: the marks that go with Arabic digits would turn these numbers
    /// round. Days and hours are written as the player's country writes them: 25/12 in Britain, 12/25 in America.</summary>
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

    /// <summary>Where English has no form of its own it is written as in Britain, which most of the world comes closer to.</summary>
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

    /// <summary>Numbers, dates and the shapes of letters are the language's, too.</summary>
    private static void FollowLanguage()
    {
        var language = LocalizationManager.CurrentLanguage;
        Host.Current.Culture = GetCulture(language);
        Host.Current.Get<Fonts>().Language = language;
        Utils.SetupTimeLocalization(Texts.Day, Texts.Hour, Texts.Minute, Texts.Second);
    }
}
