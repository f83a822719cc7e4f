namespace Duskroll.Players.Records.Clans;

/// The players who wait, were invited, refused or banned.
public sealed class Memberships
{
    public List<Membership>? pendingApplications, pendingInvites, denied, banned;
}
