using static Duskroll.Social.Chat.InGameChatController;

namespace Duskroll.Social.Chat;

/// How a bot answers what is said in its battle.
public abstract class BotChatHandler
{
    /// The bot's behaviour runs what takes time; an answer reaches everybody.
    public abstract void OnChatMessageReceived(
        Component host, short userId, InGameChatMessage message, Action<InGameChatMessage> postMessage);
}
