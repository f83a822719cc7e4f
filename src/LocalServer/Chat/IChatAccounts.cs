using Answer = System.Threading.Tasks.Task<Duskroll.LocalServer.Chat.ChatPerson?>;

namespace Duskroll.LocalServer.Chat;

/// <summary>What the chat server asks of the accounts, from any thread. Without an answer it throws an <see cref="IOException"/>.</summary>
public interface IChatAccounts
{
    /// <summary>Who has signed in with this ticket; nobody when it proves nothing.</summary>
    Answer Admit(Server.RoomTicket ticket);

    /// <summary>How somebody is now.</summary>
    Answer Find(UniqueId publicId);

    /// <summary>Somebody listens to those who speak this language.</summary>
    System.Threading.Tasks.Task Hear(Listener listener);

    /// <summary>Somebody would like others to hear what he has achieved: that, each in all languages. It is told once.</summary>
    System.Threading.Tasks.Task<List<Dictionary<string, string>>> TakeFeats(UniqueId publicId);

    sealed record Listener(UniqueId PublicId, string Language);
}
