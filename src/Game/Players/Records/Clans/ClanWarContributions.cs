namespace Duskroll.Players.Records.Clans;

/// What the members added to the clan war.
public sealed class ClanWarContributions
{
    public List<ClanWarContribution>? contributions;
}
