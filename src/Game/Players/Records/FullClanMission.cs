namespace Duskroll.Players.Records;

/// <summary>The clan's mission with what every member added to it.</summary>
public sealed class FullClanMission : ClanContribution
{
    public ClanMissions? clanMission;
}
