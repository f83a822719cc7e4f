using Duskroll.Ui;

namespace Duskroll.Home;

/// <summary>Accessors for the home screen's windows.</summary>
public static class HomeWindows
{
    extension(ScreenManager manager)
    {
        public OptionsWindow Options => manager.Take<OptionsWindow>();

        /// <summary>Replaces the current screen; the back button returns to it.</summary>
        public void OpenOptions() => manager.ShowScreen(manager.Options.Screen);
    }
}
