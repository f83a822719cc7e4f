namespace Duskroll.Players.Records.Clans;

/// <summary>A member's contribution to the clan war.</summary>
public sealed class ClanWarContribution
{
    public UniqueId publicId;
    public long contribution;
    public string? name;
    public UniqueId? countryFlagId;
    public UniqueId rankId;
    public bool timeout;
}
