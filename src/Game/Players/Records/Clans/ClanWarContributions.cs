namespace Duskroll.Players.Records.Clans;

/// <summary>All members' contributions to the clan war.</summary>
public sealed class ClanWarContributions
{
    public List<ClanWarContribution>? contributions;
}
