namespace Duskroll.Players.Records.Clans;

/// Whether the clan takes part in the war, and the day of the war.
public sealed class ClanWarParticipation
{
    public bool participating, isBattleDay, isDefinitionDay;
}
