namespace Duskroll.Players.Records.Clans;

/// <summary>The clans that a search found.</summary>
public sealed class SearchedClans
{
    public List<SearchedClan>? clans;

    public sealed class SearchedClan
    {
        public string? name;
        public Metadata? metadata;
        public int membershipCount;
        public UniqueId clanId;
    }
}
