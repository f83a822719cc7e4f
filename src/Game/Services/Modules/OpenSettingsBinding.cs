namespace Duskroll.Services.Modules;

/// Would open the game's page in the system's settings. A desktop has none.
public static class OpenSettingsBinding
{
    public static void OpenSettings()
    {
    }
}
