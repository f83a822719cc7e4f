using Duskroll.Players.Records;

namespace Duskroll.Battle.Net;

/// <summary>A place in a match that is kept for one player; nobody else gets it. Who belongs to a squad fights in one team.</summary>
public sealed class MatchSeat(UniqueId userId, UserProfile account, UniqueId squad = default)
{
    private long _rested;

    /// <summary>The account's private id.</summary>
    public UniqueId UserId { get; init; } = userId;

    public UniqueId PublicId { get; } = account.publicId;

    public UniqueId Squad { get; init; } = squad;

    /// <summary>Tank, cards, ammo and all that others see of the player.</summary>
    public UserProfile Account { get; init; } = account;

    /// <summary>What the player's game proves itself with: the token of the last connection on which he signed in. Without one nobody
    /// gets the seat.</summary>
    public string? AccessToken { get; set; }

    /// <summary>He fights elsewhere: nobody gets in for him any more.</summary>
    public bool IsGivenUp { get; set; }

    /// <summary>When he may connect as often at once as ever.</summary>
    internal ref long Rested => ref _rested;
}
