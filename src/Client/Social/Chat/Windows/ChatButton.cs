using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Social.Chat.Windows;

[HomePart(HomeEdge.Left, 40)]
public sealed class ChatButton() : HomeButton("chat", Texts.Chat)
{
    private int _revision;

    /// <summary>Opens the legion's room when the badge counts its messages, otherwise the last room.</summary>
    protected override void Open(ScreenManager menus) => ChatWindow.Open(Alert.Count > 0 ? ChatState.Type.CLAN : ChatState.Type.NONE);

    /// <summary>Number of unread messages of the player's legion; 0 while the chat is locked.</summary>
    protected override void Refresh(LocalProfile profile) =>
        Alert.Count = Host.Scenes.Find<MessagesController>() is { IsLocked: false } messages ? messages.UnreadInClan : 0;

    protected override void OnFrame()
    {
        base.OnFrame();
        if (Host.Scenes.Find<MessagesController>() is not { } messages || messages.Revision == _revision
            || App.UserProfile is not { } profile)
            return;
        _revision = messages.Revision;
        Refresh(profile);
    }
}
