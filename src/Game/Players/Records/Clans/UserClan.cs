namespace Duskroll.Players.Records.Clans;

/// <summary>The answer to the question for a player's clans.</summary>
public sealed class UserClan
{
    public UserClansList? clans;
}
