namespace Duskroll.Players.Records.Clans;

/// A member as the clan lists him.
public sealed class Player
{
    public UniqueId publicId;
    public string? name;
    public PlayerMetadata? metadata;
}
