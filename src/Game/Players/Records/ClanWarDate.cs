namespace Duskroll.Players.Records;

/// <summary>Which day of the clan-war calendar it is, and when the next war starts.</summary>
public sealed class ClanWarDate
{
    public bool isWarBattleDay, isWarDefinitionDay;
    public DateTime? nextClanWarStartingDate;
}
