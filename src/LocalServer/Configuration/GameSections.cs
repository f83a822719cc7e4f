/*
 * Translates the loaded game data into the records of the configuration document. The methods keep
 * no state and don't depend on each other's results; ConfigurationDocument.Write calls one for
 * each section, and its constructor does so in an empty host while it holds a lock on the data.
 * Tables become dictionaries by UniqueId, and references to other objects become the ids of those
 * objects. The document's text is hashed, so a changed value or a changed order of entries gives a
 * new hash and makes the games fetch it again.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Configuration;

/// <summary>Writes balance, ranks, modes and cards into the configuration.</summary>
internal static class GameSections
{
    /// <summary>
    /// Durations are cast to whole seconds, hours or days, which cuts off the rest. A free entry
    /// every 36 hours is 1.5 days and is written as 1, and an ad cycle of 90 minutes becomes 1
    /// hour, one of 30 minutes 0. Durations in the game data should therefore be multiples of the
    /// unit in which they are written here.
    /// </summary>
    public static Metagame.GameInfo WriteGame(GameData data)
    {
        var balance = data.Balance;
        // ToDictionary throws on a duplicate key, so ids must be unique among the tournaments, the
        // medals and the ads. A tournament without a required tournament or medal gets the default
        // id, while a missing unlock level is written as null; a reader has to tell the two apart.
        // The number of VIP levels is counted from the same list that is written below it, so both
        // agree here, but a configuration file that overrides one of them must also adapt the
        // other.
        return new()
        {
            energyRechargeTimeSec = (int)balance.TimePerNextEnergy.TotalSeconds,
            instantRespawnCost = balance.InstantRespawnCost,
            globalTechPointsRewardMultiplier = balance.GlobalTechPointsRewardMultiplier,
            techPointConversionCostInGems = balance.TechPointConversionCostInGems,
            skipDeliveryCostTable = [.. balance.SkipDeliveryCosts.Select(bracket => new Metagame.SkipDeliveryCost
            {
                time_sec = (int)bracket.Start.TotalSeconds,
                cost_seconds = bracket.CostPerSecond,
            })],
            tournamentRewards = SocialSections.WriteWeekRewards(data),
            clanWarRankRewards = SocialSections.WriteWarRanks(data),
            tournaments = data.Tournaments.ToDictionary(cup => cup.UniqueId, cup => new Tournament
            {
                tier = cup.Tier,
                entryPrice = cup.EntryPrice,
                rewardSoft = cup.RewardSoft,
                rewardCards = cup.RewardCards,
                minRewardSoft = cup.MinRewardSoft,
                minRewardCards = cup.MinRewardCards,
                freeEntryInterval = (int)cup.FreeWaitTime.TotalDays,
                winsNeeded = cup.WinsNeeded,
                minWins = cup.MinWins,
                maxLoses = cup.MaxLoses,
                requirement = cup.RequiredTournament?.UniqueId ?? default,
                medal = cup.Medal?.UniqueId ?? default,
            }),
            medals = data.Medals.ToDictionary(medal => medal.UniqueId, medal => new Medal { resetByLeague = medal.ResetByLeague }),
            maxEnergy = new() { normalPlayer = balance.MaxEnergyNormalPlayer, payingPlayer = balance.MaxEnergyPayingPlayer },
            vipInfo = new()
            {
                payerVipMinDays = balance.PayerVipMinDays,
                loginBonusNoVip = balance.LoginBonusNoVip,
                loginBonusVip = balance.LoginBonusVip,
                numberOfLevels = data.VipLevels.Count,
                vipLevels = [.. data.VipLevels.Select(level => new Metagame.VipLevelInfo
                {
                    vipLevel = level.VipLevel,
                    vipPointsNeeded = level.VipPointsNeeded,
                    upgradeSpeedMultiplier = level.UpgradeSpeedMultiplier,
                    battleRewardMultiplier = level.BattleRewardMultiplier,
                    customBonusTime = level.CustomBonusTime,
                    chestSpeedMultiplier = level.ChestSpeedMultiplier,
                    energyDiscountPerBattle = level.EnergyDiscountPerBattle,
                    packReward = level.PackReward,
                })],
            },
            offers = new()
            {
                firstOfferBattles = balance.BattlesForFirstOffer,
                battlesForSecondAndThird = Write(balance.BattlesForSecondAndThirdOffers),
                battlesForOthers = Write(balance.BattlesForOtherOffers),
            },
            ads = data.AdsPlacements.ToDictionary(ad => ad.UniqueId, ad => new Metagame.Ad
            {
                cycleDurationHours = (int)ad.CycleDuration.TotalHours,
                cycleLimit = ad.CycleLimit,
                hardCurrency = ad.CurrencyReward.HardCurrency,
                softCurrency = ad.CurrencyReward.SoftCurrency,
                energy = ad.EnergyReward.Energy,
                customCycleLimit = ad.CustomCycleLimit,
            }),
            powerUpUnlockLevel = balance.PowerUpUnlockLevel?.UniqueId,
            customUnlockLevel = balance.CustomUnlockLevel?.UniqueId,
            ammoUnlockLevel = balance.AmmoUnlockLevel?.UniqueId,
            pellixRewardHard = balance.PellixRewardHard,
        };
    }

    /// <summary>
    /// The starting energy is the maximum of a player who doesn't pay, the same value that
    /// WriteGame writes as maxEnergy.normalPlayer. They are separate entries in the document, so an
    /// override of one leaves the other as it was. Cards are written as ids, in the order of the
    /// balance data.
    /// </summary>
    public static Metagame.InitialUser WriteInitialUser(UserLocalProfileData balance) => new()
    {
        tutorialRewards = new()
        {
            soft = balance.TutorialCurrencyRewards.SoftCurrency, hard = balance.TutorialCurrencyRewards.HardCurrency,
        },
        energy = balance.MaxEnergyNormalPlayer,
        nChestSlots = balance.ChestSlots,
        tutorialChestSoftAmount = balance.TutorialChestSoftAmount,
        powerUps = [.. balance.TutorialCards.Select(card => card.UniqueId)],
    };

    /// <summary>
    /// Order is a list, in which a chest may occur repeatedly. The other two are looked up by
    /// number, so a number may occur only once in each, or ToDictionary throws. The numbers become
    /// text because they are keys of a JSON object, and the invariant culture makes that text the
    /// same on each machine: cycle 3 has the key "3". Entries of both must have a chest, since its
    /// id is read without a check.
    /// </summary>
    public static Chests WriteChests(UserLocalProfileData balance) => new()
    {
        order = [.. balance.ChestsOrder.Select(chest => chest.UniqueId)],
        cycle = balance.ChestCycles.ToDictionary(
            cycle => cycle.Cycle.ToString(CultureInfo.InvariantCulture),
            cycle => cycle.Data!.UniqueId),
        rigged = balance.ChestsRigged.ToDictionary(
            chest => chest.Number.ToString(CultureInfo.InvariantCulture),
            chest => chest.Data!.UniqueId),
    };

    /// <summary>
    /// Modes and maps without an unlocking level, and modes without a tournament, get the default
    /// id. Most tables are copied into typed records, but skills and ammo go through Members, which
    /// takes the names as plain strings. The compiler can't check those: if a stored member such as
    /// _cd is renamed in the game, its string here has to change too.
    /// </summary>
    public static Metagame.Battle WriteBattle(GameData data) => new()
    {
        gameModes = data.Modes.ToDictionary(mode => mode.UniqueId, mode => new Metagame.Mode
        {
            energyCost = mode.EnergyCost,
            levelUnlocked = mode.UnlockedLevel?.UniqueId ?? default,
            tournament = mode.Tournament?.UniqueId ?? default,
            battleTimeSeconds = mode.BattleTimeSeconds,
            waitTimeSeconds = mode.WaitTimeSeconds,
            possibleMaps = [.. mode.PossibleMaps.Select(map => map.UniqueId)],
        }),
        gameMaps = data.Maps.ToDictionary(
            map => map.UniqueId,
            map => new Metagame.Map { levelUnlocked = map.UnlockedLevel?.UniqueId ?? default }),
        ranks = data.Ranks.ToDictionary(rank => rank.UniqueId, rank => new Metagame.Rank
        {
            name = rank.Name,
            scoreNeeded = rank.ScoreNeeded,
            hardCurrencyReward = rank.HardCurrencyReward,
        }),
        playerLevels = data.PlayerLevels.ToDictionary(level => level.UniqueId, level => new Metagame.PlayerLevel
        {
            name = level.Name,
            level = level.Level,
            battlesNeeded = level.BattlesNeeded,
            hardCurrencyReward = level.HardCurrencyReward,
        }),
        leagues = data.Leagues.ToDictionary(league => league.UniqueId, league => new Metagame.League
        {
            name = league.Name,
            level = league.Level,
            rewardWin = league.RewardWin,
            rewardLose = league.RewardLose,
            rewardDropSoft = league.RewardDropSoft,
            rewardDropHard = league.RewardDropHard,
            rewardDropGas = league.RewardDropGas,
            rewardDropScore = league.RewardDropScore,
            techPointsLose = league.TechPointsLose,
            techPointWin = league.TechPointsWin,
        }),
        skills = data.Skills.ToDictionary(skill => skill.UniqueId, skill => Members(
            ("_modifiers", skill.Modifiers), ("_energyRange", skill.EnergyRange), ("_charge", skill.Charge), ("_cd", skill.cdTime))),
        ammo = data.Ammo.ToDictionary(ammo => ammo.UniqueId, ammo => Members(
            ("_damageMultiplier", ammo.DamageMultiplier), ("_armorPenetration", ammo.ArmorPenetration))),
    };

    /// <summary>
    /// Disabled cards are written as well, with their flag, rather than left out. The rarity is
    /// written as the name of its enum member, so renaming such a member changes the document,
    /// while renumbering it doesn't.
    /// </summary>
    public static PowerUpCards WriteCards(GameData data) => new()
    {
        cards = data.Cards.ToDictionary(card => card.UniqueId, card => new PowerUpCard
        {
            name = card.Name,
            tier = card.Tier,
            rarity = card.CardRarity.ToString(),
            disabled = card.Disabled,
        }),
    };

    /// <summary>Skills and shells are written by the names of their stored members.</summary>
    private static SimpleJsonOverride Members(params (string Name, object Value)[] members) =>
        new(Json.Text(new JsonObject(members.Select(member => KeyValuePair.Create(member.Name, Json.Write(member.Value, stored: true))))));

    /// <summary>
    /// Serves both ranges of battles between offers. The casts cut off fractions instead of
    /// rounding: a range from 3 to 5.9 is written as 3 and 5.
    /// </summary>
    private static Metagame.Offers.Battles Write(Core.Helpers.Utils.Range range) =>
        new() { minBattles = (int)range.Min, maxBattles = (int)range.Max };
}
