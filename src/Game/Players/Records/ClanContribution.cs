namespace Duskroll.Players.Records;

/// <summary>What each member, by public id, added to the clan mission.</summary>
public class ClanContribution
{
    public Dictionary<UniqueId, int>? contributions;
}
