namespace Duskroll.Players.Records;

/// The clan's mission with what every member added to it.
public sealed class FullClanMission : ClanContribution
{
    public ClanMissions? clanMission;
}
