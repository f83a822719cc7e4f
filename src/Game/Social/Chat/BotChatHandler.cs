using static Duskroll.Social.Chat.InGameChatController;

namespace Duskroll.Social.Chat;

/// <summary>Replies of a bot to chat messages in its battle.</summary>
public abstract class BotChatHandler
{
    /// <summary>The host runs delayed replies as coroutines.</summary>
    public abstract void OnChatMessageReceived(
        Component host, short userId, InGameChatMessage message, Action<InGameChatMessage> postMessage);
}
