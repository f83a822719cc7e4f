/*
 * Wraps the list of found clans, each with its id, name, metadata and member count.
 */
namespace Duskroll.Players.Records.Clans;

/// <summary>Results of a search for clans.</summary>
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
