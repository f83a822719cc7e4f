namespace Duskroll.Players.Records.Clans;

/// <summary>A member as the clan lists him.</summary>
public sealed class Player
{
    public UniqueId publicId;
    public string? name;
    public PlayerMetadata? metadata;
}
