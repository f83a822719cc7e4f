using Answer = System.Threading.Tasks.Task<Duskroll.LocalServer.Chat.ChatPerson?>;

namespace Duskroll.LocalServer.Chat;

/// What the chat server asks of the accounts, from any thread. Without an answer it throws an <see cref="IOException"/>.
public interface IChatAccounts
{
    /// Who has signed in with this ticket; nobody when it proves nothing.
    Answer Admit(Server.RoomTicket ticket);

    /// How somebody is now.
    Answer Find(UniqueId publicId);

    /// Somebody listens to those who speak this language.
    System.Threading.Tasks.Task Hear(Listener listener);

    sealed record Listener(UniqueId PublicId, string Language);
}
