using System.Collections.Concurrent;
using Duskroll.Career;
using Duskroll.Crates;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Data;

/// <summary>All game data by type, in the order of the files. Each run has its own instance. Reading is thread-safe.</summary>
public sealed class GameData(Records records)
{
    /// <summary>Tanks of higher tiers aren't playable.</summary>
    private const int MaxTier = 10;

    private readonly Records _records = records;
    private readonly ConcurrentDictionary<Type, object> _lists = [];

    /// <summary>Loads the installed data and makes them the host's, since overrides by the server refer to the host's records.</summary>
    public GameData()
        : this(Records.OfContent()) =>
        Open(Host.Current);

    public static GameData Current => Host.Current.Get<GameData>();

    public UniquelyIdentifiedList<TankData> Tanks => List<TankData>(tank => tank.Tier <= MaxTier);

    /// <summary>The tank of a new account.</summary>
    public TankData FirstTank => Named<TankData>("Thistle");

    public UniquelyIdentifiedList<TankPatternData> Patterns => List<TankPatternData>();

    public UniquelyIdentifiedList<TankDecalData> Decals => List<TankDecalData>();

    public UniquelyIdentifiedList<PowerUpCardData> Cards => List<PowerUpCardData>();

    /// <summary>Boosts from pickups.</summary>
    public UniquelyIdentifiedList<PowerUpData> PowerUps => List<PowerUpData>();

    /// <summary>Items that can be collected in battles.</summary>
    public List<PickupData> Pickups => Once(() => _records.All<PickupData>().ToList());

    public UniquelyIdentifiedList<SkillData> Skills => List<SkillData>();

    public UniquelyIdentifiedList<AmmoData> Ammo => List<AmmoData>();

    public AmmoData? StandardAmmo => Ammo.Get(AmmoData.StandardAmmoId);

    /// <summary>Combinations of mode and map, without the onboarding battles.</summary>
    public UniquelyIdentifiedList<PlayData> Plays => List<PlayData>(play => play != OnboardingBattle && play != OnboardingArena);

    public PlayData OnboardingBattle => Named<PlayData>("Onboarding");

    /// <summary>The enemy in the onboarding battle. A duck sits down on its turret.</summary>
    public TankData OnboardingEnemy => Named<TankData>("Boulder");

    /// <summary>Paint of the onboarding battle's enemy, which stands out from mud and road.</summary>
    public TankPatternData OnboardingEnemyPattern => Named<TankPatternData>("Frost");

    public PlayData OnboardingArena => Named<PlayData>("Onboarding Arena");

    public PlayData OfflineBattle => Named<PlayData>("Offline Battle");

    public PlayData OfflineShortBattle => Named<PlayData>("Short Offline Battle");

    [ForTests]
    public PlayData TutorialBattle => Named<PlayData>("Tutorial Battle");

    /// <summary>Protects tanks after a respawn. Players can't own this card.</summary>
    public PowerUpCardData RespawnShield => Named<PowerUpCardData>("Respawn Shield");

    public UniquelyIdentifiedList<ModeData> Modes => List<ModeData>();

    /// <summary>Battle maps, without the one of the onboarding battle.</summary>
    public UniquelyIdentifiedList<MapSceneData> Maps => List<MapSceneData>(map => map != OnboardingBattle.MapSceneData);

    public UniquelyIdentifiedList<MedalData> Medals => List<MedalData>();

    public UniquelyIdentifiedList<FlagData> Flags => List<FlagData>();

    public NameDatabase BotNames => Named<NameDatabase>("Bots");

    public EnhancedBotNamesDatabase BotIdentities => Named<EnhancedBotNamesDatabase>("Bots");

    public UniquelyIdentifiedList<TokenData> Tokens => List<TokenData>();

    public UniquelyIdentifiedList<UnlimitedEnergyData> UnlimitedEnergyPacks => List<UnlimitedEnergyData>();

    public UniquelyIdentifiedList<AdsPlacementData> AdsPlacements => List<AdsPlacementData>();

    public UniquelyIdentifiedList<TournamentData> Tournaments => List<TournamentData>();

    public UniquelyIdentifiedList<ChestData> Chests => List<ChestData>();

    public UniquelyIdentifiedList<PackItemData> Packs => List<PackItemData>();

    public UniquelyIdentifiedList<DiscountCouponData> DiscountCoupons => List<DiscountCouponData>();

    public UniquelyIdentifiedList<HcRewardCouponData> RewardCoupons => List<HcRewardCouponData>();

    public UniquelyIdentifiedList<MissionData> Missions => List<MissionData>();

    public UniquelyIdentifiedList<ClanMissionData> ClanMissions => List<ClanMissionData>();

    public UniquelyIdentifiedList<TournamentRewardData> TournamentRewards => List<TournamentRewardData>();

    public UniquelyIdentifiedList<ClanWarRankRewardData> ClanWarRankRewards => List<ClanWarRankRewardData>();

    /// <summary>The first record of each is the default badge.</summary>
    public UniquelyIdentifiedList<ClanBadgeBackgroundData> ClanBadgeBackgrounds => List<ClanBadgeBackgroundData>();

    public UniquelyIdentifiedList<ClanBadgePatternData> ClanBadgePatterns => List<ClanBadgePatternData>();

    public UniquelyIdentifiedList<BattlePackData> BattlePacks => List<BattlePackData>();

    /// <summary>In-app products.</summary>
    public List<IapId> Products => Once(() => _records.All<IapId>().ToList());

    /// <summary>The balance of the metagame.</summary>
    public UserLocalProfileData Balance => Only<UserLocalProfileData>();

    public PiggyBankData PiggyBank => Only<PiggyBankData>();

    public PowerUpShopData PowerUpShop => Only<PowerUpShopData>();

    public ClanData Clans => Only<ClanData>();

    public ClanWarData ClanWars => Only<ClanWarData>();

    public RankDataCollection Ranks => Once(() => new RankDataCollection(_records.All<RankData>()));

    public PlayerLevelDataCollection PlayerLevels => Once(() => new PlayerLevelDataCollection(_records.All<PlayerLevelData>()));

    public LeagueDataCollection Leagues => Once(() => new LeagueDataCollection(_records.All<LeagueData>()));

    public VipLevelDataCollection VipLevels => Once(() => new VipLevelDataCollection(_records.All<VipLevelData>()));

    /// <summary>Returns all records of a type, for data that are defined on a higher floor.</summary>
    public List<T> All<T>() where T : DataRecord => Once(() => _records.All<T>().ToList());

    /// <summary>Makes these data the host's.</summary>
    public void Open(Host host)
    {
        host.Put(this);
        host.Put(_records);
    }

    private T Named<T>(string name)
        where T : DataRecord =>
        _records.Find(typeof(T), name) as T ?? throw new InvalidOperationException($"The content has no {typeof(T).Name} called {name}");

    /// <summary>Returns the single record of a type.</summary>
    private T Only<T>()
        where T : DataRecord, new() =>
        _lists.TryGetValue(typeof(T), out var record) ? (T)record : Once(() => _records.All<T>().FirstOrDefault() ?? new T());

    /// <summary>Called each frame in battles: an existing list is found without allocating.</summary>
    private UniquelyIdentifiedList<T> List<T>(Func<T, bool>? chosen = null)
        where T : class, IUniquelyIdentified =>
        _lists.TryGetValue(typeof(UniquelyIdentifiedList<T>), out var list) ? (UniquelyIdentifiedList<T>)list : MakeList(chosen);

    private UniquelyIdentifiedList<T> MakeList<T>(Func<T, bool>? chosen)
        where T : class, IUniquelyIdentified =>
        Once(() => new UniquelyIdentifiedList<T>(_records.All<T>().Where(chosen ?? (_ => true)).ToList()));

    /// <summary>Creates a list on first use. It never changes afterwards.</summary>
    private TList Once<TList>(Func<TList> make)
        where TList : class
    {
        if (!_lists.TryGetValue(typeof(TList), out var list))
            _lists[typeof(TList)] = list = make();
        return (TList)list;
    }
}
