namespace Duskroll.Players.Records;

/// The player's tournaments.
public sealed class UserTournaments
{
    public List<UserTournament>? tournaments;
}
