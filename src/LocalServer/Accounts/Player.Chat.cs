using Duskroll.Players.Records;
using Duskroll.Social.Chat;
using static Duskroll.Social.Chat.ChatController.ChatMessageObject;

namespace Duskroll.LocalServer.Accounts;

public sealed partial class Player
{
    /// Tells a clan in its room what this player has brought about there, once it is kept. It is about himself unless somebody
    /// else is told; a new owner is named beside him. What has become of him reaches his place in the chat, too.
    public void TellClan(UniqueId clanId, ChatMessageType what, UserProfile? about = null, UserProfile? newOwner = null)
    {
        var message = new ChatAccounts(server).Describe(clanId, what, User, about ?? User, newOwner);
        if (server.FindClient(User.id) is { } client)
            client.Later(() => server.Chat?.Tell(ChatRooms.OfClan(clanId), message));
        else
            server.Chat?.Tell(ChatRooms.OfClan(clanId), message);
    }
}
