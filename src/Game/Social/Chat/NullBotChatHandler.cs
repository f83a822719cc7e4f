/*
 * Ignores each message it is handed and never calls postMessage; it holds no state, so one shared
 * Instance serves any host.
 */
namespace Duskroll.Social.Chat;

/// <summary>Never replies.</summary>
public sealed class NullBotChatHandler : BotChatHandler
{
    public static readonly NullBotChatHandler Instance = new();

    private NullBotChatHandler()
    {
    }

    public override void OnChatMessageReceived(
        Component host,
        short userId,
        InGameChatController.InGameChatMessage message,
        Action<InGameChatController.InGameChatMessage> postMessage)
    {
    }
}
