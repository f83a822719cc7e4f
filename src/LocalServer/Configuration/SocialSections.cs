/*
 * Turns loaded game data about missions, legions, wars, tournaments and battle packs into the
 * Metagame objects of the configuration. The public methods are independent of one another and can
 * be called in any order; they share no state and read only their arguments. Nested rewards and
 * prizes go through the two private Write overloads, which the compiler picks by argument type.
 * Sections that become dictionaries need distinct keys, since ToDictionary throws on a duplicate,
 * while sections that become lists keep the order of the data.
 */
using Duskroll.Career;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players.Records;
using Duskroll.Social.Legions;

namespace Duskroll.LocalServer.Configuration;

/// <summary>Writes missions, legions, wars and their rewards into the configuration.</summary>
internal static class SocialSections
{
    /// <summary>
    /// RewardValue becomes hardCurrencyReward, apart from the hardCurrency inside rewards, which
    /// comes from mission.Rewards; the two aren't added together. Missions sharing a UniqueId throw
    /// ArgumentException.
    /// </summary>
    public static Metagame.DailyMissions WriteMissions(GameData data) => new()
    {
        missions = data.Missions.ToDictionary(mission => mission.UniqueId, mission => new Metagame.DailyMission
        {
            hardCurrencyReward = mission.RewardValue,
            rewards = Write(mission.Rewards),
        }),
    };

    /// <summary>The legions' missions have different goals, but the same rewards.</summary>
    public static Metagame.ClanMissions WriteClanMissions(GameData data)
    {
        // The first mission speaks for the whole list: claim weekday, maximum level and reward
        // coefficients are read from it, and differing values in later missions have no effect. An
        // empty list throws here.
        var common = data.ClanMissions[0];
        return new()
        {
            missions = data.ClanMissions.ToDictionary(mission => mission.UniqueId, mission => new Metagame.ClanMission
            {
                progressEquationCoefficients = Coefficients(
                    mission.AProgressEquationCoefficient, mission.BProgressEquationCoefficient, mission.CProgressEquationCoefficient),
            }),
            metadata = new()
            {
                claimBeginIsoWeekday = common.BeginClaimIsoWeekday,
                maxLevel = common.MaxMissionLevel,
                rewardEquationCoefficients = Coefficients(
                    common.ARewardEquationCoefficient, common.BRewardEquationCoefficient, common.CRewardEquationCoefficient),
            },
        };
    }

    /// <summary>
    /// Name supplies both the key and clanType of a type. As it knows three results, two types that
    /// map to the same one, such as two with allowApplication false, throw ArgumentException.
    /// </summary>
    public static Metagame.Clan WriteRules(ClanData rules) => new()
    {
        maxMembers = rules.MaxMembers,
        minLevelToAcceptApplication = rules.MinLevelToAcceptApplication,
        minLevelToCreateInvitation = rules.MinLevelToCreateInvitation,
        minLevelOffsetToPromoteMember = rules.MinLevelOffsetToPromoteMember,
        minLevelOffsetToDemoteMember = rules.MinLevelOffsetToDemoteMember,
        minLevelOffsetToRemoveMember = rules.MinLevelOffsetToRemoveMember,
        minLevelToRemoveMember = rules.MinLevelToRemoveMember,
        minLevelToJoinClan = rules.MinLevelToJoinClan,
        minLevelToCreateClan = rules.MinLevelToCreateClan,
        cooldownAfterDeny = rules.CooldownAfterDeny,
        cooldownAfterDelete = rules.CooldownAfterDelete,
        types = rules.Types.ToDictionary(Name, type => new Metagame.ClanType
        {
            clanType = Name(type),
            allowApplication = type.allowApplication,
            autoJoin = type.autoJoin,
        }),
    };

    /// <summary>
    /// LeavePenalty moves into the nested medals object as optOutPenalty. Chest rewards aren't
    /// sorted by level or minScore, so their order is that of the data.
    /// </summary>
    public static Metagame.ClanWar WriteWars(ClanWarData wars) => new()
    {
        syncBattleMinPlayersPerTeam = wars.SyncBattleMinPlayersPerTeam,
        syncBattleMaxBattles = wars.SyncBattleMaxBattles,
        syncBattleWinBonusPercentage = wars.SyncBattleWinBonusPercentage,
        medals = new() { optOutPenalty = wars.LeavePenalty },
        chestRewards = [.. wars.ChestRewards.Select(reward => new Metagame.ClanWarChestReward
        {
            level = reward.level,
            minScore = reward.minScore,
            bigChestId = reward.bigChestId,
            smallChestId = reward.smallChestId,
        })],
    };

    /// <summary>
    /// Bounds and order are copied unchanged; whether the ranks from From to To join without gaps
    /// is up to the data.
    /// </summary>
    public static List<Metagame.ClanWarRankReward> WriteWarRanks(GameData data) =>
    [
        .. data.ClanWarRankRewards.Select(reward => new Metagame.ClanWarRankReward
        {
            id = reward.UniqueId,
            from = reward.From,
            to = reward.To,
            amount = reward.Amount,
        }),
    ];

    /// <summary>
    /// A reward without a medal gets a null medal, not a default id.
    /// </summary>
    public static List<Metagame.TournamentReward> WriteWeekRewards(GameData data) =>
    [
        .. data.TournamentRewards.Select(reward => new Metagame.TournamentReward
        {
            id = reward.UniqueId,
            fromPosition = reward.FromPosition,
            toPosition = reward.ToPosition,
            medal = reward.Medal?.UniqueId,
            hardCurrency = reward.HCReward,
        }),
    ];

    public static List<Metagame.BattlePack> WriteBattlePacks(GameData data) =>
    [
        .. data.BattlePacks.Select(pack => new Metagame.BattlePack
        {
            id = pack.UniqueId,
            level = pack.Level,
            expirationTime = pack.ExpirationTime,
            points = pack.Points,
            cost = pack.Cost,
            prizes = Write(pack.Prizes),
        }),
    ];

    /// <summary>
    /// The order of the arms decides: a type that refuses applications is "closed" even with
    /// autoJoin set. With applications allowed, autoJoin false gives "application" and true gives
    /// "open".
    /// </summary>
    private static string Name(ClanData.Type type) => type switch
    {
        { allowApplication: false } => "closed",
        { autoJoin: false } => "application",
        _ => "open",
    };

    /// <summary>
    /// The keys follow the position of the arguments, so Coefficients(2, 3, 5) gives a = 2, b = 3,
    /// c = 5. Swapped arguments would still compile.
    /// </summary>
    private static Dictionary<string, int> Coefficients(int a, int b, int c) => new() { ["a"] = a, ["b"] = b, ["c"] = c };

    private static Metagame.MissionReward Write(MissionReward reward) => new()
    {
        softCurrency = reward.SoftCurrency,
        hardCurrency = reward.HardCurrency,
        energy = reward.Energy,
        score = reward.Score,
        globalTechPoints = reward.GlobalTechPoints,
        vipPoints = reward.VipPoints,
        storePoints = reward.StorePoints,
        tokens = reward.Tokens,
    };

    /// <summary>
    /// Amounts and the unlimited energy time are passed on in the data's own units, without
    /// conversion.
    /// </summary>
    private static Metagame.BattlePackPrizes Write(BattlePackData.BattlePackPrizes prizes) => new()
    {
        hardCurrency = prizes.hardCurrency,
        bronzeCrate = prizes.bronzeCrate,
        silverCrate = prizes.silverCrate,
        goldCrate = prizes.goldCrate,
        platinumCrate = prizes.platinumCrate,
        diamondCrate = prizes.diamondCrate,
        unlimitedEnergyTime = prizes.unlimitedEnergyTime,
    };
}
