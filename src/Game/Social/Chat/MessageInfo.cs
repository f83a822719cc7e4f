using Duskroll.Social.Legions;
using static Duskroll.Social.Chat.ChatController.ChatMessageObject;

namespace Duskroll.Social.Chat;

/// <summary>A message as players see it.</summary>
public sealed class MessageInfo
{
    public required UniqueId MessageId { get; init; }

    public required DateTime Timestamp { get; init; }

    public ChatMessageType Type { get; init; } = ChatMessageType.Normal;

    public NotificationType NotificationType { get; init; }

    public string PlayerName { get; init; } = "";

    /// <summary>Who wrote it.</summary>
    public UniqueId RequestorPublicID { get; init; }

    /// <summary>Whom it is about.</summary>
    public UniqueId PlayerPublicID { get; init; }

    public UniqueId FlagID { get; init; }

    public UniqueId RankID { get; init; }

    public string? LegionName { get; init; }

    public UniqueId ClanID { get; init; }

    public UniqueId ClanBadgePatternID { get; init; }

    public UniqueId ClanBadgeBackgroundID { get; init; }

    public string Message { get; set; } = "";

    /// <summary>The player can let somebody into the clan, or decline. His role there may change, and who may come.</summary>
    public bool ShowDialog => IsApplication && App.AnswersApplications;

    private bool IsApplication { get; init; }

    /// <summary>Where all belong to one clan it needn't be told.</summary>
    public bool HideClanInfo { get; set; }

    /// <summary>One of those who keep order.</summary>
    public bool IsGM { get; init; }

    /// <summary>Fills what all messages have: who wrote it, his clan, and what it says.</summary>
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
            PlayerName = ChatText.Clean(sender?.name ?? "", ChatText.LongestName),
            RequestorPublicID = sender?.publicID ?? default,
            PlayerPublicID = message.player?.publicID ?? default,
            FlagID = sender?.metadata?.countryFlagId ?? default,
            RankID = sender?.metadata?.rankId ?? default,
            LegionName = clan == null ? null : ChatText.Clean(clan.name ?? "", ChatText.LongestName),
            ClanID = clan?.publicID ?? default,
            ClanBadgePatternID = clan?.metadata?.icon?.pattern ?? default,
            ClanBadgeBackgroundID = clan?.metadata?.icon?.background ?? default,
            Message = ChatText.Clean(text, notice == NotificationType.None ? ChatText.LongestMessage : ChatText.LongestNotice),
            IsApplication = isApplication,
            IsGM = isGM,
        };
    }
}
