using Duskroll.Services.Modules;
using Duskroll.Services.Promotion;
using Duskroll.Services.Reminders;

namespace Duskroll.Services;

public static class ServiceAccess
{
    extension(App)
    {
        /// What the device says while the game is closed.
        public static NotificationManager NotificationManager => Take<NotificationManager>();

        public static CameraAuthorization CameraAuth => Take<CameraAuthorization>();

        /// Recommends other games.
        public static PellixController PellixController => Take<PellixController>();

        public static PellixManager PellixManager => Host.Current.Get<PellixManager>();

        public static FakePellixManager FakePellixManager => Host.Current.Get<FakePellixManager>();
    }

    private static T Take<T>() where T : Component, new() => App.Instance.Get<T>() ?? App.Instance.Object.Add(new T());
}
