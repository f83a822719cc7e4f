namespace Duskroll.Players.Records.Clans;

/// The clans that the server suggests to a player.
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
