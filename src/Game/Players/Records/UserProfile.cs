namespace Duskroll.Players.Records;

/// <summary>The server's record of a player: complete for the signed-in player, otherwise only the public part.</summary>
public sealed partial class UserProfile
{
    public UniqueId id;
    public string? name;
    public UniqueId countryFlagId, publicId, rankId, levelId, leagueId, previousLeague;
    public int firstIapBonusStatus, newFirstIapBonusStatus, negativeBattleTimes;
    public DateTime? claimInviteRewardsTime;
    public List<UniqueId>? medals;
    public int availableNicknameChanges;
    public string? subLeague, leagueScore;
    public DateTime? nextLeagueReset;
    public UniqueId activeTankId, activePatternId, activeDecalId;
    public List<UniqueId>? equippedAmmos;
    public int totalBattles, totalWins, totalLoses, totalKills, totalDeaths, totalScore, shotsFired, shotsOnTarget;
    public int distanceDriven;

    /// <summary>Number of lost battles without teams in which the player reached the upper half of the places.</summary>
    public int highPlaces;
    public bool facebookSync, gamecenterSync, googleplaySync, appleSync;
    public DateTime? bannedUntil, bannedFromChatUntil;
    public UniqueId powerUpCardSlot1, powerUpCardSlot2, powerUpCardSlot3;
    public ClanWar? clanWar;
    public ClanWarDate? clanWarDate;
    public int vipPoints;
    public DateTime? lastLoginDate, lastVipLoginDate;
    public UniqueId activeCouponId;
    public DateTime? activeCouponExpiringDate;
    public List<UniqueId>? pendingCouponsIds;
    public UniqueId activeVipHcRewardId;
    public DateTime? activeVipHcRewardExpiringDate;
    public List<UniqueId>? pendingVipHcRewardsIds;
    public List<Tank>? duroz;
    public List<Decal>? decals;
    public List<Pattern>? patterns;
    public List<InventoryItem>? inventoryItems;
    public UniqueId clanId;
    public string? clanName;
    public UniqueId clanIdContributingTo;
    public DateTime lastClanMissionContributionDate;
    public List<PlayingMode>? playModes;
    public Dictionary<UniqueId, int>? tokenCollection;
    public int resourcesActivityWeek;
    public Clan? clans;
    public int softCurrency, hardCurrency, energy, techTreePoints;
    public DateTime? vipEndingDate, vipInitialDate, freeEnergyEndingDate;
    public bool finishedTutorial, finishedCustomsTutorial, finishedDurozTutorial, finishedBattleTutorial;
    public bool finishedEditUserTutorial, finishedLegionTutorial, finishedLeagueTutorial, finishedTechTreeTutorial;
    public bool finishedInventoryTutorial, finishedPowerUpsTutorial, finishedChestsTutorial;
    public bool finishedBattlePackTutorial, finishedAmmoTutorial, finishedConsumeTutorial;
    public int? lastLevelClanTutorialFinished;
    public bool viewedPurchaseReward;

    /// <summary>Contents of paid crates that the player hasn't seen yet.</summary>
    public List<ChestRewards>? paidCrates;

    /// <summary>Number of these crates, from the first, whose contents are already included in this record.</summary>
    public int heldCrates;

    /// <summary>Completed sets of packs whose reward was claimed.</summary>
    public List<UniqueId>? claimedSets;

    /// <summary>When the player came back after a long absence; default once he has collected the gift for it.</summary>
    public DateTime cameBack;

    /// <summary>Rewards of finished missions that the server has paid after their day; null once the game was told.</summary>
    public Email.Annex? missionsPay;
    public DateTime? nextEnergy;
    public bool paying;
    public List<Order>? pendingOrders;
    public List<DiscountOffer>? discountOffers;
    public Dictionary<UniqueId, AdState>? adsStates, packsStates;
    public string? estimatedExpenseDollars, maxSinglePayment;
    public int militaryToken, luckyTicket, engine;
    public LuckDrawStates? luckDrawStates;
    public DateTime createdAt, lastPayTime, lastBattleRewardedDate;
    public List<ChestSlot?>? chestSlots;
    public int numberReceivedChests;
    public List<UniqueId?>? battleDeck;
    public Dictionary<UniqueId, int>? cardCollection, ammoCollection;
    public Dictionary<UniqueId, RemoteOffer>? ordersRemoteOffers;
    public Dictionary<string, AccRechargeData>? accumulativeRecharge;
    public Dictionary<UniqueId, RemoteOfferState>? remoteOffers;
    public List<string> pellix = [];
}
