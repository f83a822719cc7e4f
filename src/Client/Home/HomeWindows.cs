using Duskroll.Ui;

namespace Duskroll.Home;

/// The windows of the home screen by name, and the ways to them.
public static class HomeWindows
{
    extension(ScreenManager manager)
    {
        public OptionsWindow Options => manager.Take<OptionsWindow>();

        /// They take the place of the screen that is open; the back button leads there again.
        public void OpenOptions() => manager.ShowScreen(manager.Options.Screen);
    }
}
