using System.Text.Json.Nodes;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;

namespace Duskroll.LocalServer.Accounts;

/// The one clan that a server can be started with. All who play there are in it, and who came first owns it. Nothing of it
/// stands in the accounts: without it they are as free as before.
public sealed class HomeClan(string name, AccountFile file)
{
    /// Nobody can apply: whoever could is in it already.
    private const int Closed = 2;

    private readonly Metadata _metadata = new() { icon = new(), description = "Everybody who plays on this server" };

    public UniqueId Id { get; } = UniqueId.GenerateName(UniqueId.NamespaceOID, name);

    public UserClanInfo Summary => new() { clanId = Id, name = name, metadata = _metadata, membershipCount = file.Count };

    /// Shows the clan in what somebody's profile tells.
    public void AddTo(JsonObject user)
    {
        (user["clanId"], user["clanName"]) = (Json.Write(Id), name);
        user["clans"] = new JsonObject { ["approved"] = new JsonArray(Json.Write(Summary)) };
    }

    /// The client puts the owner beside the roster by itself.
    public Clan Describe()
    {
        var members = file.ReadAll().Select(account => MemberOf(account.User)).ToList();
        return new()
        {
            name = name,
            metadata = _metadata,
            clanType = Closed,
            membershipCount = members.Count,
            owner = members[0].user,
            roster = members[1..],
            memberships = new() { pendingApplications = [], pendingInvites = [], denied = [], banned = [] },
            clanWar = new(),
        };
    }

    private static Membership MemberOf(UserProfile user) => new()
    {
        level = 1,
        user = new()
        {
            publicId = user.publicId,
            name = user.name,
            metadata = new()
            {
                countryFlagId = user.countryFlagId,
                rankId = user.rankId,
                totalScore = user.totalScore,
                leagueScore = int.TryParse(user.leagueScore, out var score) ? score : 0,
                leagueId = user.leagueId,
                subLeague = user.subLeague,
            },
        },
    };
}
