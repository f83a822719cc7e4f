namespace Duskroll.Players.Records.Clans;

/// A clan as a list shows it.
public sealed class UserClanInfo
{
    public UniqueId clanId;
    public string? name;
    public Metadata? metadata;
    public int membershipCount;
}
