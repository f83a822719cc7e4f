/*
 * Supplies balance values and game data for the local player. Numbers, times and unlock levels sit
 * in Tunable fields behind properties that read and write Value, while the lists of ads, chests
 * and cards are exposed directly. VIP factors are computed from App.UserProfile, and the
 * catalogues of tanks, cards, levels and packs are forwarded from GameData.Current or App, so
 * those have to be ready before the catalogues are read.
 */
using Duskroll.Career;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Shop;

namespace Duskroll.Players;

/// <summary>The metagame's balance. The server's configuration may override it.</summary>
[RecordFolder("balance")]
public sealed class UserLocalProfileData : DataRecord, LocalProfile.IData, IOverridable
{
    private Tunable<int> _maxEnergyNormalPlayer;
    private Tunable<int> _maxEnergyPayingPlayer;
    private PackItemData? _fullEnergyPack;
    private Tunable<TimeSpan> _timePerNextEnergy;
    private Tunable<LocalProfile.CurrencyChange> _tutorialCurrencyRewards;
    private Tunable<int> _instantRespawnCost;
    private Tunable<float> _globalTechPointsRewardMultiplier = new(0.05f);
    private Tunable<float> _techPointConversionCostInGems = new(0.1f);
    private Tunable<int> _payerVipMinDays = new(8);
    private Tunable<int> _loginBonusNoVip = new(1);
    private Tunable<int> _loginBonusVip = new(4);
    private Tunable<int> _battlesForFirstOffer;
    private Tunable<Utils.Range> _battlesForSecondAndThirdOffers = new(new());
    private Tunable<Utils.Range> _battlesForOtherOffers = new(new());
    private List<AdsPlacementData> _adsPlacements = [];
    private List<ChestData> _chestsOrder = [];
    private List<ChestCycle> _chestCycles = [];
    private List<ChestRigged> _chestsRigged = [];
    private Tunable<int> _chestSlots;
    private List<PowerUpCardData> _tutorialCards = [];
    private Tunable<int> _tutorialChestSoftAmount;
    private Tunable<PlayerLevelData?> _powerUpUnlockLevel;
    private Tunable<PlayerLevelData?> _customUnlockLevel;
    private Tunable<PlayerLevelData?> _ammoUnlockLevel;
    private Tunable<int> _pellixRewardHard;
    /// <summary>
    /// Starts as an empty list, so that code can go through the prices before any are configured.
    /// </summary>
    private Tunable<List<Store.SkipDeliveryCost>> _skipDeliveryCosts = new([]);
    private UniqueId _freeUpgradeId;

    /// <summary>Prices for skipping the rest of a delivery.</summary>
    public List<Store.SkipDeliveryCost> SkipDeliveryCosts
    {
        get => _skipDeliveryCosts.Value;
        set => _skipDeliveryCosts.Value = value;
    }

    /// <summary>The part upgrade without a delivery time.</summary>
    public UniqueId FreeUpgradeId => _freeUpgradeId;

    public int MaxEnergyNormalPlayer
    {
        get => _maxEnergyNormalPlayer.Value;
        set => _maxEnergyNormalPlayer.Value = value;
    }

    /// <summary>
    /// Nothing here decides which limit applies to a player: the caller must choose between this
    /// and MaxEnergyNormalPlayer.
    /// </summary>
    public int MaxEnergyPayingPlayer
    {
        get => _maxEnergyPayingPlayer.Value;
        set => _maxEnergyPayingPlayer.Value = value;
    }

    public TimeSpan TimePerNextEnergy
    {
        get => _timePerNextEnergy.Value;
        set => _timePerNextEnergy.Value = value;
    }

    public LocalProfile.CurrencyChange TutorialCurrencyRewards
    {
        get => _tutorialCurrencyRewards.Value;
        set => _tutorialCurrencyRewards.Value = value;
    }

    public int InstantRespawnCost
    {
        get => _instantRespawnCost.Value;
        set => _instantRespawnCost.Value = value;
    }

    /// <summary>
    /// Starts at 0.05. Without a starting value it would be 0, the default of float, and wipe out
    /// whatever is multiplied by it.
    /// </summary>
    public float GlobalTechPointsRewardMultiplier
    {
        get => _globalTechPointsRewardMultiplier.Value;
        set => _globalTechPointsRewardMultiplier.Value = value;
    }

    public float TechPointConversionCostInGems
    {
        get => _techPointConversionCostInGems.Value;
        set => _techPointConversionCostInGems.Value = value;
    }

    public int PayerVipMinDays
    {
        get => _payerVipMinDays.Value;
        set => _payerVipMinDays.Value = value;
    }

    public int LoginBonusNoVip
    {
        get => _loginBonusNoVip.Value;
        set => _loginBonusNoVip.Value = value;
    }

    /// <summary>
    /// Starts at 4, against 1 for LoginBonusNoVip. Here too the caller chooses, by the player's VIP
    /// state.
    /// </summary>
    public int LoginBonusVip
    {
        get => _loginBonusVip.Value;
        set => _loginBonusVip.Value = value;
    }

    public int BattlesForFirstOffer
    {
        get => _battlesForFirstOffer.Value;
        set => _battlesForFirstOffer.Value = value;
    }

    /// <summary>
    /// One range serves both the second and the third offer; the first has a fixed number, and
    /// later ones use BattlesForOtherOffers.
    /// </summary>
    public Utils.Range BattlesForSecondAndThirdOffers
    {
        get => _battlesForSecondAndThirdOffers.Value;
        set => _battlesForSecondAndThirdOffers.Value = value;
    }

    public Utils.Range BattlesForOtherOffers
    {
        get => _battlesForOtherOffers.Value;
        set => _battlesForOtherOffers.Value = value;
    }

    public int ChestSlots
    {
        get => _chestSlots.Value;
        set => _chestSlots.Value = value;
    }

    public int TutorialChestSoftAmount
    {
        get => _tutorialChestSoftAmount.Value;
        set => _tutorialChestSoftAmount.Value = value;
    }

    /// <summary>
    /// This and the next two levels may be null, so check for that before comparing them with a
    /// player's level.
    /// </summary>
    public PlayerLevelData? PowerUpUnlockLevel
    {
        get => _powerUpUnlockLevel.Value;
        set => _powerUpUnlockLevel.Value = value;
    }

    public PlayerLevelData? CustomUnlockLevel
    {
        get => _customUnlockLevel.Value;
        set => _customUnlockLevel.Value = value;
    }

    public PlayerLevelData? AmmoUnlockLevel
    {
        get => _ammoUnlockLevel.Value;
        set => _ammoUnlockLevel.Value = value;
    }

    public int PellixRewardHard
    {
        get => _pellixRewardHard.Value;
        set => _pellixRewardHard.Value = value;
    }

    /// <summary>
    /// Null when no pack is set. Unlike the tunable values it has no setter, so callers can only
    /// read it.
    /// </summary>
    public PackItemData? FullEnergyPack => _fullEnergyPack;

    /// <summary>
    /// Wraps the current TutorialCurrencyRewards in a new collection on each read, so a value
    /// assigned later shows up only in the next read.
    /// </summary>
    public IEnumerable<LocalProfile.IProfileChange> TutorialRewards => [TutorialCurrencyRewards];

    /// <summary>
    /// Read anew from the VIP level each time. Without a user profile, this and the next three
    /// values are 1, which leaves a multiplied amount unchanged: 90 * 1 = 90.
    /// </summary>
    public float UpgradeSpeedMultiplier => App.UserProfile?.VipLevel.UpgradeSpeedMultiplier ?? 1;

    public float BattleRewardMultiplier => App.UserProfile?.VipLevel.BattleRewardMultiplier ?? 1;

    public float CustomBonusTime => App.UserProfile?.VipLevel.CustomBonusTime ?? 1;

    public float ChestSpeedMultiplier => App.UserProfile?.VipLevel.ChestSpeedMultiplier ?? 1;

    /// <summary>
    /// An amount rather than a factor, so its neutral value without a user profile is 0, not 1.
    /// </summary>
    public int EnergyDiscountPerBattle => App.UserProfile?.VipLevel.EnergyDiscountPerBattle ?? 0;

    /// <summary>
    /// Hands out the list itself, not a copy: adding or removing entries changes what later readers
    /// get.
    /// </summary>
    public List<AdsPlacementData> AdsPlacements => _adsPlacements;

    /// <summary>The configuration replaces the contents of this and the next three lists.</summary>
    public List<ChestData> ChestsOrder => _chestsOrder;

    public List<ChestCycle> ChestCycles => _chestCycles;

    public List<ChestRigged> ChestsRigged => _chestsRigged;

    public List<PowerUpCardData> TutorialCards => _tutorialCards;

    /// <summary>
    /// Looked up on each read, as are the next five lists. Don't keep the result for long: a stored
    /// reference still points to the old list after GameData.Current is replaced.
    /// </summary>
    public UniquelyIdentifiedList<TankData> Duroz => GameData.Current.Tanks;

    public UniquelyIdentifiedList<TankDecalData> TankDecals => GameData.Current.Decals;

    public UniquelyIdentifiedList<TankPatternData> TankPatterns => GameData.Current.Patterns;

    public UniquelyIdentifiedList<PowerUpCardData> PowerUpCards => GameData.Current.Cards;

    public UniquelyIdentifiedList<SkillData> Skills => GameData.Current.Skills;

    public UniquelyIdentifiedList<AmmoData> Ammo => GameData.Current.Ammo;

    public UniquelyIdentifiedList<FlagData> Flags => App.Flags;

    public UniquelyIdentifiedList<TokenData> TankTokenDatas => App.TankTokenDatas;

    public RankDataCollection Ranks => App.Ranks;

    public PlayerLevelDataCollection PlayerLevels => App.PlayerLevels;

    public LeagueDataCollection Leagues => App.Leagues;

    public VipLevelDataCollection VipLevels => App.GetVipLevels;

    public UniquelyIdentifiedList<PackItemData> Packs => App.Packs;

    public UniquelyIdentifiedList<DiscountCouponData> IapDiscountCoupons => App.IapDiscountCoupons;

    public UniquelyIdentifiedList<HcRewardCouponData> HcRewardCoupons => App.HcRewardCoupons;

    /// <summary>
    /// A lookup function rather than a table. It can return null, so callers must handle an id that
    /// has no match.
    /// </summary>
    public Func<string?, IapId?> IapIdMap => App.Store.FindIapId;

    public UniquelyIdentifiedList<ChestData> Chests => App.Chests;

    [Unused]
    public UniquelyIdentifiedList<TournamentData> Tournaments => App.Tournaments;

    /// <summary>
    /// May be null, so check it before giving out the chest.
    /// </summary>
    public ChestData? TutorialChest => App.TutorialChestData;

    /// <summary>The chest that replaces the last one of every <see cref="Cycle"/> rounds of the order.</summary>
    public struct ChestCycle(int cycle, ChestData? data)
    {
        /// <summary>
        /// A default value of this struct skips the constructor and has cycle 0 and no chest, so
        /// rule out 0 before dividing by Cycle.
        /// </summary>
        private int _cycle = cycle;
        private ChestData? _data = data;

        public readonly int Cycle => _cycle;

        public readonly ChestData? Data => _data;
    }

    /// <summary>The chest for the battle with this number.</summary>
    public struct ChestRigged(int number, ChestData? data)
    {
        private int _number = number;
        private ChestData? _data = data;

        public readonly int Number => _number;

        public readonly ChestData? Data => _data;
    }
}
