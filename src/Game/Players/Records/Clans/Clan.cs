namespace Duskroll.Players.Records.Clans;

/// A clan with its roster.
public sealed class Clan
{
    public string? name;
    public Metadata? metadata;
    public int clanType, membershipCount;
    public Player? owner;
    public List<Membership>? roster;
    public Memberships? memberships;
    public ClanWarParticipation? clanWar;
}
