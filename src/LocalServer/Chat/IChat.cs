using static Duskroll.Social.Chat.ChatController;

namespace Duskroll.LocalServer.Chat;

/// Where the players of an account server chat.
public interface IChat : IDisposable
{
    int Port { get; }

    /// Where a room's last messages are had.
    int HistoryPort { get; }

    bool UsesTls { get; }

    /// Says something in a room in the name of the game, now or as of another moment. Whom it is about may have changed clan by
    /// that.
    void Tell(string room, ChatMessageObject message);
}
