using System.Threading.Tasks;
using Duskroll.Battle.Net;
using Duskroll.LocalServer.Rooms;

namespace Duskroll.LocalServer.Accounts;

/// <summary>Gives the room servers access to the accounts.</summary>
internal sealed class RoomAccounts(AccountServer server) : IRoomAccounts
{
    public async Task<bool> Pay(UniqueId userId, UniqueId battleId, int gold, string what)
    {
        try
        {
            return await server.Use(userId, player =>
            {
                player.PayInBattle(battleId, gold);
                return true;
            });
        }
        catch (Refusal)
        {
            Log.Debug($"{what} is refused: the player can't pay for it");
            return false;
        }
    }

    /// <summary>The player also leaves a squad or lobby that he has joined on his way into the battle: its own battle would take him out of
    /// this one.</summary>
    public async Task SpendFuel(UniqueId userId, UniqueId playDataId, UniqueId battleId)
    {
        var publicId = await server.Use(userId, player =>
        {
            player.BeginBattle(battleId, playDataId);
            return player.User.publicId;
        });
        if (server.Parties.Leave(userId))
            server.Matches.Leave(userId);
        server.Legions.LeaveLobby(publicId);
    }

    public async Task Fall(UniqueId userId, UniqueId battleId) => await server.Use(userId, player =>
    {
        player.FallInBattle(battleId);
        return true;
    });

    public async Task Leave(UniqueId userId, UniqueId battleId, UsedStock used) => await server.Use(userId, player =>
    {
        player.LeaveBattle(battleId, used);
        return true;
    });

    public Task End(UniqueId? battleId)
    {
        server.Legions.AnnounceClashEnd(battleId);
        server.AnnounceToOutdated();
        if (battleId == null)
            server.RefundLostBattles();
        return Task.CompletedTask;
    }

    /// <summary>Credits a match to its players; a repeated report changes nothing. The battle's own day and week count for players who
    /// haven't been here since.</summary>
    public async Task Report(MatchReport report)
    {
        var isKept = true;
        // Bots have no account.
        foreach (var entry in report.Players.Where(static entry => !entry.Info.IsBot))
            isKept &= await server.TryUse(entry.Info.UserId, player => player.Finish(report, entry), report.Ended);
        server.Legions.EndClash(report);
        if (!isKept)
            throw new IOException("Some players couldn't be credited");
    }
}
