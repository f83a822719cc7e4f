namespace Duskroll.Players.Records.Clans;

/// <summary>What the members added to the clan war.</summary>
public sealed class ClanWarContributions
{
    public List<ClanWarContribution>? contributions;
}
