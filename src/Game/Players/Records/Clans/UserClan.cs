namespace Duskroll.Players.Records.Clans;

/// <summary>Answer to the request for a player's clans.</summary>
public sealed class UserClan
{
    public UserClansList? clans;
}
