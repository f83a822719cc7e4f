/*
 * Checks which values in the game's records change when a configuration is injected. Run, which
 * the tests share, flattens the records into dictionaries from a path to a value, once before and
 * once after the real configuration. A test then edits a clone of the document, injects it and
 * compares the new dictionary with the one from the real configuration. The records are shared
 * state, so whoever injects an edited document has to inject the untouched one again, or the next
 * test starts with wrong values.
 */
using System.Collections;
using System.Globalization;
using System.Reflection;
using System.Text.Json.Nodes;
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.LocalServer.Configuration;
using Duskroll.LocalServer.Content;
using Duskroll.Players.Records;
using Duskroll.Server.Configuration;

namespace Duskroll.Tests.Server;

/// <summary>Applies the real configuration to the real game data.</summary>
public sealed class InjectionTests(InjectionTests.Run run) : IClassFixture<InjectionTests.Run>
{
    [Fact]
    public void TheRealConfigurationChangesNothing()
    {
        // Activities and the dates of offers exist only in the configuration.
        var changes = string.Join(
            "\n",
            Changes(run.BuiltIn, run.Configured)
                .Where(change => !change.StartsWith("Activity.") && !change.Contains(".limitedTimeOffer.")));
        // The differences are passed as the message too, so a failure lists them all.
        Assert.True(changes == "", changes);
        Assert.Empty(run.Warnings);
    }

    /// <summary>One change for each section, in the document's order.</summary>
    [Theory]
    [InlineData("game/energyRechargeTimeSec", "60", "UserLocalProfileData Balance.timePerNextEnergy = 00:01:00")]
    [InlineData("game/ads/Garage Gold/cycleLimit", "7", "AdsPlacementData Garage Gold.cycleLimit = 7")]
    [InlineData("game/tournamentRewards/1/hardCurrency", "7", "TournamentRewardData First Place.HCReward = 7")]
    [InlineData("game/clanWarRankRewards/0/amount", "7", "ClanWarRankRewardData First.amount = 7")]
    [InlineData("game/tournaments/Tier 5 Tournament/freeEntryInterval", "7", "TournamentData Tier 5 Tournament.freeWaitTime = 7.00:00:00")]
    [InlineData("game/medals/First Light/resetByLeague", "true", "MedalData First Light.resetByLeague = True")]
    [InlineData("game/skipDeliveryCostTable/0/cost_seconds", "7", "UserLocalProfileData Balance.skipDeliveryCosts[0].costPerSecond = 7")]
    [InlineData("game/vipInfo/vipLevels/0/customBonusTime", "7", "VipLevelData VIP 1.customBonusTime = 7")]
    [InlineData("store/iapCoupon/Box of Gold Coupon/expirationHours", "7", "PackCouponData Box of Gold Coupon.expirationHours = 7")]
    [InlineData("store/hcVipReward/Gold Back/hcReward", "7", "HcRewardCouponData Gold Back.hcReward = 7")]
    [InlineData("battle/ranks/Private/scoreNeeded", "7", "RankData Private.scoreNeeded = 7")]
    [InlineData("battle/playerLevels/Level 2/battlesNeeded", "7", "PlayerLevelData Level 2.battlesNeeded = 7")]
    [InlineData("battle/leagues/Iron/techPointWin", "7", "LeagueData Iron.techPointsWin = 7")]
    [InlineData("battle/gameModes/Team Battle/battleTimeSeconds", "7", "ModeData Team Battle.times = 7 0")]
    [InlineData("battle/gameMaps/Old Harbour/levelUnlocked", "null", "MapSceneData Old Harbour.unlockedLevel is gone")]
    [InlineData("battle/skills/Head Start/_cd/_cdTime", "7", "SkillData Head Start.cd.cdTime = 7")]
    [InlineData("battle/ammo/Fire/_armorPenetration", "7", "AmmoData Fire.armorPenetration = 7")]
    [InlineData("store/decal/Wolf/durationHours", "7", "TankDecalData Wolf.duration = 07:00:00")]
    [InlineData("store/pattern/Ember/purchaseInfo/hard", "7", "TankPatternData Ember.storeInfo.hardCurrencyCost = 7")]
    [InlineData("store/tank/Gnat/upgrades/engine/0/purchaseInfo/soft", "7",
        "TankData Gnat.parts.engine.upgrades[0].storeInfo.softCurrencyCost = 7")]
    [InlineData("store/ammo/Fire/limit", "7", "AmmoData Fire.limit = 7")]
    [InlineData("store/token/Blueprint/limit", "7", "TankTokenData Blueprint.limit = 7")]
    [InlineData("store/chest/Gold Crate/minHardCurrency", "7", "ChestData Gold Crate.hardReward.Min = 7")]
    [InlineData("store/pack/Gold 1/hard", "7", "PackItemData Gold 1.claimablesFactories[0].hardCurrency = 7")]
    [InlineData("store/pack/Gold 1/expirationHours", "-30", "PackItemData Gold 1.expirationTime = 00:30:00")]
    [InlineData("store/piggyBank/maxCapacity", "7", "PiggyBankData Piggy Bank.maxCapacity = 7")]
    [InlineData("activity/negativeBattleTimes", "7", "Activity.negativeBattleTimes = 7")]
    [InlineData("clanMissions/missions/Victories/progressEquationCoefficients/a", "7",
        "ClanMissionData Victories.aProgressEquationCoefficient = 7")]
    [InlineData("dailyMissions/missions/Season Wins/rewards/softCurrency", "7", "MissionData Season Wins.rewards.softCurrency = 7")]
    [InlineData("clan/maxMembers", "7", "ClanData Rules.maxMembers = 7")]
    [InlineData("clanWars/medals/optOutPenalty", "7", "ClanWarData Rules.leavePenalty = 7")]
    [InlineData("powerupShop/info/Rare/basePrice", "7", "PowerUpShopData Shop.items[1].basePrice = 7")]
    [InlineData("powerUpCards/cards/Drone/rarity", "\"Legendary\"", "AttackCardData Drone.rarity = Legendary")]
    [InlineData("battlePacks/0/prizes/hardCurrency", "7", "BattlePackData Level 1.prizes.hardCurrency = 7")]
    public void AChangeArrivesInItsRecordAlone(string place, string value, string change)
    {
        // Run.Document is needed unchanged to restore the records, so only a clone is edited.
        var document = (JsonObject)run.Document.DeepClone();
        Run.Set(document, place, Json.Parse(value));
        var changed = run.Inject(document);
        // The next configuration reverts what this one changed.
        var restored = run.Inject(run.Document);
        // Both injections are done before the first assert, so a failure here leaves restored
        // records behind. Expected texts show the converted value: 60 in energyRechargeTimeSec
        // becomes 00:01:00, 7 in freeEntryInterval becomes seven days, and -30 in expirationHours
        // becomes 30 minutes.
        Assert.Equal([change], Changes(run.Configured, changed));
        Assert.Equal([], Changes(run.Configured, restored));
    }

    /// <summary>
    /// Two valid changes surround the broken place. The one in "game" has to arrive and the one in
    /// "battlePacks/2" must not, which shows that the injection stops at the failure and neither
    /// undoes earlier sections nor goes on to later ones.
    /// </summary>
    [Theory]
    [InlineData("store", "null")]
    [InlineData("store/chest/Gold Crate/rarity", "\"gold\"")]
    [InlineData("store/tank/Gnat/upgrades/engine", "null")]
    [InlineData("battle/gameModes/Team Battle", "null")]
    [InlineData("battlePacks/0/prizes/goldCrate", "null")]
    [InlineData("clan/types", "null")]
    public void WhatLacksSomethingEndsThereAndLeavesWhatCameBefore(string place, string value)
    {
        var document = (JsonObject)run.Document.DeepClone();
        Run.Set(document, "game/instantRespawnCost", 7);
        Run.Set(document, "battlePacks/2/cost", 7);
        Run.Set(document, place, Json.Parse(value));
        Assert.Throws<InvalidDataException>(() => run.Inject(document));
        // Inject threw before it could describe anything, so the state it left is read here, ahead
        // of the restoring injection.
        var left = Run.Describe();
        run.Inject(run.Document);
        Assert.Equal(["UserLocalProfileData Balance.instantRespawnCost = 7"], Changes(run.Configured, left));
    }

    /// <summary>
    /// Lists new and changed paths in the order of the second dictionary, then those that vanished.
    /// A path found only in the second compares with null and so counts as changed. The invariant
    /// culture keeps the expected texts independent of the machine.
    /// </summary>
    private static IEnumerable<string> Changes(Dictionary<string, object> before, Dictionary<string, object> after) =>
        after.Where(value => !IsSame(before.GetValueOrDefault(value.Key), value.Value))
            .Select(value => string.Create(CultureInfo.InvariantCulture, $"{value.Key} = {value.Value}"))
            .Concat(before.Keys.Except(after.Keys).Select(gone => $"{gone} is gone"));

    /// <summary>Movement is converted from force to speed and back, so floats are compared with a tolerance.</summary>
    private static bool IsSame(object? a, object b) => a is float x && b is float y ? Math.Abs(x - y) <= Math.Abs(x) * 1e-4f : Equals(a, b);

    /// <summary>
    /// Created once for the class by xUnit and disposed after its last test.
    /// </summary>
    public sealed class Run : IDisposable
    {
        private readonly Host _host = new();
        private readonly Host.Scope _scope;

        public Run()
        {
            // The date is fixed, so the document doesn't depend on the day of the test.
            var document = new ConfigurationDocument(GameContent.Read(), new DateTime(2026, 12, 23, 0, 0, 0, DateTimeKind.Utc));
            // The clone has no parent and can be edited and cloned without the rest of the
            // document.
            Document = (JsonObject)((JsonObject)Json.Parse(document.Text)!)["metagameJson"]!.DeepClone();
            // Describe reads Host.Current, so the scope is entered before the first description.
            _scope = _host.Enter();
            // Has to come before Inject, which overwrites these values.
            BuiltIn = Describe();
            // Listens during this one injection only; the broken documents of later tests would
            // add warnings of their own.
            _host.Logged += Listen;
            Configured = Inject(Document);
            _host.Logged -= Listen;

            void Listen(Log.Level level, string text)
            {
                if (level > Log.Level.Info)
                    Warnings.Add(text);
            }
        }

        /// <summary>Warnings about the real document.</summary>
        public List<string> Warnings { get; } = [];

        /// <summary>
        /// Stays as it was read. Tests clone it before calling Set.
        /// </summary>
        public JsonObject Document { get; }

        public Dictionary<string, object> BuiltIn { get; }

        public Dictionary<string, object> Configured { get; }

        /// <summary>
        /// Returns a new description after the injection. When the injection throws, there is none,
        /// and the caller has to call Describe itself.
        /// </summary>
        public Dictionary<string, object> Inject(JsonObject document)
        {
            App.InjectMetagame(Json.Read<Metagame>(document)!);
            return Describe();
        }

        public void Dispose()
        {
            _scope.Dispose();
            _host.Dispose();
        }

        /// <summary>Changes a value in the document. The path names records, which have their ids as keys there.</summary>
        public static void Set(JsonNode document, string place, JsonNode? value)
        {
            // Walks to the parent of the last name. In "battlePacks/2/cost", 2 is an index because
            // a list is reached there; in "battle/ranks/Private/scoreNeeded", Private is no key
            // and is translated to the record's id. The last name has to belong to an object, not
            // to a list.
            var (at, names) = (document, place.Split('/'));
            foreach (var name in names[..^1])
                at = at is JsonArray list ? list[int.Parse(name, CultureInfo.InvariantCulture)]! : at[KeyOf(name, (JsonObject)at)]!;
            // A null value leaves the key in place with a JSON null. A misspelt name makes KeyOf
            // throw, so it can't silently add a new key.
            at[KeyOf(names[^1], (JsonObject)at)] = value;
        }

        /// <summary>
        /// A literal key wins. Otherwise records of different types may share the name, so the
        /// first one whose id is a key in this very object is taken.
        /// </summary>
        private static string KeyOf(string name, JsonObject among) => among.ContainsKey(name) ? name : Host.Current.Get<Records>()
            .All<DataRecord>()
            .Where(record => record.Name == name).OfType<IUniquelyIdentified>()
            .Select(record => record.UniqueId.ToString()).First(among.ContainsKey);

        /// <summary>The current value of each field in all records, by its path.</summary>
        public static Dictionary<string, object> Describe()
        {
            var all = new Dictionary<string, object>();
            _ = GameData.Current;
            foreach (var record in Host.Current.Get<Records>().All<DataRecord>())
                Describe(record, $"{record.GetType().Name} {record.Name}", all);
            // The first test filters by this prefix.
            Describe(App.ActivityData, "Activity", all);
            return all;
        }

        /// <summary>
        /// Goes up through the base types, because reflection doesn't return a base type's private
        /// fields for the derived type. DeclaredOnly keeps inherited fields from being visited
        /// twice.
        /// </summary>
        private static void Describe(object record, string place, Dictionary<string, object> all)
        {
            for (var type = record.GetType(); type != null && type != typeof(object); type = type.BaseType)
            {
                foreach (var field in type.GetFields(
                    BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
                {
                    // Leaves out the backing fields of automatic properties, whose names start
                    // with "<", and whatever is marked as not serialized. Leading underscores are
                    // dropped, so _cd appears as "cd" in the path.
                    if (!field.Name.StartsWith('<') && !field.IsDefined(typeof(NonSerializedAttribute)))
                        DescribeValue(field.GetValue(record), $"{place}.{field.Name.TrimStart('_')}", all);
                }
            }
            // Both times go under one path as text, so a battle time of 7 without a wait reads "7
            // 0".
            if (record is ModeData mode)
                all[place + ".times"] = $"{mode.BattleTimeSeconds} {mode.WaitTimeSeconds}";
        }

        private static void DescribeValue(object? value, string place, Dictionary<string, object> all)
        {
            // Unwraps the value, so that the path ends at the field and not inside the wrapper.
            // Reflection is needed since the type argument varies.
            if (value?.GetType() is { IsGenericType: true } type && type.GetGenericTypeDefinition() == typeof(Tunable<>))
                value = type.GetProperty("Value")!.GetValue(value);
            switch (value)
            {
                // Nothing is stored, so null and empty text are the same, and a value that turns
                // into null is reported as "is gone".
                case null or "":
                    break;
                // Stands ahead of the case for records, which would store just a name and hide a
                // change such as claimablesFactories[0].hardCurrency.
                case ClaimableFactoryData factory:
                    Describe(factory, place, all);
                    break;
                // Only the name is stored for a reference. Following it would repeat the other
                // record's values under this path and could run in circles.
                case DataRecord other:
                    all[place] = other.Name;
                    break;
                // Kept as it is and not as text, because IsSame needs real floats for its
                // tolerance.
                case string or IFormattable or bool:
                    all[place] = value;
                    break;
                case LocalizationKey or Template or Picture:
                    all[place] = value.ToString()!;
                    break;
                // The index counts empty items too, so the ones after them keep their paths.
                case ICollection list:
                    var at = 0;
                    foreach (var item in list)
                        DescribeValue(item, $"{place}[{at++}]", all);
                    break;
                // Other objects are walked field by field. The recursion ends only at the cases
                // above, so a type that refers back to its owner needs a case of its own.
                default:
                    Describe(value, place, all);
                    break;
            }
        }
    }
}
