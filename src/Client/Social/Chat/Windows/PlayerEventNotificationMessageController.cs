using static Duskroll.Social.Chat.ChatController.ChatMessageObject;

namespace Duskroll.Social.Chat.Windows;

/// What other players have achieved.
public sealed class PlayerEventNotificationMessageController() : BaseNotificationMessageController(top: 160)
{
    protected override NotificationType Type => NotificationType.PlayerEvent;
}
