namespace Duskroll.Players.Records.Clans;

/// <summary>A player and his level in the clan.</summary>
public sealed class Membership
{
    public int level;
    public Player? user;
}
