namespace Duskroll.Players.Records;

/// <summary>The server's configuration, which overrides the game's built-in data. Missing members change nothing.</summary>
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

    /// <summary>The token shop. The game requests it separately.</summary>
    public IntegralShopMetadata? tokenShop;
}
