namespace Duskroll.Players.Records.Clans;

/// <summary>Clans that the server suggests to the player.</summary>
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
