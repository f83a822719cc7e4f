namespace Duskroll.Players.Records.Clans;

/// <summary>A clan with its roster.</summary>
public sealed class Clan
{
    public string? name;
    public Metadata? metadata;
    public int clanType, membershipCount;
    public Player? owner;

    /// <summary>The member who becomes the owner when the owner leaves.</summary>
    public UniqueId? heirId;
    public List<Membership>? roster;
    public Memberships? memberships;
    public ClanWarParticipation? clanWar;
}
