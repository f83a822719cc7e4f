namespace Duskroll.Players.Records.Clans;

/// The clans a player is in, applied to or was invited by.
public sealed class UserClansList
{
    public List<UserClanInfo>? approved, pendingApplications, pendingInvites;
}
