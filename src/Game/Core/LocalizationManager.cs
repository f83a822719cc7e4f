namespace Duskroll.Core;

/// The language that the player reads.
public static class LocalizationManager
{
    public static string CurrentLanguage => "en";
}
