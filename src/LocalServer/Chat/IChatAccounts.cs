using Answer = System.Threading.Tasks.Task<Duskroll.LocalServer.Chat.ChatPerson?>;

namespace Duskroll.LocalServer.Chat;

/// <summary>What the chat server asks the account server. Thread-safe. Calls throw an <see cref="IOException"/> when there is no
/// response.</summary>
public interface IChatAccounts
{
    /// <summary>The player who has signed in with this ticket; null when it is invalid.</summary>
    Answer Admit(Server.RoomTicket ticket);

    /// <summary>The player's current data.</summary>
    Answer Find(UniqueId publicId);

    /// <summary>Called when a player enters the room of a language, which becomes his own.</summary>
    System.Threading.Tasks.Task Hear(Listener listener);

    /// <summary>Called when a player wants his achievements announced. Returns each in all languages, once.</summary>
    System.Threading.Tasks.Task<List<Dictionary<string, string>>> TakeFeats(UniqueId publicId);

    sealed record Listener(UniqueId PublicId, string Language);
}
