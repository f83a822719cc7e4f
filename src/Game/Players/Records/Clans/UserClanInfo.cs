namespace Duskroll.Players.Records.Clans;

/// <summary>A clan as a list shows it.</summary>
public sealed class UserClanInfo
{
    public UniqueId clanId;
    public string? name;
    public Metadata? metadata;
    public int membershipCount;
}
