using Duskroll.Services.Modules;

namespace Duskroll.Services.Unused;

/// <summary>Opens the game's page in the system's settings. Does nothing on desktops.</summary>
public static class OpenSettingsBinding
{
    public static void OpenSettings()
    {
    }
}
