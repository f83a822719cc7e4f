using Duskroll.Services.Modules;
using Duskroll.Services.Reminders;

namespace Duskroll.Services;

public static class ServiceAccess
{
    extension(App)
    {
        /// What the device says while the game is closed.
        public static NotificationManager NotificationManager => Take<NotificationManager>();

        public static CameraAuthorization CameraAuth => Take<CameraAuthorization>();
    }

    private static T Take<T>() where T : Component, new() => App.Instance.Get<T>() ?? App.Instance.Object.Add(new T());
}
