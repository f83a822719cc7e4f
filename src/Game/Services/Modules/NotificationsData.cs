/*
 * Holds the switches, messages and days that Notifications reads through its Config when it
 * schedules.
 */
namespace Duskroll.Services.Modules;

public sealed class NotificationsData : ModuleData
{
    public NotificationsConfig Config = new();
    public string ProjectId = "";
    public string GoogleCloudManagerAppId = "";
    public string PushAuthUser = "";
    public string PushAuthPass = "";

    /// <summary>
    /// Falls back to the host's instance when no settings could be loaded.
    /// </summary>
    public static NotificationsData Data => Load<NotificationsData>() ?? Host.Current.Get<NotificationsData>();

    public override object ConfigObject => Config;

    public sealed class NotificationsConfig
    {
        public bool enable = true;
        public bool pushEnable = true;
        public bool localEnable = true;
        public bool retentionEnable = true;
        /// <summary>
        /// While this is null or empty, retention messages are scheduled only if custom ones are
        /// registered.
        /// </summary>
        public Notifications.GameNotification[]? retentionNotifications;

        /// <summary>Days without playing after which the player gets a message.</summary>
        public int[] retentionDays = [1, 2, 3, 4, 5, 6, 7, 8];
    }
}
