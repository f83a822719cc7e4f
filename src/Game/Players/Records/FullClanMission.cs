namespace Duskroll.Players.Records;

/// <summary>The clan's mission with all members' contributions.</summary>
public sealed class FullClanMission : ClanContribution
{
    public ClanMissions? clanMission;
}
