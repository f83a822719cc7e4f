namespace Duskroll.Players.Records.Clans;

/// <summary>The clans that the server suggests to a player.</summary>
public sealed class SuggestedClans
{
    public List<SuggestedClan>? clans;

    public sealed class SuggestedClan
    {
        public UniqueId publicId;
        public string? name;
        public int membershipCount;
        public Metadata? metadata;
    }
}
