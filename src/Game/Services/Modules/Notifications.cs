using Duskroll.Engine.Platform;

namespace Duskroll.Services.Modules;

/// <summary>Hands the system the messages that it shows while the game is away. They are made anew, from how things stand, each
/// time the game goes.</summary>
public sealed class Notifications : AutoCreateManager<Notifications>
{
    private readonly List<Func<IEnumerable<GameNotification>>> _schedulers = [];
    private Func<GameNotification[]?>? _customRetentationMessages;
    private UserData? _userPushData;

    public static NotificationsData.NotificationsConfig Config =>
        RemoteConfig.Get("KelvoNotifications", NotificationsData.Data.Config);

    /// <summary>The identifier by which others could reach this player, and what they don't want to hear of. Nothing is sent.</summary>
    public static UserData? UserPushData
    {
        get => Instance?._userPushData;
        set => Instance?._userPushData = value;
    }

    private static INotifications Library => Host.Current.Get<PlatformServices>().Notifications;

    /// <summary>Has this asked for messages whenever the game goes.</summary>
    public static void RegisterLocalScheduler(Func<IEnumerable<GameNotification>> scheduler)
    {
        if (Instance is { } module && !module._schedulers.Contains(scheduler))
            module._schedulers.Add(scheduler);
    }

    /// <summary>Has this asked for what calls players back who stay away for days.</summary>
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

    /// <summary>One of the messages for each of the coming days.</summary>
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

        /// <summary>What kind of message it is.</summary>
        public string analyticsId = "";
        public DateTime fireUTCDate;
    }

    public sealed record UserData(string userId, IReadOnlyCollection<string> optOuts);
}
