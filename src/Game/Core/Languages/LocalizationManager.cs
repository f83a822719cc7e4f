/*
 * Forwards the static members to the Selection of the current Host, which reads the language from
 * the preferences, stores each change there and then raises the event.
 */
using Duskroll.Engine.Storage;

namespace Duskroll.Core.Languages;

/// <summary>The game's current language. On the first run it is the device's.</summary>
public static class LocalizationManager
{
    private const string AutoDetectedKey = "Localization.AutoDetected";
    private const string SelectedLanguageKey = "Localization.SelectedLanguage";

    /// <summary>
    /// Both accessors look up the current Host, so remove a handler while the Host it was added
    /// under is current.
    /// </summary>
    public static event Action LanguageChanged
    {
        add => Current.Changed += value;
        remove => Current.Changed -= value;
    }

    /// <summary>Empty when no language was ever set; texts then use their first translation.</summary>
    public static string CurrentLanguage => Current.Language;

    private static Selection Current => Host.Current.Get<Selection>();

    /// <summary>
    /// The id isn't checked: for one without translations, texts use their first translation.
    /// </summary>
    public static void SetPreferredLanguage(string languageId) => Current.Select(languageId);

    private sealed class Selection
    {
        private readonly Preferences _preferences;

        public Selection(Host host)
        {
            _preferences = host.Get<Preferences>();
            Language = _preferences.GetText(SelectedLanguageKey);
            if (_preferences.GetInt(AutoDetectedKey) == 1)
                return;
            // Runs until the flag is stored, so the device's language replaces a saved one only
            // that once.
            Select(Region.Locale);
            _preferences.Set(AutoDetectedKey, 1);
        }

        public event Action? Changed;

        public string Language { get; private set; }

        public void Select(string language)
        {
            if (language == Language)
                return;
            // Set before the event, so that handlers already read the new language.
            Language = language;
            _preferences.Set(SelectedLanguageKey, language);
            Changed?.Invoke();
        }
    }
}
