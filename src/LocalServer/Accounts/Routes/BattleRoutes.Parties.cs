using System.Text.Json.Nodes;
using Duskroll.LocalServer.Accounts.Legions;
using Duskroll.LocalServer.Rooms;
using Duskroll.Players.Records;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

// Squads of a legion. Changes reach its members as push messages.
public static partial class BattleRoutes
{
    [Route(BattleHandler.CreateParty)]
    public static void CreateParty(
        Player player, AccountServer server, UniqueId clanId, UniqueId modeId, int expectedEnergy, UniqueId mapId = default)
    {
        var legion = RequireClan(player, clanId);
        var mode = Parties.RequireMode(player, modeId);
        player.RequireBattle(mode, expectedEnergy);
        player.CallLegion(isIntoSquad: true);
        server.Parties.Create(player, legion, mode, mapId);
    }

    [Route(BattleHandler.JoinParty)]
    public static FriendlyBattleParty.Party JoinParty(Player player, AccountServer server, UniqueId partyId, UniqueId clanId)
    {
        player.CallLegion();
        return server.Parties.Join(player, RequireClan(player, clanId), partyId);
    }

    /// <summary>The squad may already be looking for a battle, which then begins without him.</summary>
    [Route(BattleHandler.LeaveParty)]
    public static void LeaveParty(Player player, AccountServer server)
    {
        server.Parties.Leave(player.User.id);
        server.Matches.Leave(player.User.id);
    }

    [Route(BattleHandler.ChangeStateOnParty)]
    public static void ChangeStateOnParty(Player player, AccountServer server, UniqueId partyId, bool ready, int expectedEnergy)
    {
        if (ready && player.Legion is { } legion && server.Parties.Of(legion).parties!.Find(party => party.party == partyId) is { } party)
            player.RequireFuelFor(party.modeId, expectedEnergy);
        player.CallLegion();
        server.Parties.SetReady(player, partyId, ready);
    }

    [Route(BattleHandler.UpdatePartyMap)]
    public static void UpdatePartyMap(Player player, AccountServer server, UniqueId partyId, UniqueId modeId, UniqueId mapId = default)
    {
        player.CallLegion();
        server.Parties.Choose(player, partyId, Parties.RequireMode(player, modeId), mapId);
    }

    [Route(BattleHandler.GetPartiesForClan)]
    public static FriendlyBattleParty.Parties GetPartiesForClan(Player player, AccountServer server, UniqueId clanId)
    {
        var squads = server.Parties.Of(RequireClan(player, clanId));
        squads.fought = server.Parties.FindFought(player.User.id);
        return squads;
    }

    /// <summary>Called by a player who waits for a mate's next squad; the mate is notified. Says nothing about players of other legions. A
    /// mate in battle isn't away, even if he has lost the connection to this server.</summary>
    [Route(BattleHandler.IsMateAway)]
    public static JsonObject IsMateAway(Player player, AccountServer server, UniqueId mateId)
    {
        var (isMate, isFighting) = (player.Legion?.Find(mateId) != null, server.Find(mateId) is { StandsInBattle: true });
        // Rate-limited because of manipulated clients: the game asks every ten seconds.
        if (isMate && !isFighting && server.LegionCalls.Take(player.User.publicId) == TimeSpan.Zero)
            server.Legions.Push(
                [mateId], "party.awaited", new() { ["by"] = Json.Write(player.User.publicId), ["name"] = player.User.name });
        return new() { ["isAway"] = isMate && !isFighting && !server.Legions.IsHere(mateId), ["isFighting"] = isMate && isFighting };
    }

    [Route(BattleHandler.GetRoomServer)]
    public static JsonObject FindPartyMatch(Player player, AccountServer server, UniqueId partyId, int expectedEnergy)
    {
        server.Parties.Fight(player, partyId, expectedEnergy);
        return SearchStarted();
    }

    private static Legion RequireClan(Player player, UniqueId clanId) =>
        player.Legion is { } legion && legion.Id == clanId ? legion : throw new Refusal("He isn't in this clan");
}
