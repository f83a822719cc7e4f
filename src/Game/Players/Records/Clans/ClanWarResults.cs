namespace Duskroll.Players.Records.Clans;

/// <summary>The clan's last wars.</summary>
public sealed class ClanWarResults
{
    public List<ClanWarResult>? clanWarBattles;
}
