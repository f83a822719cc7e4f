/*
 * Plays a signed-in player against the local account server to check that crates, missions, the
 * battle pack and the piggy bank pay what is due and no more. Each test signs in, sets up the
 * player's record through Change or by playing battles, and then compares the answers to client
 * requests with the balances kept. Waiting is simulated by adding to Time.Offset, so what was
 * started or earned before such a step is older after it. A null result stands for a refused
 * request.
 */
using Duskroll.Career;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Tests.Accounts;

/// <summary>Crates won in battles, missions, the battle pack and the piggy bank.</summary>
public sealed class CrateSlotTests : AccountServerTest
{
    [Fact]
    public void ACrateIsOpenedWhenItsTimeIsOverOrForGold()
    {
        SignIn();
        // With at least an hour to wait, slot 0 can't become ready while the refusals below are
        // checked.
        var crate = Data.Chests.First(crate => crate.BaseStoreInfo.DeliveryTime >= TimeSpan.FromHours(1));
        var time = crate.BaseStoreInfo.DeliveryTime;
        var price = Store.SkipDeliveryCost.Of(time, Data.Balance.SkipDeliveryCosts);
        Change(player =>
        {
            // Exactly one early opening is affordable, and the unchanged balance further down
            // shows that refused requests cost nothing.
            player.User.hardCurrency = price;
            // Slots 0 to 2 are filled and slot 3 stays empty.
            for (var i = 0; i < 3; i++)
                player.CrateSlots[i] = new() { itemId = crate.UniqueId, rarity = crate.ChestType.ToString() };
        });

        var opening = Result(Client.StartOpeningChest(0))!;
        Assert.Equal(opening.timeOpened + time, opening.deliverTime);
        // Refused in turn: a second crate while slot 0 is counting down, slot 0 before its time,
        // slot 1 that was never started, the empty slot 3, and an index out of range.
        Assert.Null(Result(Client.StartOpeningChest(1)));
        Assert.Null(Result(Client.OpenChest(0)));
        Assert.Null(Result(Client.OpenChest(1)));
        Assert.Null(Result(Client.OpenChest(3)));
        Assert.Null(Result(Client.OpenChest(-1)));
        Assert.Equal(price, Kept().hardCurrency);

        // Slot 2 was never started, so its full delivery time is paid for.
        var contents = Result(Client.OpenChestEarlier(2))!;
        Assert.Equal((crate.UniqueId, crate.NCards), (contents.chestId, contents.cards!.Values.Sum(card => card.amount)));
        // The price took all the gold, so what is kept now came out of the crate. The silver
        // matches only because the new account had none.
        Assert.Equal((contents.hardCurrency, contents.softCurrency), (Kept().hardCurrency, Kept().softCurrency));
        // The crate may have brought gold, which could pay for slot 1.
        Change(player => player.User.hardCurrency = 0);
        Assert.Null(Result(Client.OpenChestEarlier(1)));

        Time.Offset += time;
        // Slot 0 is due but still unopened, and no longer keeps the next crate from starting.
        Assert.NotNull(Result(Client.StartOpeningChest(1)));
        Assert.NotNull(Result(Client.OpenChest(0)));
        Assert.Null(Result(Client.OpenChest(0)));
        // Slot 0 was opened, slot 2 was bought open and slot 3 never held a crate, which leaves
        // slot 1.
        Assert.Equal([false, true, false, false], Result(Client.GetChestSlots())!.chestSlots!.Select(slot => slot != null));
    }

    /// <summary>On some days a bought crate brings a second one, which the player opens, too.</summary>
    [Fact]
    public void TwinCratesAreTwoForTheMission()
    {
        SignIn();
        var mission = Data.Missions.First(static mission => mission.Counts == MissionData.Deed.Crate);
        Change(player =>
        {
            // A target of 2 leaves room for both crates, and progress starts at 0, so the single
            // call to Open must count twice.
            player.Missions.missions = new() { ["one"] = new() { missionId = mission.UniqueId, targetValue = 2 } };
            player.Open(Data.Chests[0], isDoubled: true);
            Assert.Equal(2, player.Missions.missions["one"].progress);
        });
    }

    [Fact]
    public void MissionsCountWhatIsDoneAndPayOnce()
    {
        SignIn();
        var set = Result(Client.AskForMissions(0))!.dailyMissions!;
        Assert.Equal([1, 2, 3, 4], set.missions!.Values.Select(mission => Data.Missions[mission.missionId].Slot));
        Assert.All(set.missions.Values, mission => Assert.Equal((0, false), (mission.progress, mission.rewardCollected)));
        var hunt = set.missions.Values.First(mission => Data.Missions[mission.missionId].Slot == 2);
        // Nothing has been done yet, so the claim is refused.
        Assert.Null(Result(Client.CollectDailyMissionReward(hunt.missionId)));
        Change(DoEverything);

        // The reward is claimed after midnight. Another time zone's midnight begins no new day.
        Assert.Equal(set.lastUpdate, Result(Client.AskForMissions(600))!.dailyMissions!.lastUpdate);
        Time.Offset += TimeSpan.FromDays(1);
        var next = Result(Client.AskForMissions(600))!.dailyMissions!;
        Assert.True(next.lastUpdate > set.lastUpdate);
        Assert.Equal(next.lastUpdate, Result(Client.AskForMissions(-600))!.dailyMissions!.lastUpdate);
        // Read after the day has changed, so that the claims alone explain the difference below.
        var (silver, gold) = (Kept().softCurrency, Kept().hardCurrency);
        // The second claim is answered like the first, but the balances may grow by one reward
        // only.
        for (var i = 0; i < 2; i++)
        {
            var claimed = Result(Client.CollectDailyMissionReward(hunt.missionId))!;
            Assert.True(claimed.missions!.Values.Single(mission => mission.missionId == hunt.missionId).rewardCollected);
        }
        var reward = Data.Missions[hunt.missionId].Rewards;
        Assert.Equal((silver + reward.SoftCurrency, gold + reward.HardCurrency), (Kept().softCurrency, Kept().hardCurrency));
    }

    /// <summary>The reward of a completed mission that wasn't claimed before midnight comes once, with the next profile.</summary>
    [Fact]
    public void AMissionThatWasDoneAndForgottenIsPaid()
    {
        SignIn();
        // The missions must exist before the battles that count towards them.
        Result(Client.AskForMissions(0));
        var silver = Change(DoEverything).softCurrency;
        // Noted before the day changes, since the next request brings new missions.
        var done = Result(Client.AskForMissions(0))!.dailyMissions!.missions!.Values
            .Where(static mission => mission.progress >= mission.targetValue).ToList();
        // Without a completed mission the sum below would be 0 and prove nothing.
        Assert.NotEmpty(done);
        Time.Offset += TimeSpan.FromDays(1);
        Result(Client.AskForMissions(0));
        // The second fetch would show a reward that is paid twice.
        Fetch();
        Fetch();
        Assert.Equal(silver + done.Sum(mission => Data.Missions[mission.missionId].Rewards.SoftCurrency), Profile.SoftCurrency);
        Assert.Single(Result(Client.GetUserEmails())!.emails!, static letter => letter.title == "Missions");
    }

    [Fact]
    public void BattlesFillTheBattlePackAndThePiggyBankUntilTheyAreTooOld()
    {
        SignIn();
        var (pack, rules) = (Data.BattlePacks[0], Data.PiggyBank);
        Assert.Equal((1, 0, false), Describe(Result(Client.GetBattlePack())!));
        Change(player =>
        {
            // Savings begin at this number of battles, and a load one below capacity lets a single
            // battle fill the bank.
            player.User.totalBattles = rules.MinUserBattlesTillSavingsBegin;
            player.Account.PiggyBank.bankLoad = rules.MaxCapacity - 1;
            player.Credit(new() { score = pack.Points - 1 }, Player.Wage.All);
        });
        var bank = Result(Client.GetPiggyBank())!;
        Assert.Equal((rules.MaxCapacity, true), (bank.bankLoad, bank.expiringDate > Server.Now));
        Assert.Equal((1, pack.Points - 1, false), Describe(Result(Client.GetBattlePack())!));
        // Points stop at the limit: if a pack took 100, it would hold 99 before this battle and
        // 100 after it, not 104.
        Change(player => player.Credit(new() { score = 5 }, Player.Wage.All));
        Assert.Equal((1, pack.Points, true), Describe(Result(Client.GetBattlePack())!));

        // Long enough for both to expire: the pack starts again at level 1, and the bank is empty,
        // counts one expired bank and has no expiry date.
        Time.Offset += TimeSpan.FromDays(31);
        Assert.Equal((1, 0, false), Describe(Result(Client.GetBattlePack())!));
        bank = Result(Client.GetPiggyBank())!;
        Assert.Equal((0, 1, null), (bank.bankLoad, bank.expiredBanksCount, bank.expiringDate));
    }

    private static (int, int, bool) Describe(BattlePack pack) => (pack.level, pack.pointsAccumulated, pack.fullAt != null);

    /// <summary>Two battles that complete each mission for beginners.</summary>
    private static void DoEverything(Player player)
    {
        // Kills, for example, come to 100 over both battles.
        for (var battle = 0; battle < 2; battle++)
        {
            player.Credit(
                new()
                {
                    Mode = player.Data.Modes[0], win = true, kills = 50, shotsOnTarget = 50, dropsTotal = 50, distanceDriven = 1000,
                    battlefieldRank = 1, hitsAtEnemyRear = 50, maxComboMultiplier = 5,
                }, Player.Wage.WithoutResult);
        }
    }
}
