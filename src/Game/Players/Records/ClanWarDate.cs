namespace Duskroll.Players.Records;

/// <summary>Phase of the clan wars today, and the start of the next war.</summary>
public sealed class ClanWarDate
{
    public bool isWarBattleDay, isWarDefinitionDay;
    public DateTime? nextClanWarStartingDate;
}
