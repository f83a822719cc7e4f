namespace Duskroll.Players.Records.Clans;

/// The clans that a search found.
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
