namespace Duskroll.Players.Records.Clans;

/// The answer to the question for a player's clans.
public sealed class UserClan
{
    public UserClansList? clans;
}
