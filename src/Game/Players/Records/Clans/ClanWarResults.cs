namespace Duskroll.Players.Records.Clans;

/// The clan's last wars.
public sealed class ClanWarResults
{
    public List<ClanWarResult>? clanWarBattles;
}
