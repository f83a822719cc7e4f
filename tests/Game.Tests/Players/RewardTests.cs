/*
 * Checks how a LocalProfile hands out chests, bundles, video rewards and tutorial gifts, and what
 * it reports on the way. Apart from the merging test, the tests sign in the same embedded newcomer
 * through SignedIn, change run.Data or the host's services, call the profile, and compare
 * balances, events and recorded requests. The expected figures build on that newcomer's start of
 * 2400 soft currency, 85 hard currency and 100 energy, so changing the embedded profile moves
 * them. OpenShop answers with constants, while Missions and Popup record what the profile calls.
 */
using Duskroll.Career;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Tests.Players;

public class RewardTests
{
    [Fact]
    public void BattleChestsFollowRiggedOnesThenCyclesThenTheOrder()
    {
        using var run = new SignedIn();
        // Stores each name's character code as the card count, so a chest that comes back from
        // GetChest can be cast to its letter again: 65 reads as A.
        var chests = "ABCDRSL".ToDictionary(name => name, name => SignedIn.Record<ChestData>($$"""{ "_nCards": {{(int)name}} }"""));
        Refill(run.Data.ChestsOrder, "ABCD".Select(name => chests[name]));
        // A cycle counts rounds of the order, which has four chests here: S replaces D at 2 × 4 =
        // 8, L at 4 × 4 = 16. The cycle of 0 must neither fail nor change the sequence.
        Refill(run.Data.ChestCycles, [new(2, chests['S']), new(4, chests['L']), new(0, chests['D'])]);
        // Rigged positions count from 1, so R takes the place of C at 3, while C still comes at 7.
        Refill(run.Data.ChestsRigged, [new(3, chests['R'])]);

        string Chests(int from, int to) =>
            string.Concat(Enumerable.Range(from, to - from + 1).Select(n => (char)run.Profile.GetChest(n)!.NCards));
        Assert.Equal("ABRDABCSA", Chests(1, 9));
        // Position 16 ends both the second and the fourth round; the longer cycle wins, so L comes
        // and not S.
        Assert.Equal("L", Chests(16, 16));
        run.Data.ChestsOrder.Clear();
        Assert.Null(run.Profile.GetChest(1));

        // Changes the list that the game data already holds. The items must not come from that
        // same list, because it is emptied before they are read.
        static void Refill<T>(List<T> list, IEnumerable<T> items)
        {
            list.Clear();
            list.AddRange(items);
        }
    }

    [Fact]
    public void AChestGivesItsTokensOnlyOnceAndEnergyAboveTheTank()
    {
        using var run = new SignedIn();
        Host.Current.Put<IIntegralShopManager>(new OpenShop());
        var missions = new Missions();
        Host.Current.Put<IMissionsManager>(missions);
        var token = SignedIn.Record<IntegralTokenData>($$"""{ "_uniqueId": "{{UniqueId.Generate()}}", "_limit": 99 }""");
        // Appended, so index 0 still names a token from the game's own content, which the last
        // assertion relies on.
        run.Data.TankTokenDatas.Add(token);
        var fire = run.Data.Ammo.First(ammo => ammo.Name == "Fire");
        // The newcomer may own this ammo already, so the test compares with the stock before the
        // rewards.
        var held = run.Profile.Inventory.GetAmount(fire.CreateItem());
        // The card's id is freshly generated and matches nothing in the game data; the reward has
        // to pass over it without failing.
        var rewards = new ChestRewards
        {
            softCurrency = 10,
            energy = 40,
            cards = new() { [UniqueId.Generate()] = new CardAmount { amount = 2 } },
            specialPrizes = new()
            {
                tokens = [new() { id = token.UniqueId, amount = 5 }, new() { id = run.Data.TankTokenDatas[0].UniqueId, amount = 5 }],
                ammo = [new() { id = fire.UniqueId, amount = 4 }],
            },
        };

        run.Profile.Reward(rewards, isDoubleChestReward: false);
        run.Profile.Reward(rewards, isDoubleChestReward: true);
        // Currency, energy and ammo are paid by both calls: 2400 + 2 × 10 = 2420, and 100 + 2 × 40
        // = 180.
        Assert.Equal(
            (2420, 180, held + 8), (run.Profile.SoftCurrency, run.Profile.Energy, run.Profile.Inventory.GetAmount(fire.CreateItem())));
        // Two rewards of 5 tokens leave 5, because the double reward brings none, yet the missions
        // are updated twice.
        Assert.Equal((5, 2), (run.Profile.GetTokenDataAmount(token.UniqueId), missions.Updates));
        Assert.Equal(2, run.Profile.GetTokenDataAmount(run.Data.TankTokenDatas[0].UniqueId));
    }

    [Fact]
    public void ABundleBringsWhatTheGameKnows()
    {
        using var run = new SignedIn();
        var player = run.Profile;
        var tank = run.Data.Duroz.First(t => t.Tier == 1 && !player.HasTank(t));
        var (levels, purchases) = (0, 0);
        player.VipLevelChanged += () => levels++;
        player.TankPurchased += () => purchases++;
        // Kept from before the reward, which equips the new tank; the tech points are checked on
        // this former one.
        var former = player.EquippedTank!;

        player.ApplyAnnexReward(new Email.Annex
        {
            energy = 30,
            localTechTreePoints = 5,
            vipPoints = 5000,
            vipDays = 3,
            score = 20,
            ammos = [new() { id = UniqueId.Generate(), amount = 5 }],
            duroz = [UniqueId.Generate(), former.UniqueId, tank.UniqueId],
            tankParts = new() { [tank.UniqueId] = new() { turret = 2, track = 99 } },
        });
        // Energy is 100 + 30. TankPurchased is raised once for three ids, as one is unknown and
        // one is already owned, and the 5000 VIP points raise no VipLevelChanged.
        Assert.Equal(
            (130, 40, 5000, 0, 3400, 1), (player.Energy, former.TechPoints, player.VipPoints, levels, player.Stats.Score, purchases));
        var parts = player.EquippedTank!.PartsUpgrades;
        Assert.Equal((run.Now.AddDays(3), tank), (player.VipEndingDate, player.EquippedTank.Data));
        // The requested track level of 99 is cut to the number of track parts that the tank has;
        // the turret's 2 is within range and stays.
        Assert.Equal((2, tank.Parts.Track.Count), (parts.Turret, parts.Track));
        Assert.Equal(["inventory"], run.Requests);
    }

    [Fact]
    public void MergingAddsUpAndLeavesTheSourcesAlone()
    {
        var (x, y) = (UniqueId.Generate(), UniqueId.Generate());
        var first = new Email.Annex
        {
            softCurrency = 1,
            duroz = [x],
            chests = [x],
            powerUpCards = new() { [x] = new() { id = x, amount = 2 } },
            ammos = [new() { id = y, amount = 1 }],
        };
        var second = new Email.Annex
        {
            softCurrency = 2,
            vipDays = 3,
            chests = [x],
            powerUpCards = new() { [x] = new() { id = x, amount = 3 }, [y] = new() { id = y, amount = 1 } },
            ammos = [new() { id = y, amount = 1 }],
            tokens = [new() { id = x, amount = 1 }, new() { id = x, amount = 1 }],
        };

        var sum = LocalProfile.MergeAnnexReward([first, second]);
        // Cards are added per id: x gives 2 + 3 = 5, and y, which one source has, keeps its 1.
        Assert.Equal((3, 5, 1), (sum.softCurrency, sum.powerUpCards[x].amount, sum.powerUpCards[y].amount));
        // Tokens with the same id merge even within one source, chests stay separate entries, and
        // tanks and VIP days are left out of the sum.
        Assert.Equal((2, 2, 2, 0, 0), (sum.ammos[0].amount, sum.tokens[0].amount, sum.chests.Count, sum.duroz.Count, sum.vipDays));
        // The sum has to hold its own amounts. Adding into a source's objects would show here as 5
        // and 2.
        Assert.Equal((2, 1), (first.powerUpCards[x].amount, second.tokens[0].amount));
    }

    [Fact]
    public void WatchedVideosPayAndAreReported()
    {
        using var run = new SignedIn();
        var gold = run.Data.AdsPlacements.First(placement => placement.Name == "Garage Gold");
        gold.CurrencyReward = new(0, 2);
        run.Profile.ApplyAdsRewards(gold);
        run.Profile.ApplyAdsRewards(new AdsPlacementData());
        // The report carries the reward and the new balance, 85 + 2 = 87. Assert.Single also
        // proves that the placement without a reward adds no such report.
        Assert.Equal(
            "HardCurrencyVar(AdVideoReward, 2, 87)",
            Assert.Single(run.Reports, report => !report.StartsWith("item_change", StringComparison.Ordinal)));
    }

    [Fact]
    public void StoreChestsWaitForSomebodyWhoShowsThem()
    {
        using var run = new SignedIn();
        var rewards = new ChestRewards();
        var popup = new Popup();
        // Nobody listens to ChestOpened yet, so the profile keeps the rewards. The first
        // ShowOrderChestReward takes them and the second finds nothing.
        run.Profile.ChestOpenedHandler(run.Data.Chests[0], rewards);
        run.Profile.ShowOrderChestReward(popup);
        run.Profile.ShowOrderChestReward(popup);
        Assert.Equal([rewards], popup.Shown);

        var chests = 0;
        run.Profile.ChestOpened += (_, contents) => chests += contents.cards!.Count;
        // Set back to false, so that the true checked below comes from the handler.
        run.Profile.ChestsTutorialFinished = false;
        run.Profile.TutorialChestOpenHandler(1);
        Assert.Equal((3, 2500, true), (chests, run.Profile.SoftCurrency, run.Profile.ChestsTutorialDone));
    }

    private sealed class OpenShop : IIntegralShopManager
    {
        public bool IsUnlcokActive => true;

        public int StoreBuyableInfoGetIntegralNumber(Store.BuyableInfo info) => 0;
    }

    private sealed class Missions : IMissionsManager
    {
        public int Updates { get; private set; }

        public void UpdateMission() => Updates++;
    }

    private sealed class Popup : IChestRewardsPopup
    {
        private ChestRewards? _rewards;

        public List<ChestRewards?> Shown { get; } = [];

        public void Setup(ChestRewards rewards, ChestData? chest, int index) => _rewards = rewards;

        /// <summary>
        /// Stores null, so a clan war reward would appear in Shown as null and not as the previous
        /// chest.
        /// </summary>
        public void Setup(Duskroll.Players.Records.Clans.ClanWarRewards rewards, int index) => _rewards = null;

        /// <summary>
        /// An entry needs both calls: Setup picks the rewards, and Append records them as shown.
        /// </summary>
        public void Append() => Shown.Add(_rewards);
    }
}
