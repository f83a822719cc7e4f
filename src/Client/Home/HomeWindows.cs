using Duskroll.Ui;

namespace Duskroll.Home;

/// <summary>The windows of the home screen by name, and the ways to them.</summary>
public static class HomeWindows
{
    extension(ScreenManager manager)
    {
        public OptionsWindow Options => manager.Take<OptionsWindow>();

        /// <summary>They take the place of the screen that is open; the back button leads there again.</summary>
        public void OpenOptions() => manager.ShowScreen(manager.Options.Screen);
    }
}
