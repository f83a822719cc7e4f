/*
 * Sets up the ticker for messages of type PlayerEvent at its own height, with the base class's
 * text unchanged.
 */
using static Duskroll.Social.Chat.ChatController.ChatMessageObject;

namespace Duskroll.Social.Chat.Windows;

/// <summary>Ticker for other players' achievements.</summary>
public sealed class PlayerEventNotificationMessageController() : BaseNotificationMessageController(top: 160)
{
    protected override NotificationType Type => NotificationType.PlayerEvent;
}
