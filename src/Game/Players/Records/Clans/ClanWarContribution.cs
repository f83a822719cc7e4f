namespace Duskroll.Players.Records.Clans;

/// What one member added to the clan war.
public sealed class ClanWarContribution
{
    public UniqueId publicId;
    public long contribution;
    public string? name;
    public UniqueId? countryFlagId;
    public UniqueId rankId;
    public bool timeout;
}
