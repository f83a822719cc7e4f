namespace Duskroll.Players.Records.Clans;

/// <summary>Players with an application, an invitation, a refusal or a ban.</summary>
public sealed class Memberships
{
    public List<Membership>? pendingApplications, pendingInvites, denied, banned;
}
