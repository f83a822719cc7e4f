/*
 * Feeds chat history to MessagesController and checks which message texts the open ChatWindow
 * shows, from top to bottom. The constructor sets the preference and the clan, then adds both
 * controllers to the current scene; only after that does the test open the window, hand over
 * messages and let some frames pass.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Storage;
using Duskroll.Players;
using Duskroll.Social.Chat;
using Duskroll.Social.Chat.Windows;
using Duskroll.Tests.Ui;
using static Duskroll.Social.Chat.ChatController;
using static Duskroll.Social.Chat.ChatController.ChatMessageObject;

namespace Duskroll.Tests.Chat;

/// The chat as the player sees it.
public sealed class ChatWindowTests : WindowTest
{
    private readonly MessagesController _messages;
    private readonly UserInfo _marek = new() { publicID = UniqueId.Generate(), name = "Marek" };
    private readonly UserInfo _polly = new() { publicID = UniqueId.Generate(), name = "Polly" };

    public ChatWindowTests()
    {
        // Written before MessagesController is added, so the value is already there whenever the
        // controller reads it.
        Host.Get<Preferences>().Set(MessagesController.CheckTermsOfServiceSaveKey, 1);
        Profile.PlayerClan = new() { Clan = new() { publicId = UniqueId.Generate(), name = "Night Column", ownerPublicID = Profile.PublicId } };
        Host.Scenes.Current.Add(new ChatController());
        _messages = Host.Scenes.Current.Add(new MessagesController());
        Frame();
    }

    [Fact]
    public void WhatWasSaidStandsThere()
    {
        var window = Open<ChatWindow>();
        _messages.GlobalHistoryReceived([Say(_marek, "hello", 3), Say(_polly, "hi", 2)]);
        Frames(5);
        Assert.Equal(["hello", "hi"], Shown(window));
    }

    /// <summary>
    /// Orders by placement, largest centre Y first, and not by place in the object tree. So
    /// "hello", three minutes old, must stand at a larger Y than "hi", two minutes old.
    /// </summary>
    private static IEnumerable<string> Shown(ChatWindow window) =>
        window.Object.GetAllBelow<MessageItem>().OrderBy(static item => -item.Placement.GetBounds().Centre.Y).Select(static item => item.Info!.Message);

    private ChatMessage Say(UserInfo from, string text, int minutesAgo, ChatMessageType type = ChatMessageType.Normal, UserInfo? about = null) => new("", new()
    {
        id = UniqueId.Generate(), timestamp = App.ServerTime.AddMinutes(-minutesAgo), type = type, message = text, requestor = from, player = about,
    });
}
