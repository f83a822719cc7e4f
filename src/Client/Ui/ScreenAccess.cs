namespace Duskroll.Ui;

public static class ScreenAccess
{
    extension(App)
    {
        /// <summary>The screen manager of the menus; null outside them.</summary>
        public static ScreenManager? ScreenManager => Host.Current.Scenes.Find<ScreenManager>();

        /// <summary>The sounds of the menus; null outside them.</summary>
        public static GarageAudio? GarageAudio => Host.Current.Scenes.Find<GarageAudio>();

        public static void ShowMessage(string text) => Messages.ShowMessage(text);

        public static void ShowWarningMessage(string text)
        {
            App.GarageAudio?.PlayRefused();
            Messages.ShowWarningMessage(text);
        }

        public static void ShowErrorMessage(string text)
        {
            App.GarageAudio?.PlayRefused();
            Messages.ShowErrorMessage(text);
        }
    }

    private static GenericMessage Messages => Host.Current.Get<MessageBar>().Messages;

    /// <summary>The message banner over all scenes, created with the first message.</summary>
    private sealed class MessageBar
    {
        public GenericMessage Messages { get; } = GenericMessage.Make(Host.Current.Scenes.Lasting);
    }
}
