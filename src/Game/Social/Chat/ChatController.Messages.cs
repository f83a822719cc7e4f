/*
 * Turns chat messages into JSON and back. CreateMessageJson builds the text key by key, with the
 * Write methods for players and legions, and PublishSomething sends it; ParseMessageJson reads
 * live messages and entries of the history into the same ChatMessageObject. The two directions are
 * separate, so a new field is sent only when it is also added to the writing code.
 */
using System.Globalization;
using System.Text.Json.Nodes;

namespace Duskroll.Social.Chat;

public sealed partial class ChatController
{
    /// <summary>
    /// Trailing zeros of the fraction are dropped: half a second past 12:30:05 ends in
    /// "12:30:05.5Z", the full second in "12:30:05Z". The Z is a literal and nothing is converted,
    /// so the time passed in must be UTC already.
    /// </summary>
    private const string TimeForm = "yyyy-MM-dd'T'HH:mm:ss.FFFFFFF'Z'";

    /// <summary>Serialises a message with a new id and the server's time.</summary>
    public static string CreateMessageJson(ChatMessageObject message) => CreateMessageJson(message, UniqueId.Generate(), App.ServerTime);

    /// <summary>Serialises a message with a given id and time.</summary>
    public static string CreateMessageJson(ChatMessageObject message, UniqueId id, DateTime time)
    {
        // Id and time come from the parameters. The fields id, timestamp and gameId of the message
        // aren't read here, so setting them before sending has no effect.
        var json = new JsonObject
        {
            ["id"] = id.ToString(),
            ["timestamp"] = time.ToString(TimeForm, CultureInfo.InvariantCulture),
            ["gameID"] = ChatRooms.Game,
            ["type"] = (int)message.type,
        };
        // Text and mentions are dropped for other types, even when they are set.
        if (message.type == ChatMessageObject.ChatMessageType.Normal)
        {
            json["message"] = message.message;
            if (message.mentions != null)
                json["mentions"] = Json.Write(message.mentions);
        }
        // From here on the type doesn't matter: whatever is set gets written, and the key is left
        // out for null.
        if (message.requestor != null)
            json["requestor"] = Write(message.requestor);
        if (message.player != null)
            json["player"] = Write(message.player);
        if (message.newOwner != null)
            json["newOwner"] = Write(message.newOwner);
        if (message.clan != null)
            json["clan"] = Write(message.clan);
        // A notification without texts is written with an empty dictionary instead of null.
        if (message.notification is { } notice)
            json["notification"] = new JsonObject
            {
                ["notificationType"] = (int)notice.notificationType, ["messagesDict"] = Json.Write(notice.messagesDict ?? []),
            };
        return Json.Text(json);
    }

    /// <summary>Throws the exceptions of <see cref="Json"/> when the text is invalid.</summary>
    public static ChatMessageObject? ParseMessageJson(string text) => Json.Read<ChatMessageObject>(text);

    /// <summary>
    /// The metadata object is written even when the user has none, with default ids and a score of
    /// 0, so a reader can't tell missing metadata from default values.
    /// </summary>
    private static JsonObject Write(ChatMessageObject.UserInfo user) => new()
    {
        ["publicID"] = user.publicID.ToString(),
        ["name"] = user.name,
        ["membershipCount"] = user.membershipCount,
        ["ownershipCount"] = user.ownershipCount,
        ["metadata"] = new JsonObject
        {
            ["countryFlagId"] = $"{user.metadata?.countryFlagId ?? default}", ["rankId"] = $"{user.metadata?.rankId ?? default}",
            ["totalScore"] = user.metadata?.totalScore ?? 0,
        },
    };

    /// <summary>
    /// Metadata and icon may each be null. Either way both objects are written, and the ids that
    /// are missing get the default: without an icon, the pattern and background are default but the
    /// minimum rank is kept.
    /// </summary>
    private static JsonObject Write(ChatMessageObject.ClanInfo clan) => new()
    {
        ["name"] = clan.name,
        ["publicID"] = clan.publicID.ToString(),
        ["autoJoin"] = clan.autoJoin,
        ["allowApplication"] = clan.allowApplication,
        ["membershipCount"] = clan.membershipCount,
        ["metadata"] = new JsonObject
        {
            ["icon"] = new JsonObject
            {
                ["pattern"] = $"{clan.metadata?.icon?.pattern ?? default}",
                ["background"] = $"{clan.metadata?.icon?.background ?? default}",
            },
            ["minimumRank"] = $"{clan.metadata?.minimumRank ?? default}",
        },
    };

    /// <summary>A message with its topic.</summary>
    public sealed record ChatMessage(string Topic, ChatMessageObject Message);

    /// <summary>An entry of a topic's history.</summary>
    public sealed class ChatHistoryMessage
    {
        /// <summary>
        /// The payload is the JSON text of a message, so the history is parsed in two steps: first
        /// the list, then each payload by itself. An unreadable payload skips only its entry.
        /// Without a topic, the requested one is used.
        /// </summary>
        public string? payload, topic;
    }

    /// <summary>The wire format of a message. Which references are set depends on its type.</summary>
    public sealed class ChatMessageObject
    {
        public UniqueId id;
        public DateTime timestamp;
        public string? gameId;
        public ChatMessageType type;
        public ClanInfo? clan;

        /// <summary>The player that the message is about.</summary>
        public UserInfo? player;
        public UserInfo? newOwner;

        /// <summary>The player who wrote the message or caused the event.</summary>
        public UserInfo? requestor;
        public string? message;
        public List<UniqueId>? mentions;
        public NotificationInfo? notification;

        /// <summary>
        /// Sent as numbers, so a changed value would be misread by clients that still use the old
        /// one. Receive takes every type but Normal as an event of the legion and has the player's
        /// legion updated.
        /// </summary>
        public enum ChatMessageType
        {
            Normal = 1,
            ClanUpdated = 4,
            ClanOwnerLeft = 5,
            ClanOwnershipTransferred = 6,

            /// <summary>A player has joined the legion, or applied for it.</summary>
            MembershipCreated = 7,
            MembershipApproved = 8,
            MembershipDenied = 9,
            MemberPromoted = 10,
            MemberDemoted = 11,
            MemberLeft = 12,
            ClanWarOptIn = 13,
            ClanWarOptOut = 14,
        }

        /// <summary>
        /// Also sent as a number, so these values must stay as they are.
        /// </summary>
        public enum NotificationType
        {
            None = 0,

            /// <summary>Notice from the system.</summary>
            Notification = 1,

            /// <summary>Another player's achievement.</summary>
            PlayerEvent = 2,
        }

        [Unused]
        public ChatMessageType MsgType => type;

        public sealed class UserInfo
        {
            public UniqueId publicID;
            public string? name;

            /// <summary>1 for the owner of the message's legion, and for its members.</summary>
            public int ownershipCount, membershipCount;
            /// <summary>
            /// May be null; Write then fills in defaults.
            /// </summary>
            public Metadata? metadata;

            [Unused]
            public UniqueId PublicId => publicID;

            [Unused]
            public string? Name => name;

            public sealed class Metadata
            {
                /// <summary>
                /// The ids travel as text, the score as a number.
                /// </summary>
                public UniqueId countryFlagId, rankId;
                public int totalScore;
            }
        }

        public sealed class ClanInfo
        {
            public UniqueId publicID;
            public string? name;
            public bool allowApplication, autoJoin;
            public int membershipCount;
            public Metadata? metadata;

            public sealed class Metadata
            {
                public Icon? icon;
                public UniqueId minimumRank;

                public sealed class Icon
                {
                    public UniqueId pattern, background;
                }
            }
        }

        public sealed class NotificationInfo
        {
            public NotificationType notificationType;

            /// <summary>Texts by language.</summary>
            public Dictionary<string, string>? messagesDict;

            [Unused]
            public NotificationType notificationMsgType => notificationType;
        }
    }
}
