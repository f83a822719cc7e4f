using System.Collections.Concurrent;
using Duskroll.Crates;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Data;

/// The catalogues of the game's content, each in the order of its files. Every run has its own; servers read theirs from
/// many threads.
public sealed class GameData(Records records)
{
    /// Higher tiers are kept for tanks that nobody drives.
    private const int HighestTier = 10;

    private readonly Records _records = records;
    private readonly ConcurrentDictionary<Type, object> _lists = [];

    /// What the server writes over records may name others of them: the run's records are these.
    public GameData()
        : this(Records.OfContent()) =>
        Open(Host.Current);

    public static GameData Current => Host.Current.Get<GameData>();

    public UniquelyIdentifiedList<TankData> Tanks => List<TankData>(tank => tank.Tier <= HighestTier);

    public UniquelyIdentifiedList<TankPatternData> Patterns => List<TankPatternData>();

    public UniquelyIdentifiedList<TankDecalData> Decals => List<TankDecalData>();

    public UniquelyIdentifiedList<PowerUpCardData> Cards => List<PowerUpCardData>();

    /// The boosts that pickups give.
    public UniquelyIdentifiedList<PowerUpData> PowerUps => List<PowerUpData>();

    /// What can be collected in battles.
    public List<PickupData> Pickups => Once(() => _records.All<PickupData>().ToList());

    public UniquelyIdentifiedList<SkillData> Skills => List<SkillData>();

    public UniquelyIdentifiedList<AmmoData> Ammo => List<AmmoData>();

    public AmmoData? StandardAmmo => Ammo.Get(AmmoData.StandardAmmoId);

    /// What battles are played as; the onboarding battles are not among them.
    public UniquelyIdentifiedList<PlayData> Plays => List<PlayData>(play => play != OnboardingBattle && play != OnboardingArena);

    public PlayData OnboardingBattle => Named<PlayData>("Onboarding");

    public PlayData OnboardingArena => Named<PlayData>("Onboarding Arena");

    public PlayData OfflineBattle => Named<PlayData>("Offline Battle");

    public PlayData OfflineShortBattle => Named<PlayData>("Short Offline Battle");

    public PlayData TutorialBattle => Named<PlayData>("Tutorial Battle");

    /// Protects tanks that come back into the battle. Nobody holds it.
    public PowerUpCardData RespawnShield => Named<PowerUpCardData>("Respawn Shield");

    public UniquelyIdentifiedList<ModeData> Modes => List<ModeData>();

    /// Where battles are fought; the farm road of the first one is not among them.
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

    /// The first of each is the badge of who chose none.
    public UniquelyIdentifiedList<ClanBadgeBackgroundData> ClanBadgeBackgrounds => List<ClanBadgeBackgroundData>();

    public UniquelyIdentifiedList<ClanBadgePatternData> ClanBadgePatterns => List<ClanBadgePatternData>();

    public UniquelyIdentifiedList<BattlePackData> BattlePacks => List<BattlePackData>();

    /// What is sold for real money.
    public List<IapId> Products => Once(() => _records.All<IapId>().ToList());

    /// The balance of the metagame.
    public UserLocalProfileData Balance => Only<UserLocalProfileData>();

    public PiggyBankData PiggyBank => Only<PiggyBankData>();

    public PowerUpShopData PowerUpShop => Only<PowerUpShopData>();

    public ClanData Clans => Only<ClanData>();

    public ClanWarData ClanWars => Only<ClanWarData>();

    public RankDataCollection Ranks => Once(() => new RankDataCollection(_records.All<RankData>()));

    public PlayerLevelDataCollection PlayerLevels => Once(() => new PlayerLevelDataCollection(_records.All<PlayerLevelData>()));

    public LeagueDataCollection Leagues => Once(() => new LeagueDataCollection(_records.All<LeagueData>()));

    public VipLevelDataCollection VipLevels => Once(() => new VipLevelDataCollection(_records.All<VipLevelData>()));

    /// For the catalogues of who stands on a higher floor.
    public List<T> All<T>() where T : DataRecord => Once(() => _records.All<T>().ToList());

    /// Makes them the data of this run.
    public void Open(Host host)
    {
        host.Put(this);
        host.Put(_records);
    }

    private T Named<T>(string name)
        where T : DataRecord =>
        _records.Find(typeof(T), name) as T ?? throw new InvalidOperationException($"The content has no {typeof(T).Name} called {name}");

    /// Of some classes the content has one record.
    private T Only<T>()
        where T : DataRecord, new() =>
        _lists.TryGetValue(typeof(T), out var record) ? (T)record : Once(() => _records.All<T>().FirstOrDefault() ?? new T());

    /// Battles ask in every frame: a list that is there is found without taking memory.
    private UniquelyIdentifiedList<T> List<T>(Func<T, bool>? chosen = null)
        where T : class, IUniquelyIdentified =>
        _lists.TryGetValue(typeof(UniquelyIdentifiedList<T>), out var list) ? (UniquelyIdentifiedList<T>)list : MakeList(chosen);

    private UniquelyIdentifiedList<T> MakeList<T>(Func<T, bool>? chosen)
        where T : class, IUniquelyIdentified =>
        Once(() => new UniquelyIdentifiedList<T>(_records.All<T>().Where(chosen ?? (_ => true)).ToList()));

    /// Each list is made on its first use and never changes afterwards.
    private TList Once<TList>(Func<TList> make)
        where TList : class
    {
        if (!_lists.TryGetValue(typeof(TList), out var list))
            _lists[typeof(TList)] = list = make();
        return (TList)list;
    }
}
