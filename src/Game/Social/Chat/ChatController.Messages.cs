using System.Globalization;
using System.Text.Json.Nodes;

namespace Duskroll.Social.Chat;

public sealed partial class ChatController
{
    private const string TimeForm = "yyyy-MM-dd'T'HH:mm:ss.FFFFFFF'Z'";

    /// <summary>The text that goes into a room. It is stamped with its own id and the server's time.</summary>
    public static string CreateMessageJson(ChatMessageObject message) => CreateMessageJson(message, UniqueId.Generate(), App.ServerTime);

    /// <summary>The same with what is told of it: for who may tell that.</summary>
    public static string CreateMessageJson(ChatMessageObject message, UniqueId id, DateTime time)
    {
        var json = new JsonObject
        {
            ["id"] = id.ToString(),
            ["timestamp"] = time.ToString(TimeForm, CultureInfo.InvariantCulture),
            ["gameID"] = ChatRooms.Game,
            ["type"] = (int)message.type,
        };
        if (message.type == ChatMessageObject.ChatMessageType.Normal)
        {
            json["message"] = message.message;
            if (message.mentions != null)
                json["mentions"] = Json.Write(message.mentions);
        }
        if (message.requestor != null)
            json["requestor"] = Write(message.requestor);
        if (message.player != null)
            json["player"] = Write(message.player);
        if (message.newOwner != null)
            json["newOwner"] = Write(message.newOwner);
        if (message.clan != null)
            json["clan"] = Write(message.clan);
        if (message.notification is { } notice)
            json["notification"] = new JsonObject
            {
                ["notificationType"] = (int)notice.notificationType, ["messagesDict"] = Json.Write(notice.messagesDict ?? []),
            };
        return Json.Text(json);
    }

    /// <summary>Throws what <see cref="Json"/> throws when the text is no message.</summary>
    public static ChatMessageObject? ParseMessageJson(string text) => Json.Read<ChatMessageObject>(text);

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

    /// <summary>A message and the room that it came from.</summary>
    public sealed record ChatMessage(string Topic, ChatMessageObject Message);

    /// <summary>An element of a room's history.</summary>
    public sealed class ChatHistoryMessage
    {
        public string? payload, topic;
    }

    /// <summary>A message as it is sent. All that refers to something may be absent.</summary>
    public sealed class ChatMessageObject
    {
        public UniqueId id;
        public DateTime timestamp;
        public string? gameId;
        public ChatMessageType type;
        public ClanInfo? clan;

        /// <summary>Whom it is about.</summary>
        public UserInfo? player;
        public UserInfo? newOwner;

        /// <summary>Who wrote it, or brought it about.</summary>
        public UserInfo? requestor;
        public string? message;
        public List<UniqueId>? mentions;
        public NotificationInfo? notification;

        public enum ChatMessageType
        {
            Normal = 1,
            ClanUpdated = 4,
            ClanOwnerLeft = 5,
            ClanOwnershipTransferred = 6,

            /// <summary>Somebody joined the clan, or would like to.</summary>
            MembershipCreated = 7,
            MembershipApproved = 8,
            MembershipDenied = 9,
            MemberPromoted = 10,
            MemberDemoted = 11,
            MemberLeft = 12,
            ClanWarOptIn = 13,
            ClanWarOptOut = 14,
        }

        public enum NotificationType
        {
            None = 0,

            /// <summary>From the game itself.</summary>
            Notification = 1,

            /// <summary>What another player achieved.</summary>
            PlayerEvent = 2,
        }

        [Unused]
        public ChatMessageType MsgType => type;

        public sealed class UserInfo
        {
            public UniqueId publicID;
            public string? name;

            /// <summary>1 for who owns the clan that the message names, and for who is in one.</summary>
            public int ownershipCount, membershipCount;
            public Metadata? metadata;

            [Unused]
            public UniqueId PublicId => publicID;

            [Unused]
            public string? Name => name;

            public sealed class Metadata
            {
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

            /// <summary>By language.</summary>
            public Dictionary<string, string>? messagesDict;

            [Unused]
            public NotificationType notificationMsgType => notificationType;
        }
    }
}
