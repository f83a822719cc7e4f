namespace Duskroll.Players.Records.Clans;

/// <summary>A member in a clan's list.</summary>
public sealed class Player
{
    public UniqueId publicId;
    public string? name;
    public PlayerMetadata? metadata;
}
