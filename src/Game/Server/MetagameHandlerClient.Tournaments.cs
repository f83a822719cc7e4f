/*
 * Sends tournament requests at once, without the profile's lock, so they may overlap others. Each
 * message carries the player's private id beside the public id that the caller gives. A refusal
 * gives null, but an accepted claim whose answer lacks "chestRewards" throws InvalidDataException.
 */
using Duskroll.Players.Records;
using Duskroll.Server.Routes;

namespace Duskroll.Server;

public sealed partial class MetagameHandlerClient
{
    public NetworkCoroutineTask<UserTournaments?> GetTournaments(UniqueId publicId) =>
        Ask<UserTournaments>(TournamentHandler.GetTournaments, Hold.Nothing, ("publicId", publicId));

    public NetworkCoroutineTask<UserTournament?> EnterTournament(UniqueId publicId, UniqueId tournamentId) =>
        Ask<UserTournament>(TournamentHandler.EnterTournament, Hold.Nothing, ("publicId", publicId), ("tournamentId", tournamentId));

    /// <summary>A refusal may also be returned as the rewards' error.</summary>
    public NetworkCoroutineTask<ChestRewards?> CollectTournamentRewards(UniqueId publicId, UniqueId tournamentId) =>
        AskFor<ChestRewards>(
            "chestRewards", TournamentHandler.CollectTournamentReward, ("publicId", publicId), ("tournamentId", tournamentId));
}
