/*
 * Sets up the ticker for messages of type Notification and puts a coloured, escaped label before
 * the text that the base class supplies.
 */
using Duskroll.Engine.Text;
using static Duskroll.Social.Chat.ChatController.ChatMessageObject;

namespace Duskroll.Social.Chat.Windows;

/// <summary>Ticker for notifications from the game.</summary>
public sealed class NotificationMessageController() : BaseNotificationMessageController(top: 116)
{
    protected override NotificationType Type => NotificationType.Notification;

    public override string GetNotificatinoMsg() => $"<color=#30D7FF>{Markup.Escape(Texts.FromTheGame)}</color> {base.GetNotificatinoMsg()}";
}
