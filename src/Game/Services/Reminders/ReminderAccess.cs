namespace Duskroll.Services.Reminders;

public static class ReminderAccess
{
    extension(App)
    {
        public static NotificationManager NotificationManager => App.Instance.Get<NotificationManager>() ?? App.Instance.Object.Add(new NotificationManager());
    }
}
