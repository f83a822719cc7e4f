using Duskroll.Engine.Interface;
using Duskroll.Home;

namespace Duskroll.Social.Chat.Windows;

/// <summary>Has the player hear the chat as long as he is in the menus.</summary>
public sealed class ChatAtHome : HomeController
{
    protected override void OnCreated()
    {
        Object.Add(new ChatController());
        Object.Add(new MessagesController());
        var canvas = new Canvas
        {
            Order = 5, TakesKeys = false, Children = [new NotificationMessageController(), new PlayerEventNotificationMessageController()],
        };
        Object.AddChild(canvas.Object);
    }
}
