/*
 * Checks how texts are chosen, filled in and adapted to the language, and how the language itself
 * is chosen and remembered. The constructor gives the host a small catalogue and a French-speaking
 * Swiss device, and the tests read it through LocalizationKey and LocalizationManager. Tests of
 * grammar and punctuation instead make a key that carries its own translations, so they do not
 * depend on the catalogue or the current language. One test reads a catalogue from files, and
 * another enters a second Host with the same preferences to imitate a later run.
 */
using System.Globalization;
using Duskroll.Core.Unused;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Storage;

namespace Duskroll.Tests.Core;

public sealed class LocalizationTests : RunTest
{
    /// <summary>
    /// The part before the dot is the name given to the catalogue's Add, and the rest is the entry
    /// within it.
    /// </summary>
    private static readonly LocalizationKey _greeting = new("test.greeting");

    public LocalizationTests()
    {
        (Region.Locale, Region.Id) = ("fr", "CH");
        // Made without a folder, so that the texts added below are the only ones.
        var texts = new TextCatalogue(null);
        // The entry holds what a translator's file may hold: a comment and a trailing comma. In a
        // raw string the two backslashes reach the JSON as they are and yield a backslash and an
        // n, which the catalogue has to turn into a line break.
        texts.Add(
            "en", "test", """{ /* Said to {0}. */ "greeting": "Hello {0},\\nwelcome", "broken": "Only {1}", "own": "That's {0}", }""");
        texts.Add("en", "common", """{ "day": "d", "hour": "h", "minute": "m", "second": "s", "time-gap": " " }""");
        texts.Add("zh-CN", "test", """{ "greeting": "你好 {0}" }""");
        // The minute is missing on purpose, so that a duration in Chinese has to borrow it from
        // English. The empty gap is a real translation and must not be taken for a missing one.
        texts.Add("zh-CN", "common", """{ "hour": "小时", "time-gap": "" }""");
        texts.Add("fr-CH", "test", """{ "greeting": "Salut {0}" }""");
        Host.Put(texts);
    }

    [Fact]
    public void ATextFallsBackToItsBaseTranslation()
    {
        LocalizationManager.SetPreferredLanguage("zh-CN");
        Assert.Equal("你好 Ann", _greeting.GetLocalized("Ann"));
        // The bare "zh" is not matched with "zh-CN" and ends at the English text. GetLocalizedZhs
        // reaches the Chinese one regardless of the language in use.
        LocalizationManager.SetPreferredLanguage("zh");
        Assert.Equal("Hello Ann,\nwelcome", _greeting.GetLocalized("Ann"));
        Assert.Equal("你好 Ann", _greeting.GetLocalizedZhs("Ann"));
        // ToString leaves the placeholders unfilled but already has the line break.
        Assert.Equal("Hello {0},\nwelcome", _greeting.ToString());
        // One argument fills {0} alone, so a text that asks for {1} is shown as it stands instead
        // of failing.
        Assert.Equal("Only {1}", new LocalizationKey("test.broken").GetLocalized("Ann"));
        // The straight apostrophe of the source becomes a typographic one.
        Assert.Equal("That’s Ann", new LocalizationKey("test.own").GetLocalized("Ann"));
        Assert.Equal("<MISSING LOCALIZATION>", new LocalizationKey("test.unknown").GetLocalized("Ann"));
        // A key with its own translations does not need the catalogue; the language given picks
        // among them.
        Assert.Equal("two", new LocalizationKey("made", [new("ru", "два"), new("de", "two")]).GetLocalizedWithLanguage("de"));
    }

    /// <summary>
    /// French has an ordinal for the first of the month and plain numbers after it, while German
    /// puts a point after the number.
    /// </summary>
    [Theory]
    [InlineData("fr", 1, "1er janvier")]
    [InlineData("fr", 2, "2 janvier")]
    [InlineData("de", 1, "1. Januar")]
    public void ADayIsCountedAsTheLanguageCountsIt(string language, int day, string text) =>
        Assert.Equal(text, Wording.Day(new(2027, 1, day), CultureInfo.GetCultureInfo(language)));

    /// <summary>The date format depends on the player's country, not only on the language.</summary>
    [Theory]
    [InlineData("US", "12/25 2:05 PM")]
    [InlineData("GB", "25/12 14:05")]
    [InlineData("FR", "25/12 14:05")]
    [InlineData("", "12/25 2:05 PM")]
    public void ADateIsWrittenAsThePlayersCountryWritesIt(string region, string text)
    {
        (Region.Locale, Region.Id) = ("en", region);
        // The region has to be set before this call, which derives the host's culture from it. An
        // empty region is expected to give the American form.
        App.SetUpLocalizationLanguage();
        using var _ = Host.Enter();
        var time = new DateTime(2026, 12, 25, 14, 5, 0);
        // Some versions of the culture data put a narrow no-break space before PM, so it is
        // replaced to keep the expected text the same on different systems.
        Assert.Equal(text, $"{time.ToString(Wording.DayForm(), Host.Culture)} {time.ToString("t", Host.Culture)}".Replace('\u202F', ' '));
    }

    /// <summary>
    /// The number arrives as text and may be wrapped in a colour tag, so the tag's own digits must
    /// not decide the form: the 1 inside it still takes "day". Zero takes the plural in English,
    /// and 21 does too, unlike in Russian.
    /// </summary>
    [Theory]
    [InlineData("1", "1 day left")]
    [InlineData("<color=#F7B53E>1</color>", "<color=#F7B53E>1</color> day left")]
    [InlineData("21", "21 days left")]
    [InlineData("0", "0 days left")]
    public void AWordFollowsItsNumber(string number, string text) =>
        Assert.Equal(text, new LocalizationKey("made", [new("en", "{0} {0:day|days} left")]).GetLocalized(number));

    /// <summary>Plural forms, by the rules of each language.</summary>
    [Theory]
    [InlineData("ru", "{0} {0:день|дня|дней}", "1 день, 3 дня, 11 дней, 21 день, 112 дней")]
    [InlineData("ar", "{0:zero|one|two|few|many|other}", "one, few, many, many, many")]
    [InlineData("ar", "{0:لا أيام|يوم واحد|يومان|# أيام|# يومًا|# يوم}", "يوم واحد, 3 أيام, 11 يومًا, 21 يومًا, 112 يومًا")]
    [InlineData("fr", "{0} {0:jour|jours}", "1 jour, 3 jours, 11 jours, 21 jours, 112 jours")]
    [InlineData("zh-CN", "{0} 天", "1 天, 3 天, 11 天, 21 天, 112 天")]
    public void EachLanguageHasItsOwnForms(string language, string text, string expected) =>
        Assert.Equal(
            expected,
            string.Join(
                ", ",
                new[] { "1", "3", "11", "21", "112" }.Select(
                    number => new LocalizationKey("made", [new(language, text)]).GetLocalizedWithLanguage(language, number))));

    /// <summary>
    /// The form "a" lowers the first letter of "Ранг 6", as the name stands within the sentence.
    /// "VIP 2" goes through the same form and keeps its capitals.
    /// </summary>
    [Fact]
    public void ANameBeginsWithASmallLetterWithinASentenceUnlessItIsAnAbbreviation() =>
        Assert.Equal(
            "Нужен ранг 6 или VIP 2",
            new LocalizationKey("made", [new("ru", "Нужен {0:a} или {1:a}")]).GetLocalizedWithLanguage("ru", "Ранг 6", "VIP 2"));

    /// <summary>Direction marks keep names in Latin letters together in Arabic text. Inside a tag, such a mark would make the tag
    /// visible.</summary>
    [Theory]
    [InlineData("<color=#{0}>خُطف العلم</color>", "30D7FFFF", "<color=#30D7FFFF>خُطف العلم</color>")]
    [InlineData("الرتبة {0}", "[DE] Ann", "الرتبة \u200F\u200E[DE] Ann\u200F")]
    [InlineData("الرتبة {0}", "<color=#F7B53E>[DE] Ann</color>", "الرتبة \u200F\u200E<color=#F7B53E>[DE] Ann</color>\u200F")]
    [InlineData("الرتبة {0}", "Ann [DE]", "الرتبة \u200FAnn [DE]\u200E\u200F")]
    [InlineData("الرتبة {0}", "<\u2060Ann>", "الرتبة \u200F<\u2060Ann>\u200F")]
    public void ArabicKeepsNamesTogetherAndTagsAsTheyAre(string text, string name, string expected) =>
        Assert.Equal(expected, new LocalizationKey("made", [new("ar", text)]).GetLocalizedWithLanguage("ar", name));

    /// <summary>Chinese text is separated by spaces from names in other scripts only.</summary>
    [Theory]
    [InlineData("铂金", "升至铂金了")]
    [InlineData("VIP 5", "升至 VIP 5 了")]
    [InlineData("<b>3 级</b>", "升至 <b>3 级</b>了")]
    public void AChineseTextLeavesAGapOnlyBesideOtherLetters(string name, string text) =>
        Assert.Equal(text, new LocalizationKey("made", [new("zh-CN", "升至{0}了")]).GetLocalizedWithLanguage("zh-CN", name));

    /// <summary>Without a direction mark, the dashes would be displayed behind the option in Arabic text.</summary>
    [Fact]
    public void AnOptionKeepsItsDashesBeforeItInArabic() =>
        Assert.Contains(
            "\u200E--server", new LocalizationKey("made", [new("ar", "مع {0}.")]).GetLocalizedWithLanguage("ar", "--server localhost"),
            StringComparison.Ordinal);

    /// <summary>
    /// The two faulty files are a value that is a number where a text belongs and a JSON object
    /// that breaks off. Both must be logged without costing the entries of a.json.
    /// </summary>
    [Fact]
    public void ASlipInOneFileLeavesTheOthers()
    {
        foreach (var (file, text) in new[]
        {
            ("de/a.json", """{ "x": "zwei" }"""),
            ("en/a.json", """{ "x": "two" }"""),
            ("en/b.json", """{ "x": 2 }"""),
            ("en/c.json", "{"),
        })
        {
            Directory.CreateDirectory(Path.GetDirectoryName($"{Folder}/{file}")!);
            File.WriteAllText($"{Folder}/{file}", text);
        }
        var texts = new TextCatalogue(Folder);
        // English comes first although the German file is written first and sorts before it, and
        // the translations of a key keep that same order.
        Assert.Equal(["en", "de"], texts.Languages);
        Assert.Equal(["two", "zwei"], texts["a.x"].Select(t => t.Text));
        // Takes the file name out of the message, from behind "en/" up to the next space, so a log
        // text without a space after the path would break this line.
        Assert.Equal(["b.json", "c.json"], Logged.Select(l => l.Split("en/")[1].Split(' ')[0]));
    }

    [Fact]
    public void TheFirstRunTakesTheDevicesLanguageAndLaterOnesTheChosenOneIfItIsStillThere()
    {
        var preferences = Host.Get<Preferences>();
        // Reading the current language is enough to detect it from the device's locale and to
        // store it, as the next line shows.
        Assert.Equal("fr", LocalizationManager.CurrentLanguage);
        Assert.Equal(("fr", 1), (preferences.GetText("Localization.SelectedLanguage"), preferences.GetInt("Localization.AutoDetected")));
        // This step also considers the country, and the catalogue has "fr-CH", so the plain "fr"
        // gives way to it.
        App.SetUpLocalizationLanguage();
        Assert.Equal("fr-CH", LocalizationManager.CurrentLanguage);

        using var later = new Host(new ManualTime());
        using var _ = later.Enter();
        // The choice is stored before the later host receives the preferences, as it would be at
        // the start of a real run.
        preferences.Set(App.ChosenLanguageKey, "zh-CN");
        preferences.Set("Localization.SelectedLanguage", "zh-CN");
        later.Put(preferences);
        // Host is still the host of the test here, not the one just entered, so both runs share
        // one catalogue.
        later.Put(Host.Get<TextCatalogue>());
        App.SetUpLocalizationLanguage();
        Assert.Equal("zh-CN", LocalizationManager.CurrentLanguage);
        // The hour and the empty gap are Chinese, while the minute falls back to the English "m".
        Assert.Equal("2小时5m", Utils.FormatTimeSpanShorter(new TimeSpan(2, 5, 0)));
        // No catalogue entry exists for this language, so the choice cannot be kept and one of the
        // known languages must take its place.
        preferences.Set(App.ChosenLanguageKey, "tlh");
        App.SetUpLocalizationLanguage();
        Assert.Contains(LocalizationManager.CurrentLanguage, LocalizationData.Data.Languages);
    }

    [Fact]
    public void ALabelFollowsItsTextAndTheLanguage()
    {
        var label = new Label();
        var text = label.Object.Add(new LocalizedText(_greeting));
        // The label shows its text as soon as the parameters are set, before it belongs to a
        // scene.
        text.SetParameters("Ann");
        Assert.Equal("Hello Ann,\nwelcome", label.Text);
        Host.Scenes.Current.Add(label);
        var changes = 0;
        LocalizationManager.LanguageChanged += () => changes++;
        LocalizationManager.SetPreferredLanguage("zh-CN");
        // Repeated on purpose: choosing the language already in use must not raise the event
        // again, so one change is counted.
        LocalizationManager.SetPreferredLanguage("zh-CN");
        Assert.Equal(("你好 Ann", 1), (label.Text, changes));
        // Taking the key away shows a marker in place of the text, different from the one for a
        // key without a translation.
        text.LocalizationKey = null;
        Assert.Equal("<MISSING KEY>", label.Text);
    }
}
