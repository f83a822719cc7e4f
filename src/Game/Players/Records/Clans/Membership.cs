namespace Duskroll.Players.Records.Clans;

/// <summary>A player's membership, with his rank in the clan.</summary>
public sealed class Membership
{
    public int level;
    public Player? user;

    /// <summary>When the player may apply again, after he was refused, was removed or left.</summary>
    public DateTime? until;
}
