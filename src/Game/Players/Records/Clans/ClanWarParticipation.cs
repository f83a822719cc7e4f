namespace Duskroll.Players.Records.Clans;

/// <summary>Whether the clan takes part in the war, and the war's phase today.</summary>
public sealed class ClanWarParticipation
{
    public bool participating, isBattleDay, isDefinitionDay;
}
