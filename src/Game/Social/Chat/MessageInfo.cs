using Duskroll.Social.Legions;
using static Duskroll.Social.Chat.ChatController.ChatMessageObject;

namespace Duskroll.Social.Chat;

/// <summary>A message as it is displayed.</summary>
public sealed class MessageInfo
{
    public required UniqueId MessageId { get; init; }

    public required DateTime Timestamp { get; init; }

    public ChatMessageType Type { get; init; } = ChatMessageType.Normal;

    public NotificationType NotificationType { get; init; }

    public string PlayerName { get; init; } = "";

    /// <summary>The sender.</summary>
    public UniqueId RequestorPublicID { get; init; }

    /// <summary>The player that the message is about.</summary>
    public UniqueId PlayerPublicID { get; init; }

    public UniqueId FlagID { get; init; }

    public UniqueId RankID { get; init; }

    public string? LegionName { get; init; }

    public UniqueId ClanID { get; init; }

    public UniqueId ClanBadgePatternID { get; init; }

    public UniqueId ClanBadgeBackgroundID { get; init; }

    public string Message { get; set; } = "";

    /// <summary>True when the player may accept or decline this application. Depends on his current role and the legion's
    /// settings.</summary>
    public bool ShowDialog => IsApplication && App.AnswersApplications;

    private bool IsApplication { get; init; }

    /// <summary>True when all senders belong to the same legion.</summary>
    public bool HideClanInfo { get; set; }

    /// <summary>True for moderators.</summary>
    public bool IsGM { get; init; }

    /// <summary>Fills the common properties: sender, legion and text.</summary>
    internal static MessageInfo Of(ChatController.ChatMessageObject message, string text, bool isApplication = false, bool isGM = false)
    {
        var (sender, clan) = (message.requestor ?? message.newOwner, message.clan);
        var notice = message.notification?.notificationType ?? NotificationType.None;
        return new()
        {
            MessageId = message.id,
            Timestamp = message.timestamp,
            Type = message.type,
            NotificationType = notice,
            PlayerName = ChatText.Clean(sender?.name ?? "", ChatText.MaxNameLength),
            RequestorPublicID = sender?.publicID ?? default,
            PlayerPublicID = message.player?.publicID ?? default,
            FlagID = sender?.metadata?.countryFlagId ?? default,
            RankID = sender?.metadata?.rankId ?? default,
            LegionName = clan == null ? null : ChatText.Clean(clan.name ?? "", ChatText.MaxNameLength),
            ClanID = clan?.publicID ?? default,
            ClanBadgePatternID = clan?.metadata?.icon?.pattern ?? default,
            ClanBadgeBackgroundID = clan?.metadata?.icon?.background ?? default,
            Message = ChatText.Clean(text, notice == NotificationType.None ? ChatText.MaxMessageLength : ChatText.MaxNoticeLength),
            IsApplication = isApplication,
            IsGM = isGM,
        };
    }
}
