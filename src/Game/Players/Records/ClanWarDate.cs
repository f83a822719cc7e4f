namespace Duskroll.Players.Records;

/// Which day of the clan-war calendar it is, and when the next war starts.
public sealed class ClanWarDate
{
    public bool isWarBattleDay, isWarDefinitionDay;
    public DateTime? nextClanWarStartingDate;
}
