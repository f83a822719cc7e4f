using System.Collections.Concurrent;
using System.Threading.Tasks;

namespace Duskroll.LocalServer.Accounts;

/// <summary>Keeps the places of disconnected players in squads and lobbies for a while: connections break for a moment, and games also
/// reconnect for a fresh profile. Thread-safe.</summary>
internal sealed class Absences(AccountServer server, AccountFile file)
{
    /// <summary>Time after which a player is no longer ready, so that the leader is asked before the squad fights without him.</summary>
    private static readonly TimeSpan _readyTime = TimeSpan.FromSeconds(3);

    /// <summary>Time after which a player loses his place.</summary>
    private static readonly TimeSpan _placeTime = TimeSpan.FromSeconds(30);

    /// <summary>The latest absence of each player. The time of a former one no longer counts.</summary>
    private readonly ConcurrentDictionary<UniqueId, object> _latest = [];

    /// <summary>Called when a player was disconnected. Ends when he has lost his place, or could keep it.</summary>
    public async Task Begin(UniqueId player)
    {
        var absence = _latest[player] = new object();
        await Task.WhenAll(RunIfAway(_readyTime, () => server.Parties.Unready(player)), RunIfAway(_placeTime, LeavePlaces))
            .ConfigureAwait(false);
        _latest.TryRemove(new(player, absence));

        async Task RunIfAway(TimeSpan time, Action run)
        {
            await Task.Delay(time, server.Time).ConfigureAwait(false);
            if (server.FindClient(player) == null && _latest.GetValueOrDefault(player) == absence)
                run();
        }

        void LeavePlaces()
        {
            server.Parties.Leave(player, isMissing: true);
            // Null once the server has ended.
            if (file.PublicIdOf(player) is { } publicId)
                server.Legions.LeaveLobby(publicId);
        }
    }
}
