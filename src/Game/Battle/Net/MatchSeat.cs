using Duskroll.Players.Records;

namespace Duskroll.Battle.Net;

/// A place in a match that is kept for one player; nobody else gets it. Who belongs to a squad fights in one team.
public sealed class MatchSeat(UniqueId userId, UserProfile account, UniqueId squad = default)
{
    /// The account's private id.
    public UniqueId UserId { get; } = userId;

    public UniqueId PublicId { get; } = account.publicId;

    public UniqueId Squad { get; } = squad;

    /// Tank, cards, ammo and all that others see of the player.
    public UserProfile Account { get; } = account;
}
