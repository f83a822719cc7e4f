using Duskroll.Players.Records;

namespace Duskroll.Battle.Net;

/// A place in a match that is kept for one player; nobody else gets it. Who belongs to a squad fights in one team.
public sealed class MatchSeat(UniqueId userId, UserProfile account, UniqueId squad = default)
{
    /// The account's private id.
    public UniqueId UserId { get; init; } = userId;

    public UniqueId PublicId { get; } = account.publicId;

    public UniqueId Squad { get; init; } = squad;

    /// Tank, cards, ammo and all that others see of the player.
    public UserProfile Account { get; init; } = account;

    /// What the player's game proves itself with: the token of the last connection on which he signed in. Without one nobody
    /// gets the seat.
    public string? AccessToken { get; set; }
}
