/*
 * Wraps the list of tournament states, which may be null.
 */
namespace Duskroll.Players.Records;

/// <summary>The player's tournaments.</summary>
public sealed class UserTournaments
{
    public List<UserTournament>? tournaments;
}
