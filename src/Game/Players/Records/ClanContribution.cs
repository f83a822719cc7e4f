namespace Duskroll.Players.Records;

/// <summary>Members' contributions to the clan's mission, by public id.</summary>
public class ClanContribution
{
    public Dictionary<UniqueId, int>? contributions;
}
