namespace Duskroll.Players.Records;

/// What each member, by public id, added to the clan mission.
public class ClanContribution
{
    public Dictionary<UniqueId, int>? contributions;
}
