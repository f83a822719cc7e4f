namespace Duskroll.Players.Records.Clans;

/// What a clan shows of itself.
public sealed class Metadata
{
    public Icon? icon;
    public UniqueId minimumRank;
    public long score;
    public string? description;
}
