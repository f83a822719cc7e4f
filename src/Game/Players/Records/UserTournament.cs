namespace Duskroll.Players.Records;

/// The player's record in one tournament.
public sealed class UserTournament
{
    public UniqueId playerPublicId, tournamentId;
    public int currentWins, currentLoses, matchesStarted;
    public DateTime? lastFreeTournamentPlayedDate;
    public bool isInTournament, pendingAcknowledgeEnd;
    public int timesWonBeforeFreeEntry;
}
