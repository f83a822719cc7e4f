/*
 * Adds the chat connection and the message controller to the home object, where windows look them
 * up through the scenes, and puts both kinds of notification on a canvas.
 */
using Duskroll.Engine.Interface;
using Duskroll.Home;

namespace Duskroll.Social.Chat.Windows;

/// <summary>Keeps the chat connected while the menus are open.</summary>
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
