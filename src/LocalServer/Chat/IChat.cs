using static Duskroll.Social.Chat.ChatController;

namespace Duskroll.LocalServer.Chat;

/// <summary>The chat of an account server's players.</summary>
public interface IChat : IDisposable
{
    int Port { get; }

    /// <summary>Port of the HTTP server for the rooms' history.</summary>
    int HistoryPort { get; }

    bool UsesTls { get; }

    /// <summary>Posts a message of the game itself, dated now unless it has a timestamp. Refreshes what is known of the players in it, who
    /// may have changed their legion.</summary>
    void Tell(string room, ChatMessageObject message);
}
