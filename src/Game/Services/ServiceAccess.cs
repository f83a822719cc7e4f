using Duskroll.Services.Modules;
using Duskroll.Services.Promotion;
using Duskroll.Services.Reminders;
using Duskroll.Services.Unused;

namespace Duskroll.Services;

public static class ServiceAccess
{
    extension(App)
    {
        /// <summary>What the device says while the game is closed.</summary>
        public static NotificationManager NotificationManager => Take<NotificationManager>();

        [Unused]
        public static CameraAuthorization CameraAuth => Take<CameraAuthorization>();

        /// <summary>Recommends other games.</summary>
        public static PellixController PellixController => Take<PellixController>();

        public static PellixManager PellixManager => Host.Current.Get<PellixManager>();

        [Unused]
        public static FakePellixManager FakePellixManager => Host.Current.Get<FakePellixManager>();
    }

    private static T Take<T>() where T : Component, new() => App.Instance.Get<T>() ?? App.Instance.Object.Add(new T());
}
