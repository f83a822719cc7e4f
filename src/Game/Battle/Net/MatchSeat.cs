using Duskroll.Players.Records;

namespace Duskroll.Battle.Net;

/// <summary>A seat in a match, reserved for one player. Members of a squad get the same team.</summary>
public sealed class MatchSeat(UniqueId userId, UserProfile account, UniqueId squad = default)
{
    private long _connectionTokens;

    /// <summary>Private account id.</summary>
    public UniqueId UserId { get; init; } = userId;

    public UniqueId PublicId { get; } = account.publicId;

    public UniqueId Squad { get; init; } = squad;

    /// <summary>The player's profile with tank, cards and ammo.</summary>
    public UserProfile Account { get; init; } = account;

    /// <summary>Token of the player's last connection to the account server, which the game must present. Null keeps the seat
    /// closed.</summary>
    public string? AccessToken { get; set; }

    /// <summary>True when the player has joined another match: the seat is closed for good.</summary>
    public bool IsGivenUp { get; set; }

    /// <summary>Numbers of the tickets that were admitted.</summary>
    internal HashSet<UniqueId> UsedTickets { get; } = [];

    /// <summary>State of the rate limit for connections.</summary>
    internal ref long ConnectionTokens => ref _connectionTokens;
}
