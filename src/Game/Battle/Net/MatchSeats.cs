using Duskroll.Data;
using Duskroll.Server;

namespace Duskroll.Battle.Net;

/// <summary>The places of a match that are kept for players, and on which side each of them fights.</summary>
internal sealed class MatchSeats
{
    /// <summary>However often a line breaks, a game comes back by one after the other.</summary>
    private const int MostLinesAtOnce = 10;

    private readonly Dictionary<UniqueId, MatchSeat> _seats = [];
    private readonly Dictionary<UniqueId, GameTeam> _teams = [];

    /// <summary>Those whose players may come.</summary>
    public IEnumerable<MatchSeat> Open => _seats.Values.Where(static seat => !seat.IsGivenUp);

    public void Keep(IReadOnlyList<MatchSeat> seats, bool isTeams)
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

    private TokenBucket Lines => field ??= new TokenBucket(Host.Current.Clock.Source, MostLinesAtOnce, TimeSpan.FromSeconds(1));

    /// <summary>Whether somebody has proved that a seat is his, and hasn't done so far too often just now.</summary>
    public bool Admits(ReadOnlySpan<byte> request) => RoomTicket.TryRead(request, out var ticket)
        && Find(ticket.PublicId) is { AccessToken: { } token } seat && ticket.Opens(RoomTicket.Door.Battle, token)
        && Lines.Take(ref seat.Rested) == TimeSpan.Zero;

    public MatchSeat? Find(UniqueId publicId) => _seats.GetValueOrDefault(publicId) is { IsGivenUp: false } seat ? seat : null;

    public GameTeam TeamOf(MatchSeat seat) => _teams.GetValueOrDefault(seat.PublicId, GameTeam.None);

    /// <summary>In a battle between two legions everybody fights for his own.</summary>
    public bool IsSideOf(UniqueId clanId, GameTeam team)
    {
        var mate = _seats.Values.FirstOrDefault(seat => seat.Account.clanId == clanId);
        return mate != null ? _teams[mate.PublicId] == team : !_teams.ContainsValue(team);
    }

    /// <summary>Squads stay together, the largest first; apart from that each one joins the smaller team.</summary>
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
