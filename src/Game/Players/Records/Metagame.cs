namespace Duskroll.Players.Records;

/// <summary>The server's configuration, written over the game data that the game brings along. An absent member changes nothing.</summary>
public sealed partial class Metagame
{
    public GameInfo? game;
    public DailyMissions? dailyMissions;
    public ClanMissions? clanMissions;
    public Battle? battle;
    public InitialUser? initialUser;
    public Store? store;
    public Activity? activity;
    public LuckDraw? luckDraw;
    public FortuneTower? fortuneTower;
    public List<MilitaryMerit>? militaryMerit;
    public NewCheckIn? newCheckInRewards;
    public Clan? clan;
    public PowerUpCards? powerUpCards;
    public Chests? chests;
    public ClanWar? clanWars;
    public PowerupShopStats? powerupShop;
    public List<BattlePack>? battlePacks;

    /// <summary>The season's shop. Games ask for it by a route of its own.</summary>
    public IntegralShopMetadata? tokenShop;
}
