namespace Duskroll.Players.Records.Clans;

/// <summary>What a clan shows of itself.</summary>
public sealed class Metadata
{
    public Icon? icon;
    public UniqueId minimumRank;
    public long score;
    public string? description;
}
