namespace Duskroll.Players.Records.Clans;

/// <summary>The clans a player is in, applied to or was invited by.</summary>
public sealed class UserClansList
{
    public List<UserClanInfo>? approved, pendingApplications, pendingInvites;
}
