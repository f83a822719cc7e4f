/*
 * Answers requests about the war of a legion: its state, contributions, results, rewards and the
 * lobby for joint battles. The work is done by server.Legions, or by the player when he claims his
 * reward; these methods pass the arguments on and shape the answers.
 */
using System.Text.Json.Nodes;
using Duskroll.Players.Records.Clans;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

// Wars between legions, from the player's side, and their clashes.
public static partial class LegionRoutes
{
    /// <summary>The key is present even without a war.</summary>
    [Route(UserHandler.GetCurrentClanWar)]
    public static JsonObject GetCurrentClanWar(Player player, AccountServer server, UniqueId clanId) =>
        new() { ["clanWar"] = player.Legion?.Id == clanId ? Json.Write(server.Legions.ShownTo(player)) : null };

    [Route(UserHandler.GetClanWarContributions)]
    public static ClanWarContributions GetClanWarContributions(Player player, AccountServer server, UniqueId clanId) =>
        server.Legions.ContributionsOf(player, clanId);

    /// <summary>
    /// The player has no influence on the result: clanId alone picks the legion, and offset and
    /// limit pick the part of its results.
    /// </summary>
    [Route(UserHandler.GetLastClanWarBattles)]
    public static ClanWarResults GetLastClanWarBattles(Player player, AccountServer server, UniqueId clanId, int offset, int limit) =>
        server.Legions.ResultsOf(clanId, offset, limit);

    /// <summary>
    /// When RewardsOf gives null, the answer has an empty list of chests and enoughContribution
    /// keeps its default, false. Otherwise the crates are shown, without being claimed here.
    /// </summary>
    [Route(UserHandler.GetClanWarReward)]
    public static ClanWarRewardsSummary GetClanWarReward(Player player, AccountServer server) =>
        server.Legions.RewardsOf(player) is var (_, crates) ? new() { enoughContribution = true, chests = crates } : new() { chests = [] };

    [Route(UserHandler.ClaimClanWarReward)]
    public static ClanWarRewards ClaimClanWarReward(Player player) => player.ClaimClanWar();

    [Route(BattleHandler.SetSyncBattleParticipation)]
    public static void SetSyncBattleParticipation(Player player, AccountServer server, bool ready) =>
        server.Legions.SetReady(player, ready);

    [Route(BattleHandler.JoinSyncBattleLobby)]
    public static void JoinSyncBattleLobby(Player player, AccountServer server) => server.Legions.EnterLobby(player);

    /// <summary>
    /// Takes the public id, unlike EnterLobby, which takes the player himself.
    /// </summary>
    [Route(BattleHandler.LeaveSyncBattleLobby)]
    public static void LeaveSyncBattleLobby(Player player, AccountServer server) => server.Legions.LeaveLobby(player.User.publicId);
}
