/*
 * Answers the chat's questions about players and turns legion news into chat messages. Admit and
 * Find look a player up and pass him to the private Describe, which joins his user record, his
 * legion and his rights there into one ChatPerson. Hear and TakeFeats change the account and
 * therefore go through the server's Use. The static Describe and Write build the chat's own
 * objects, which PostNews needs too.
 */
using System.Threading.Tasks;
using Duskroll.Data;
using Duskroll.LocalServer.Accounts.Legions;
using Duskroll.LocalServer.Chat;
using Duskroll.LocalServer.Content;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Social.Chat;
using static Duskroll.Social.Chat.ChatController.ChatMessageObject;

namespace Duskroll.LocalServer.Accounts;

/// <summary>Gives the chat access to accounts and legions.</summary>
internal sealed class ChatAccounts(AccountServer server) : IChatAccounts
{
    /// <summary>
    /// With the pause of half a second after each empty attempt, TakeFeats gives up after about
    /// five seconds.
    /// </summary>
    private const int Attempts = 10;

    private static readonly TimeSpan _pause = TimeSpan.FromSeconds(0.5);

    /// <summary>
    /// Gives null unless the player is known, has a client, and the ticket opens the chat's door
    /// with that client's access token.
    /// </summary>
    public Task<ChatPerson?> Admit(RoomTicket ticket) => Task.FromResult(
        server.Find(ticket.PublicId) is { } player && server.FindClient(player.User.id) is { } client
            && ticket.Opens(RoomTicket.Door.Chat, client.AccessToken)
            ? Describe(player)
            : null);

    public Task<ChatPerson?> Find(UniqueId publicId) => Task.FromResult(server.Find(publicId) is { } player ? Describe(player) : null);

    public async Task Hear(IChatAccounts.Listener listener)
    {
        if (ServerTexts.FindLanguage(listener.Language) is not { } language || server.Find(listener.PublicId) is not { } known)
            return;
        // The account is only touched when the language differs, but the client gets it in either
        // case.
        if (known.Account.Language != language)
            await server.Use(known.User.id, player => player.Account.Language = language);
        server.FindClient(known.User.id)?.Language = language;
    }

    /// <summary>Waits for some seconds: the game may ask before the account has recorded the achievement.</summary>
    public async Task<List<Dictionary<string, string>>> TakeFeats(UniqueId publicId)
    {
        // The player is looked up anew in each round, so the wait ends early once he can't be
        // found.
        for (var left = Attempts; left > 0 && server.Find(publicId) is { } known; left--)
        {
            if (await server.Use(known.User.id, static player => player.TakeFeats()) is { Count: > 0 } feats)
                return feats;
            await Task.Delay(_pause, server.Time);
        }
        return [];
    }

    /// <summary>Posts news of a legion into its chat room.</summary>
    public void PostNews(LegionNews news)
    {
        // News without an originator counts as the player's own doing; he is then the requestor as
        // well.
        var isOwn = news.By == default || news.By == news.Who;
        // The guarded Joined arm must stay before the plain one. Joining an auto-join legion by
        // oneself reads as created, while being let in by another member reads as approved.
        var type = news.What switch
        {
            LegionNews.Kind.Applied => ChatMessageType.MembershipCreated,
            LegionNews.Kind.Joined when isOwn && server.Data.Clans.GetType(news.Legion.Type).autoJoin => ChatMessageType.MembershipCreated,
            LegionNews.Kind.Joined => ChatMessageType.MembershipApproved,
            LegionNews.Kind.Denied => ChatMessageType.MembershipDenied,
            LegionNews.Kind.Promoted => ChatMessageType.MemberPromoted,
            LegionNews.Kind.Demoted => ChatMessageType.MemberDemoted,
            LegionNews.Kind.HandedOver => ChatMessageType.ClanOwnershipTransferred,
            LegionNews.Kind.Left or LegionNews.Kind.Removed => ChatMessageType.MemberLeft,
            _ => default,
        };
        // Kinds without a message of their own end here, as does news whose player or originator
        // is unknown.
        if (type == default || server.FindUser(news.Who) is not { } player
            || (isOwn ? player : server.FindUser(news.By)) is not { } requestor)
            return;
        server.Chat?.Tell(ChatRooms.OfClan(news.Legion.Id), new()
        {
            type = type, player = Write(player), newOwner = type == ChatMessageType.ClanOwnershipTransferred ? Write(player) : null,
            requestor = Write(requestor), clan = Describe(news.Legion, server),
        });
    }

    private ChatPerson Describe(Player player)
    {
        var (legion, user) = (player.Legion, Write(player.User));
        // Without a legion, or without an entry among its members, the level is 0.
        var level = legion?.Find(player.User.publicId)?.Level ?? 0;
        (user.membershipCount, user.ownershipCount) = (legion == null ? 0 : 1, level == ClanData.OwnerLevel ? 1 : 0);
        // The counts set just before are 0 or 1, since a player has at most one legion here.
        return new(user)
        {
            Clan = legion == null ? null : Describe(legion, server),
            WarChat = legion == null ? null : server.Legions.ShownTo(player)?.chatId?.ToString(),
            DecidesOnWar = level >= ClanData.LevelToDecideOnWar,
            BannedUntil = player.User.bannedFromChatUntil,
        };
    }

    public static ClanInfo Describe(Legion legion, AccountServer server)
    {
        var type = server.Data.Clans.GetType(legion.Type);
        return new()
        {
            publicID = legion.Id,
            name = legion.Name,
            membershipCount = legion.Members.Count,
            allowApplication = type.allowApplication,
            autoJoin = type.autoJoin,
            metadata = new() { icon = new() { pattern = legion.Sign, background = legion.Colours }, minimumRank = legion.MinimumRank },
        };
    }

    /// <summary>
    /// Leaves the membership and ownership counts unset; only the private Describe fills them.
    /// </summary>
    public static UserInfo Write(UserProfile user) => new()
    {
        publicID = user.publicId,
        name = user.name,
        metadata = new() { countryFlagId = user.countryFlagId, rankId = user.rankId, totalScore = user.totalScore },
    };
}
