using Duskroll.Engine.Storage;
using Duskroll.Players;
using Duskroll.Services.Modules;

namespace Duskroll.Services.Reminders;

/// <summary>Creates the notifications for the time when the game is closed, and stores what the player has opted out of.</summary>
public sealed partial class NotificationManager : Component
{
    private const string KeyPrefix = "NotificationManager_push";
    private const string MentionOptOutName = "mention_optOut";
    private const string Mention = "mention";

    private readonly HashSet<string> _optOuts = [];

    /// <summary>True when the player wants no notifications for mentions in the chat.</summary>
    public bool MentionOptOut
    {
        get => _optOuts.Contains(Mention);
        set
        {
            if (value)
                _optOuts.Add(Mention);
            else
                _optOuts.Remove(Mention);
            Host.Get<Preferences>().Set(PushPlayerPrefKey(MentionOptOutName), value ? 1 : 0);
            ServerSyncDone();
        }
    }

    public static string PushPlayerPrefKey(string key) => $"{KeyPrefix}:{key}";

    /// <summary>Updates the player's id and opt-outs for push notifications.</summary>
    public void ServerSyncDone()
    {
        if (App.UserProfile is { } profile)
            Notifications.UserPushData = new(profile.PublicId.ToString(), [.. _optOuts]);
    }

    /// <summary>Creates the notifications without scheduling them.</summary>
    [Unused]
    public void RegisterNotifications() => Scheduler();

    /// <summary>Messages for players who stay away.</summary>
    public Notifications.GameNotification[] RetentionMEssages() =>
        [.. _retention.Select(static text => new Notifications.GameNotification { message = text })];

    protected override void OnCreated()
    {
        if (Host.Get<Preferences>().GetInt(PushPlayerPrefKey(MentionOptOutName)) == 1)
            _optOuts.Add(Mention);
        App.ServerSyncDone += ServerSyncDone;
    }

    protected override void OnStart()
    {
        Notifications.RegisterLocalScheduler(Scheduler);
        Notifications.RegisterCustomRetentationMessages(RetentionMEssages);
    }

    protected override void OnDestroyed() => App.ServerSyncDone -= ServerSyncDone;
}
