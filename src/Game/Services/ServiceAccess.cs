/*
 * Makes services available as properties of App. The components are looked up on App.Instance and
 * created at first access through GetOrAdd, so merely reading such a property can add a component.
 * The two recommendation managers come from Host.Current instead.
 */
using Duskroll.Services.Modules;
using Duskroll.Services.Promotion;
using Duskroll.Services.Reminders;
using Duskroll.Services.Unused;

namespace Duskroll.Services;

public static class ServiceAccess
{
    extension(App)
    {
        /// <summary>Schedules notifications for when the game is closed.</summary>
        public static NotificationManager NotificationManager => GetOrAdd<NotificationManager>();

        [Unused]
        public static CameraAuthorization CameraAuth => GetOrAdd<CameraAuthorization>();

        /// <summary>Recommends other games.</summary>
        public static PellixController PellixController => GetOrAdd<PellixController>();

        public static PellixManager PellixManager => Host.Current.Get<PellixManager>();

        [Unused]
        public static FakePellixManager FakePellixManager => Host.Current.Get<FakePellixManager>();
    }

    /// <summary>
    /// Checks for an existing component first, so that repeated reads share one instance and its
    /// state.
    /// </summary>
    private static T GetOrAdd<T>() where T : Component, new() => App.Instance.Get<T>() ?? App.Instance.Object.Add(new T());
}
