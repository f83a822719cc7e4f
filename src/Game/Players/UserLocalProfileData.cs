using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Shop;

namespace Duskroll.Players;

/// The balance of the metagame. The server's configuration may override its numbers; the catalogues are those of the
/// game's content.
[RecordFolder("balance")]
public sealed class UserLocalProfileData : DataRecord, LocalProfile.IData
{
    private int _maxEnergyNormalPlayer;
    private int _maxEnergyPayingPlayer;
    private PackItemData? _fullEnergyPack;
    private TimeSpan _timePerNextEnergy;
    private LocalProfile.CurrencyChange _tutorialCurrencyRewards;
    private int _instantRespawnCost;
    private float _globalTechPointsRewardMultiplier = 0.05f;
    private float _techPointConversionCostInGems = 0.1f;
    private int _payerVipMinDays = 8;
    private int _loginBonusNoVip = 1;
    private int _loginBonusVip = 4;
    private int _battlesForFirstOffer;
    private Utils.Range _battlesForSecondAndThirdOffers = new();
    private Utils.Range _battlesForOtherOffers = new();
    private List<AdsPlacementData> _adsPlacements = [];
    private List<ChestData> _chestsOrder = [];
    private List<ChestCycle> _chestCycles = [];
    private List<ChestRigged> _chestsRigged = [];
    private int _chestSlots;
    private List<PowerUpCardData> _tutorialCards = [];
    private int _tutorialChestSoftAmount;
    private PlayerLevelData? _powerUpUnlockLevel;
    private PlayerLevelData? _customUnlockLevel;
    private PlayerLevelData? _ammoUnlockLevel;
    private int _pellixRewardHard;
    private List<Store.SkipDeliveryCost> _skipDeliveryCosts = [];
    [NonSerialized]
    private Overrides _overrides;

    /// What it costs to have a delivery at once.
    public IReadOnlyList<Store.SkipDeliveryCost> SkipDeliveryCosts => _skipDeliveryCosts;

    public int MaxEnergyNormalPlayer
    {
        get => _overrides.MaxEnergyNormalPlayer ?? _maxEnergyNormalPlayer;
        set => _overrides.MaxEnergyNormalPlayer = value;
    }

    public int MaxEnergyPayingPlayer
    {
        get => _overrides.MaxEnergyPayingPlayer ?? _maxEnergyPayingPlayer;
        set => _overrides.MaxEnergyPayingPlayer = value;
    }

    public TimeSpan TimePerNextEnergy
    {
        get => _overrides.TimePerNextEnergy ?? _timePerNextEnergy;
        set => _overrides.TimePerNextEnergy = value;
    }

    public LocalProfile.CurrencyChange TutorialCurrencyRewards
    {
        get => _overrides.TutorialCurrencyRewards ?? _tutorialCurrencyRewards;
        set => _overrides.TutorialCurrencyRewards = value;
    }

    public int InstantRespawnCost
    {
        get => _overrides.InstantRespawnCost ?? _instantRespawnCost;
        set => _overrides.InstantRespawnCost = value;
    }

    public float GlobalTechPointsRewardMultiplier
    {
        get => _overrides.GlobalTechPointsRewardMultiplier ?? _globalTechPointsRewardMultiplier;
        set => _overrides.GlobalTechPointsRewardMultiplier = value;
    }

    public float TechPointConversionCostInGems
    {
        get => _overrides.TechPointConversionCostInGems ?? _techPointConversionCostInGems;
        set => _overrides.TechPointConversionCostInGems = value;
    }

    public int PayerVipMinDays
    {
        get => _overrides.PayerVipMinDays ?? _payerVipMinDays;
        set => _overrides.PayerVipMinDays = value;
    }

    public int LoginBonusNoVip
    {
        get => _overrides.LoginBonusNoVip ?? _loginBonusNoVip;
        set => _overrides.LoginBonusNoVip = value;
    }

    public int LoginBonusVip
    {
        get => _overrides.LoginBonusVip ?? _loginBonusVip;
        set => _overrides.LoginBonusVip = value;
    }

    public int BattlesForFirstOffer
    {
        get => _overrides.BattlesForFirstOffer ?? _battlesForFirstOffer;
        set => _overrides.BattlesForFirstOffer = value;
    }

    public Utils.Range BattlesForSecondAndThirdOffers
    {
        get => _overrides.BattlesForSecondAndThirdOffers ?? _battlesForSecondAndThirdOffers;
        set => _overrides.BattlesForSecondAndThirdOffers = value;
    }

    public Utils.Range BattlesForOtherOffers
    {
        get => _overrides.BattlesForOtherOffers ?? _battlesForOtherOffers;
        set => _overrides.BattlesForOtherOffers = value;
    }

    public int ChestSlots
    {
        get => _overrides.ChestSlots ?? _chestSlots;
        set => _overrides.ChestSlots = value;
    }

    public int TutorialChestSoftAmount
    {
        get => _overrides.TutorialChestSoftAmount ?? _tutorialChestSoftAmount;
        set => _overrides.TutorialChestSoftAmount = value;
    }

    public PlayerLevelData? PowerUpUnlockLevel
    {
        get => _overrides.PowerUpUnlockLevel ?? _powerUpUnlockLevel;
        set => _overrides.PowerUpUnlockLevel = value;
    }

    public PlayerLevelData? CustomUnlockLevel
    {
        get => _overrides.CustomUnlockLevel ?? _customUnlockLevel;
        set => _overrides.CustomUnlockLevel = value;
    }

    public PlayerLevelData? AmmoUnlockLevel
    {
        get => _overrides.AmmoUnlockLevel ?? _ammoUnlockLevel;
        set => _overrides.AmmoUnlockLevel = value;
    }

    public int PellixRewardHard
    {
        get => _overrides.PellixRewardHard ?? _pellixRewardHard;
        set => _overrides.PellixRewardHard = value;
    }

    public PackItemData? FullEnergyPack => _fullEnergyPack;

    public IEnumerable<LocalProfile.IProfileChange> TutorialRewards => [TutorialCurrencyRewards];

    public float UpgradeSpeedMultiplier => App.UserProfile?.VipLevel.UpgradeSpeedMultiplier ?? 1;

    public float BattleRewardMultiplier => App.UserProfile?.VipLevel.BattleRewardMultiplier ?? 1;

    public float CustomBonusTime => App.UserProfile?.VipLevel.CustomBonusTime ?? 1;

    public float ChestSpeedMultiplier => App.UserProfile?.VipLevel.ChestSpeedMultiplier ?? 1;

    public int EnergyDiscountPerBattle => App.UserProfile?.VipLevel.EnergyDiscountPerBattle ?? 0;

    public List<AdsPlacementData> AdsPlacements => _adsPlacements;

    /// The configuration replaces the contents of this list and of the next three.
    public List<ChestData> ChestsOrder => _chestsOrder;

    public List<ChestCycle> ChestCycles => _chestCycles;

    public List<ChestRigged> ChestsRigged => _chestsRigged;

    public List<PowerUpCardData> TutorialCards => _tutorialCards;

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

    public Func<string?, IapId?> IapIdMap => App.Store.FindIapId;

    public UniquelyIdentifiedList<ChestData> Chests => App.Chests;

    public UniquelyIdentifiedList<TournamentData> Tournaments => App.Tournaments;

    public ChestData? TutorialChest => App.TutorialChestData;

    /// What the configuration set; the rest is null.
    public struct Overrides
    {
        public int? MaxEnergyNormalPlayer;
        public int? MaxEnergyPayingPlayer;
        public TimeSpan? TimePerNextEnergy;
        public LocalProfile.CurrencyChange? TutorialCurrencyRewards;
        public int? InstantRespawnCost;
        public float? GlobalTechPointsRewardMultiplier;
        public float? TechPointConversionCostInGems;
        public int? PayerVipMinDays;
        public int? LoginBonusNoVip;
        public int? LoginBonusVip;
        public int? BattlesForFirstOffer;
        public Utils.Range? BattlesForSecondAndThirdOffers;
        public Utils.Range? BattlesForOtherOffers;
        public int? ChestSlots;
        public int? TutorialChestSoftAmount;
        public PlayerLevelData? PowerUpUnlockLevel;
        public PlayerLevelData? CustomUnlockLevel;
        public PlayerLevelData? AmmoUnlockLevel;
        public int? PellixRewardHard;
    }

    /// The chest that ends every so many rounds of the order.
    public struct ChestCycle(int cycle, ChestData? data)
    {
        private int _cycle = cycle;
        private ChestData? _data = data;

        public readonly int Cycle => _cycle;

        public readonly ChestData? Data => _data;
    }

    /// The chest of the battle with exactly this number.
    public struct ChestRigged(int number, ChestData? data)
    {
        private int _number = number;
        private ChestData? _data = data;

        public readonly int Number => _number;

        public readonly ChestData? Data => _data;
    }
}
