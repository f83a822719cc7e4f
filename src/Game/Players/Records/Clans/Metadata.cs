/*
 * Carries the descriptive part that full clans and list entries share.
 */
namespace Duskroll.Players.Records.Clans;

/// <summary>A clan's public description.</summary>
public sealed class Metadata
{
    public Icon? icon;
    public UniqueId minimumRank;
    public long score;
    public string? description;
}
