/*
 * Leads from anywhere to the screens and sounds of the menus and to the messages. The first two
 * are searched for in the scenes, whereas the message display is made at first use and then kept.
 */
using Duskroll.Garage;
using Duskroll.Ui;

namespace Duskroll.Shell;

public sealed partial class App
{
    private ScreenManager? _screenManager;
    private GenericMessage? _messages;

    /// What the menus show first.
    public enum MenusScreen
    {
        Upgrades = 0,
        Duroz = 1,
        Garage = 2,
        PremiumStore = 3,
        SubscriptionStore = 4,
        TournamentScreen = 5,
        PiggyBank = 6,
        HardCurrencyStore = 7,
        ChestStore = 8,
    }

    /// The screens of the menus; none outside them.
    public static ScreenManager? ScreenManager
    {
        get
        {
            var app = Instance;
            // The found manager is reused only while it exists; once it is gone, the next read
            // searches again and may store null.
            return app._screenManager.Exists() ? app._screenManager : app._screenManager = Host.Current.Scenes.Find<ScreenManager>();
        }
    }

    /// The sounds of the menus; none outside them.
    public static IGarageAudio? GarageAudio => Host.Current.Scenes.Find<IGarageAudio>();

    /// <summary>
    /// Sits in the lasting scene, so that a change of scene doesn't take it away.
    /// </summary>
    private static GenericMessage Messages => Instance._messages ??= GenericMessage.Make(Host.Current.Scenes.Lasting);

    public static void ShowMessage(string text) => Messages.ShowMessage(text);

    public static void ShowWarningMessage(string text) => Messages.ShowWarningMessage(text);

    public static void ShowErrorMessage(string text) => Messages.ShowErrorMessage(text);
}
