namespace Duskroll.Players.Records.Clans;

/// <summary>Whether the clan takes part in the war, and the day of the war.</summary>
public sealed class ClanWarParticipation
{
    public bool participating, isBattleDay, isDefinitionDay;
}
