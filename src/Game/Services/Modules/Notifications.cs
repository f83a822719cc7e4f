using Duskroll.Engine.Platform;

namespace Duskroll.Services.Modules;

/// <summary>Schedules the system's notifications for when the game is closed. They are recreated each time the game is paused or
/// quit.</summary>
public sealed class Notifications : AutoCreateManager<Notifications>
{
    private readonly List<Func<IEnumerable<GameNotification>>> _schedulers = [];
    private Func<GameNotification[]?>? _customRetentationMessages;
    private UserData? _userPushData;

    public static NotificationsData.NotificationsConfig Config =>
        RemoteConfig.Get("KelvoNotifications", NotificationsData.Data.Config);

    /// <summary>The player's id for push notifications, and what he has opted out of. It isn't sent anywhere.</summary>
    public static UserData? UserPushData
    {
        get => Instance?._userPushData;
        set => Instance?._userPushData = value;
    }

    private static INotifications Library => Host.Current.Get<PlatformServices>().Notifications;

    /// <summary>Adds a function that returns the notifications to schedule.</summary>
    public static void RegisterLocalScheduler(Func<IEnumerable<GameNotification>> scheduler)
    {
        if (Instance is { } module && !module._schedulers.Contains(scheduler))
            module._schedulers.Add(scheduler);
    }

    /// <summary>Replaces the messages for players who stay away for days.</summary>
    public static void RegisterCustomRetentationMessages(Func<GameNotification[]?> messages) =>
        Instance?._customRetentationMessages = messages;

    public static void CancelAllLocalNotifications() => Library.Clear();

    public static void ScheduleLocalNotification(GameNotification notification)
    {
        if (Config.localEnable)
            Library.ShowLater(
                notification.analyticsId, notification.message,
                TimeSpan.FromSeconds((int)(notification.fireUTCDate - AppDateTime.UtcNow).TotalSeconds));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (!Config.enable)
            Object.Destroy();
    }

    protected override void OnStart()
    {
        CancelAllLocalNotifications();
        ScheduleRetention();
    }

    protected override void OnPaused() => ScheduleAll();

    protected override void OnQuitting() => ScheduleAll();

    protected override void OnResumed()
    {
        CancelAllLocalNotifications();
        ScheduleRetention();
    }

    private void ScheduleAll()
    {
        CancelAllLocalNotifications();
        foreach (var notification in _schedulers.SelectMany(s => s()).Where(n => n.fireUTCDate > AppDateTime.UtcNow))
            ScheduleLocalNotification(notification);
        ScheduleRetention();
    }

    /// <summary>Schedules one random message for each retention day.</summary>
    private void ScheduleRetention()
    {
        if (!Config.retentionEnable)
            return;
        if ((_customRetentationMessages != null
            ? _customRetentationMessages()
            : Config.retentionNotifications) is not { Length: > 0 } messages)
            return;
        foreach (var day in Config.retentionDays)
        {
            var message = messages[Host.Random.Range(0, messages.Length)];
            message.analyticsId = $"retention{day}";
            message.fireUTCDate = AppDateTime.UtcNow.AddDays(day);
            ScheduleLocalNotification(message);
        }
    }

    public sealed class GameNotification
    {
        public string message = "";
        public string title = "";

        /// <summary>Type of the notification, for analytics.</summary>
        public string analyticsId = "";
        public DateTime fireUTCDate;
    }

    public sealed record UserData(string userId, IReadOnlyCollection<string> optOuts);
}
