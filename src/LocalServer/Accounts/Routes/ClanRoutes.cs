using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// To which clan somebody belongs, and who else does.
public static class ClanRoutes
{
    /// The client keeps its own list where one is missing here.
    [Route(ClanHandler.GetUserClans)]
    public static UserClan GetUserClans(Player player, AccountServer server) =>
        new() { clans = new() { approved = server.Clan is { } clan ? [clan.Summary] : [], pendingApplications = [], pendingInvites = [] } };

    [Route(ClanHandler.GetClan)]
    public static Clan GetClan(Player player, AccountServer server, UniqueId clanId) =>
        server.Clan is { } clan && clan.Id == clanId ? clan.Describe() : throw new Refusal("There is no such clan");

    /// Without wars nobody has a score yet, nor had another place before.
    [Route(ClanHandler.GetTopClansByTrophies)]
    public static Rankings.LegionInfos GetTopClansByTrophies(Player player, AccountServer server, int page, int pageSize) => new()
    {
        clans = server.Clan is { Summary: var clan } && page == 0 && pageSize > 0
            ? [new() { clanId = clan.clanId, name = clan.name, metadata = clan.metadata, rank = 1, currentRank = 1, previousRank = -1 }]
            : [],
        success = true,
    };
}
