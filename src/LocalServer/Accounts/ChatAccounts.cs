using System.Threading.Tasks;
using Duskroll.LocalServer.Accounts.Legions;
using Duskroll.LocalServer.Chat;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Social.Chat;
using static Duskroll.Social.Chat.ChatController.ChatMessageObject;

namespace Duskroll.LocalServer.Accounts;

/// The accounts as the chat sees them.
internal sealed class ChatAccounts(AccountServer server) : IChatAccounts
{
    public Task<ChatPerson?> Admit(RoomTicket ticket) => Task.FromResult(
        server.Find(ticket.PublicId) is { } player && server.FindClient(player.User.id) is { } client && ticket.Proves(client.AccessToken) ? Describe(player) : null);

    public Task<ChatPerson?> Find(UniqueId publicId) => Task.FromResult(server.Find(publicId) is { } player ? Describe(player) : null);

    /// What has happened in a clan, for its room.
    public ChatController.ChatMessageObject Describe(UniqueId clanId, ChatMessageType what, UserProfile requestor, UserProfile player, UserProfile? newOwner) => new()
    {
        type = what, requestor = Write(requestor), player = Write(player), newOwner = newOwner == null ? null : Write(newOwner), clan = DescribeClan(server.Legions.Find(clanId)),
    };

    private ChatPerson Describe(Player player)
    {
        var clan = DescribeClan(player.Legion);
        var user = Write(player.User);
        user.membershipCount = clan == null ? 0 : 1;
        return new(user)
        {
            Clan = clan,
            WarChat = server.Legions.FoughtBy(player.User.publicId)?.Id.ToString(),
            DecidesOnWar = player.Legion?.Find(player.User.publicId)?.Level >= LegionBook.LevelToEdit,
            BannedUntil = player.User.bannedFromChatUntil,
        };
    }

    private static ClanInfo? DescribeClan(Legion? legion) => legion == null ? null : new()
    {
        publicID = legion.Id,
        name = legion.Name,
        membershipCount = legion.Members.Count,
        metadata = new() { icon = new() { pattern = legion.Sign, background = legion.Colours }, minimumRank = legion.MinimumRank },
    };

    private static UserInfo Write(UserProfile user) => new()
    {
        publicID = user.publicId,
        name = user.name,
        metadata = new() { countryFlagId = user.countryFlagId, rankId = user.rankId, totalScore = user.totalScore },
    };
}
