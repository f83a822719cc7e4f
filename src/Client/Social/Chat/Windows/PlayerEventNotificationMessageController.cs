using static Duskroll.Social.Chat.ChatController.ChatMessageObject;

namespace Duskroll.Social.Chat.Windows;

/// <summary>What other players have achieved.</summary>
public sealed class PlayerEventNotificationMessageController() : BaseNotificationMessageController(top: 160)
{
    protected override NotificationType Type => NotificationType.PlayerEvent;
}
