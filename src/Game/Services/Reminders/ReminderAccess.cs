/*
 * Looks up the notification manager without creating it, so callers must handle null.
 */
namespace Duskroll.Services.Reminders;

public static class ReminderAccess
{
    extension(App)
    {
        public static NotificationManager? NotificationManager => App.Instance.Object.Get<NotificationManager>();
    }
}
