namespace Duskroll.Players.Records.Clans;

/// <summary>Summary of a clan for lists.</summary>
public sealed class UserClanInfo
{
    public UniqueId clanId;
    public string? name;
    public Metadata? metadata;
    public int membershipCount;
}
