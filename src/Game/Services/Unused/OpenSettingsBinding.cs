using Duskroll.Services.Modules;

namespace Duskroll.Services.Unused;

/// <summary>Would open the game's page in the system's settings. A desktop has none.</summary>
public static class OpenSettingsBinding
{
    public static void OpenSettings()
    {
    }
}
