namespace Duskroll.Players.Records.Clans;

/// <summary>The players who wait, were invited, refused or banned.</summary>
public sealed class Memberships
{
    public List<Membership>? pendingApplications, pendingInvites, denied, banned;
}
