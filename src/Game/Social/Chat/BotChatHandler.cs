using static Duskroll.Social.Chat.InGameChatController;

namespace Duskroll.Social.Chat;

/// <summary>How a bot answers what is said in its battle.</summary>
public abstract class BotChatHandler
{
    /// <summary>The bot's behaviour runs what takes time; an answer reaches everybody.</summary>
    public abstract void OnChatMessageReceived(
        Component host, short userId, InGameChatMessage message, Action<InGameChatMessage> postMessage);
}
