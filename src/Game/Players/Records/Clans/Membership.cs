namespace Duskroll.Players.Records.Clans;

/// <summary>A player and his level in the clan.</summary>
public sealed class Membership
{
    public int level;
    public Player? user;

    /// <summary>Until when somebody who was refused or sent away, or who left, may not ask to join again.</summary>
    public DateTime? until;
}
