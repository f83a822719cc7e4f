namespace Duskroll.Players.Records.Clans;

/// A player and his level in the clan.
public sealed class Membership
{
    public int level;
    public Player? user;
}
