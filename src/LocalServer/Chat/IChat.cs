using static Duskroll.Social.Chat.ChatController;

namespace Duskroll.LocalServer.Chat;

/// <summary>Where the players of an account server chat.</summary>
public interface IChat : IDisposable
{
    int Port { get; }

    /// <summary>Where a room's last messages are had.</summary>
    int HistoryPort { get; }

    bool UsesTls { get; }

    /// <summary>Says something in a room in the name of the game, now or as of another moment. Whom it is about may have changed clan by
    /// that.</summary>
    void Tell(string room, ChatMessageObject message);
}
