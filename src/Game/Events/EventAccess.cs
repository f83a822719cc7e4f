/*
 * Adds static members to App that look up their objects in Host.Current at each access instead of
 * holding them in static fields; the callback for developer windows is kept in a private
 * DeveloperWishes object obtained there.
 */
namespace Duskroll.Events;

public static class EventAccess
{
    extension(App)
    {
        public static Activity ActivityData => Host.Current.Get<Activity>();

        public static Action<DebugUIType>? DebugUIEvt { get => Wishes.Told; set => Wishes.Told = value; }

        /// <summary>Opens a window for developers.</summary>
        [Unused]
        public static void ShowPopupPlease(DebugUIType type) => Wishes.Told.Raise(type);
    }

    private static DeveloperWishes Wishes => Host.Current.Get<DeveloperWishes>();

    private sealed class DeveloperWishes
    {
        public Action<DebugUIType>? Told { get; set; }
    }
}
