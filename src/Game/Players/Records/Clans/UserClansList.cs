namespace Duskroll.Players.Records.Clans;

/// <summary>Clans that the player is in, has applied to or is invited to.</summary>
public sealed class UserClansList
{
    public List<UserClanInfo>? approved, pendingApplications, pendingInvites;
}
