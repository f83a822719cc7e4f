using Duskroll.Data;
using Duskroll.Server;

namespace Duskroll.Battle.Net;

/// <summary>The reserved seats of a match and their teams.</summary>
internal sealed class MatchSeats
{
    /// <summary>Rate limit for connections of a player: so many at once, then one per second.</summary>
    private const int MaxConnectionBurst = 10;

    private readonly Dictionary<UniqueId, MatchSeat> _seats = [];
    private readonly Dictionary<UniqueId, GameTeam> _teams = [];

    /// <summary>Seats whose players may still join.</summary>
    public IEnumerable<MatchSeat> Open => _seats.Values.Where(static seat => !seat.IsGivenUp);

    public void Reserve(IReadOnlyList<MatchSeat> seats, bool isTeams)
    {
        foreach (var seat in seats)
            _seats[seat.PublicId] = seat;
        if (isTeams)
            AssignTeams(seats);
    }

    public void Clear()
    {
        _seats.Clear();
        _teams.Clear();
    }

    private TokenBucket ConnectionLimit => field ??= new TokenBucket(
        Host.Current.Clock.Source, MaxConnectionBurst, TimeSpan.FromSeconds(1));

    /// <summary>Authenticates a connection request by its ticket, which is valid once and on this port, within the rate limit.</summary>
    public bool Admits(ReadOnlySpan<byte> request, int port) => RoomTicket.TryRead(request, out var ticket)
        && Find(ticket.PublicId) is { AccessToken: { } token } seat && ticket.Opens(RoomTicket.Door.Battle, token, port)
        && !seat.UsedTickets.Contains(ticket.Number) && ConnectionLimit.Take(ref seat.ConnectionTokens) == TimeSpan.Zero
        && seat.UsedTickets.Add(ticket.Number);

    public MatchSeat? Find(UniqueId publicId) => _seats.GetValueOrDefault(publicId) is { IsGivenUp: false } seat ? seat : null;

    public GameTeam TeamOf(MatchSeat seat) => _teams.GetValueOrDefault(seat.PublicId, GameTeam.None);

    /// <summary>True when a legion fights for this team in a battle between two legions.</summary>
    public bool IsSideOf(UniqueId clanId, GameTeam team)
    {
        var mate = _seats.Values.FirstOrDefault(seat => seat.Account.clanId == clanId);
        return mate != null ? _teams[mate.PublicId] == team : !_teams.ContainsValue(team);
    }

    /// <summary>Keeps squads together, the largest first, and balances the teams.</summary>
    private void AssignTeams(IReadOnlyList<MatchSeat> seats)
    {
        var lead = 0;
        var squads = seats.GroupBy(seat => seat.Squad == UniqueId.Empty ? seat.PublicId : seat.Squad);
        foreach (var squad in squads.OrderByDescending(squad => squad.Count()))
        {
            var team = lead > 0 ? GameTeam.B : GameTeam.A;
            foreach (var seat in squad)
            {
                _teams[seat.PublicId] = team;
                lead += team == GameTeam.A ? 1 : -1;
            }
        }
    }
}
